package com.kolvane.fieldclient;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {
    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(ServerCallsPlugin.class);
        super.onCreate(savedInstanceState);
    }
}

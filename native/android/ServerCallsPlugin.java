package com.kolvane.fieldclient;

import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.nio.charset.StandardCharsets;
import java.util.Iterator;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;

/**
 * Sends JSON to the server and hands the answer over as it came. An answer may hold all components of a
 * ship: a long one goes to a file that the page reads, and never stands in this process's memory.
 */
@CapacitorPlugin(name = "ServerCalls")
public class ServerCallsPlugin extends Plugin {
    private static final int LONGEST_TEXT = 200_000;
    private static final long SIGN_OF_LIFE_AFTER = 5_000;

    private final ExecutorService calls = Executors.newCachedThreadPool();
    private final Map<String, HttpURLConnection> connections = new ConcurrentHashMap<>();
    private volatile long toldAt;
    private File folder;

    @Override
    public void load() {
        folder = new File(getContext().getCacheDir(), "answers");
        folder.mkdirs();
        // A process that ended could not remove them.
        File[] leftovers = folder.listFiles();
        if (leftovers != null) for (File file : leftovers) file.delete();
    }

    @PluginMethod
    public void post(PluginCall call) {
        calls.execute(() -> {
            try {
                call.resolve(send(call));
            } catch (Throwable failure) {
                // Whatever happens, the page must not wait for ever.
                call.reject(String.valueOf(failure.getMessage()), failure.getClass().getSimpleName());
            }
        });
    }

    /** What still waits on a broken link must not reach the server later: it may have been sent again by then. */
    @PluginMethod
    public void stop(PluginCall call) {
        HttpURLConnection connection = connections.get(call.getString("id", ""));
        if (connection != null) calls.execute(connection::disconnect);
        call.resolve();
    }

    private JSObject send(PluginCall call) throws IOException {
        String id = call.getString("id", "");
        HttpURLConnection connection = (HttpURLConnection) new URL(call.getString("url")).openConnection();
        connections.put(id, connection);
        try {
            connection.setRequestMethod("POST");
            connection.setDoOutput(true);
            JSObject headers = call.getObject("headers", new JSObject());
            for (Iterator<String> names = headers.keys(); names.hasNext(); ) {
                String name = names.next();
                connection.setRequestProperty(name, headers.getString(name));
            }
            byte[] body = call.getString("body", "").getBytes(StandardCharsets.UTF_8);
            // A body of a length given beforehand goes out once only: nothing may be booked twice. A log-in, which has no
            // token yet, may be repeated, and must where the server has closed the connections of the last run unheard.
            boolean hasToken = connection.getRequestProperty("Authorization") != null;
            if (hasToken) connection.setFixedLengthStreamingMode(body.length);
            try (OutputStream out = connection.getOutputStream()) {
                out.write(body);
            }
            int status = connection.getResponseCode();
            JSObject answer = new JSObject();
            answer.put("status", status);
            InputStream content = status < 400 ? connection.getInputStream() : connection.getErrorStream();
            if (content != null) read(content, answer);
            return answer;
        } finally {
            connections.remove(id);
            connection.disconnect();
        }
    }

    private void read(InputStream content, JSObject answer) throws IOException {
        ByteArrayOutputStream start = new ByteArrayOutputStream();
        byte[] buffer = new byte[65_536];
        int length;
        while ((length = readPiece(content, buffer)) != -1) {
            start.write(buffer, 0, length);
            if (start.size() > LONGEST_TEXT) {
                answer.put("file", keep(start, content, buffer));
                return;
            }
        }
        answer.put("text", start.toString("UTF-8"));
    }

    /** A large answer takes minutes on a slow link: the page hears that it is on its way. */
    private int readPiece(InputStream content, byte[] buffer) throws IOException {
        int length = content.read(buffer);
        long now = System.nanoTime() / 1_000_000;
        if (now - toldAt > SIGN_OF_LIFE_AFTER) {
            toldAt = now;
            notifyListeners("answering", new JSObject());
        }
        return length;
    }

    private String keep(ByteArrayOutputStream start, InputStream rest, byte[] buffer) throws IOException {
        File file = File.createTempFile("answer", ".json", folder);
        try (OutputStream out = new FileOutputStream(file)) {
            start.writeTo(out);
            int length;
            while ((length = readPiece(rest, buffer)) != -1) out.write(buffer, 0, length);
        } catch (IOException failure) {
            file.delete();
            throw failure;
        }
        return "file://" + file.getAbsolutePath();
    }
}

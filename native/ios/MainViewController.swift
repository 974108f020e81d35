import WebKit

/// Workaround (@capacitor/ios 8.6): its plugins hear frames, too. Without this, the server's map page could call them.
class MainViewController: CAPBridgeViewController {
    private static let channel = "bridge"

    override func capacitorDidLoad() {
        guard let webView = webView, let plugins = webView.navigationDelegate as? WKScriptMessageHandler else {
            fatalError("The plugins could not be kept from other pages.")
        }
        let content = webView.configuration.userContentController
        content.removeScriptMessageHandler(forName: Self.channel)
        content.add(MainFrameOnly(plugins), name: Self.channel)
    }
}

private class MainFrameOnly: NSObject, WKScriptMessageHandler {
    private weak var plugins: WKScriptMessageHandler?

    init(_ plugins: WKScriptMessageHandler) {
        self.plugins = plugins
    }

    func userContentController(_ content: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame {
            plugins?.userContentController(content, didReceive: message)
        }
    }
}

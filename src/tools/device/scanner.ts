import { Capacitor } from '@capacitor/core';

const CANCELLED = 'OS-PLUG-BARC-0006';

interface ScannerTexts {
  instructions: string;
  cancel: string;
  light: string;
}

/** Nothing: the user left the scanner. Null: the device has none, or the app may not use it. */
export async function scanWithDevice(texts: ScannerTexts): Promise<string | undefined | null> {
  if (!Capacitor.isNativePlatform()) return null;
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } =
    await import('@capacitor/barcode-scanner');
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.ALL,
      scanInstructions: texts.instructions,
      cancelButtonAccessibilityLabel: texts.cancel,
      torchButtonOnAccessibilityLabel: texts.light,
      torchButtonOffAccessibilityLabel: texts.light,
    });
    return ScanResult;
  } catch (error) {
    return (error as { code?: string }).code === CANCELLED ? undefined : null;
  }
}

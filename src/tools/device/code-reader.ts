/** A browser's camera that looks for codes. */
export interface CodeReader {
  /** Only some cameras have a light. */
  readonly hasLight: boolean;
  switchLight(on: boolean): Promise<void>;
  stop(): Promise<void>;
}

/** Shows the camera's picture in the element with this id. Fails where no camera may be used. */
export async function startCodeReader(
  elementId: string,
  onCode: (code: string) => void,
): Promise<CodeReader> {
  const { Html5Qrcode } = await import('html5-qrcode');
  const reader = new Html5Qrcode(elementId, {
    verbose: false,
    useBarCodeDetectorIfSupported: true,
  });
  await reader.start({ facingMode: 'environment' }, { fps: 10 }, onCode, () => undefined);
  const light = reader.getRunningTrackCameraCapabilities().torchFeature();
  return {
    hasLight: light.isSupported(),
    switchLight: (on) => light.apply(on),
    stop: () => reader.stop(),
  };
}

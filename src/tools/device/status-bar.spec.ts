import { lightenStatusBar } from './status-bar';

const setStyle = vi.hoisted(() => vi.fn());

vi.mock('@capacitor/core', () => ({
  Capacitor: { isNativePlatform: () => true, getPlatform: () => 'android' },
  SystemBars: { setStyle },
  SystemBarsStyle: {},
  SystemBarType: {},
}));
vi.mock('@capacitor/status-bar', () => ({ StatusBar: { setStyle }, Style: {} }));

it.each([
  ['is light above the app’s dark bar', 'Chrome/140.0.0.0 Mobile Safari/537.36', true],
  ['is light on an iPhone', 'Version/18.5 Mobile/15E148 Safari/604.1', true],
  ['stays as the system has it above the page', 'Chrome/138.0.0.0 Mobile Safari/537.36', false],
])('the clock %s', async (_name, agent, isLight) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent);
  setStyle.mockClear();
  await lightenStatusBar();
  expect(setStyle.mock.calls.length > 0).toBe(isLight);
});

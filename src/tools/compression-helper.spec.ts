import { deflateSync, gunzipSync, gzipSync } from 'node:zlib';
import { compressString, decompressString } from './compression-helper';

describe('packing of form content', () => {
  const content = JSON.stringify({ title: 'Smøreolie ✓ 😀', rows: Array(5000).fill('Ω') });

  beforeEach(() => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
  });

  it('is read by the server, and reads what the server packs', () => {
    const packed = Buffer.from(compressString(content), 'base64');
    expect(gunzipSync(packed).toString()).toBe(content);
    expect(decompressString(gzipSync(content).toString('base64'))).toBe(content);
    expect(decompressString(deflateSync(content).toString('base64'))).toBe(content);
  });

  it('leaves empty content as it is', () => {
    expect([compressString(''), decompressString(''), decompressString(null)]).toEqual([
      '',
      '',
      null,
    ]);
  });

  it('takes content that came without Base64', () => {
    expect(decompressString(gzipSync(content).toString('latin1'))).toBe(content);
  });

  it('fails on content that is not packed at all', () => {
    expect(() => decompressString('{"a":1}')).toThrow();
  });
});

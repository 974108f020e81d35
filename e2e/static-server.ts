/*
 * Runs a built app from a local HTTP server for as long as the caller needs it. Each request is
 * matched to a file in the folder, and `index.html` steps in for the app's own routes.
 */
import { createReadStream, existsSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';

const types: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

/**
 * Serves a built app on any free port; every address that is no file shows the app. Code that loads on
 * demand takes up to `delay` milliseconds.
 */
export async function serveFolder(
  folder: string,
  delay = 0,
): Promise<{ url: string; close: () => void }> {
  if (!existsSync(join(folder, 'index.html'))) {
    throw new Error(`There is no built app in "${folder}": run "npm run build" first.`);
  }
  const server = createServer((request, response) => {
    // The base only serves to parse a relative address; `/stock?x=1` becomes `/stock`.
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://app').pathname));
    const wanted = join(folder, path);
    // A folder exists too but cannot be streamed, so `/` falls through to `index.html`.
    const file =
      existsSync(wanted) && statSync(wanted).isFile() ? wanted : join(folder, 'index.html');
    // Goes by the file that is sent, so a route without an extension still arrives as HTML.
    response.setHeader('content-type', types[extname(file)] ?? 'application/octet-stream');
    const send = () => createReadStream(file).pipe(response);
    if (delay > 0 && file.includes('chunk-')) setTimeout(send, Math.random() * delay);
    else send();
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${port}`,
    close: () => {
      // Browsers keep connections open, and `close` alone would wait for them.
      server.closeAllConnections();
      server.close();
    },
  };
}

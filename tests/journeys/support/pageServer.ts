import { createReadStream } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { appFolder, SERVICE_PLACEHOLDER } from './build';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.wasm': 'application/wasm',
  '.ttf': 'font/ttf',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
};

export interface PageServer {
  address: string;
  close(): void;
}

/** Serves the built app, made to call the local service at the given address. */
export async function servePages(serviceAddress: string): Promise<PageServer> {
  const server = createServer(async (request, response) => {
    const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://page').pathname));
    // Every other address is a route of the app.
    const file = join(appFolder, extname(path) ? path : 'index.html');
    response.setHeader('content-type', types[extname(file)] ?? 'application/octet-stream');
    if (extname(file) === '.js') {
      const script = await readFile(file, 'utf8').catch(() => '');
      response.end(script.replaceAll(SERVICE_PLACEHOLDER, serviceAddress));
      return;
    }
    createReadStream(file)
      .on('error', () => response.writeHead(404).end())
      .pipe(response);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}

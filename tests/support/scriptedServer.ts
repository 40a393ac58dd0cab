import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';

export interface ReceivedRequest {
  method: string;
  path: string;
  headers: IncomingMessage['headers'];
  body: unknown;
}

/** A status with a body, or nothing at all: the line is cut. */
export type ScriptedReply = { status?: number; body: unknown } | null;

export interface ScriptedServer {
  url: string;
  requests: ReceivedRequest[];
  /** What the server does with a request; a test sets it. */
  answer: (request: ReceivedRequest) => ScriptedReply | Promise<ScriptedReply>;
  stop: () => Promise<void>;
}

/** A server that answers exactly what a test says, for replies that a sound server would never give. */
export async function startScriptedServer(): Promise<ScriptedServer> {
  const server = createServer(async (message, response) => {
    const chunks: Buffer[] = [];
    for await (const chunk of message) chunks.push(chunk as Buffer);
    const text = Buffer.concat(chunks).toString();
    const request = {
      method: message.method ?? '',
      path: message.url ?? '',
      headers: message.headers,
      body: text ? JSON.parse(text) : null,
    };
    scripted.requests.push(request);
    const reply = await scripted.answer(request);
    if (!reply) {
      message.socket.destroy();
      return;
    }
    response.statusCode = reply.status ?? 200;
    response.end(typeof reply.body === 'string' ? reply.body : JSON.stringify(reply.body));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const scripted: ScriptedServer = {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    requests: [],
    answer: () => ({ body: { success: true } }),
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  };
  return scripted;
}

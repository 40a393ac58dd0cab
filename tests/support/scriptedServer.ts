import { createServer, type IncomingMessage } from 'node:http';
import { API_BASE_URL } from '@/api/config';
import { forgetConnections } from './service';

export interface ReceivedRequest {
  method: string;
  path: string;
  headers: IncomingMessage['headers'];
  body: unknown;
}

/** A status with a body, at once or part by part, or nothing at all: the line is cut. So it is when the parts fail. */
export type ScriptedReply = {
  status?: number;
  headers?: Record<string, string>;
  body: unknown | AsyncGenerator<string>;
} | null;

const isInParts = (body: unknown): body is AsyncGenerator<string> =>
  typeof body === 'object' && body !== null && Symbol.asyncIterator in body;

export interface ScriptedServer {
  requests: ReceivedRequest[];
  /** What the server does with a request; a test sets it. */
  answer: (request: ReceivedRequest) => ScriptedReply | Promise<ScriptedReply>;
}

/** What a pull gets when nobody has written anything, and enough for a push. */
export const NO_NEWS = { body: { success: true, entities: {}, serverTime: '2026-03-01T12:00:00.000Z' } };

/**
 * A server where the app under test looks for it, through all tests of a file. It answers exactly what the test says,
 * for replies that a sound server would never give.
 */
export function withScriptedServer(): ScriptedServer {
  const scripted = {} as ScriptedServer;
  // Like the local service, it leaves it to the client to end an idle connection.
  const server = createServer({ keepAliveTimeout: 0 }, async (message, response) => {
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
    for (const [name, value] of Object.entries(reply.headers ?? {})) response.setHeader(name, value);
    if (isInParts(reply.body)) {
      try {
        for await (const part of reply.body) response.write(part);
        response.end();
      } catch {
        message.socket.destroy();
      }
      return;
    }
    response.end(typeof reply.body === 'string' ? reply.body : JSON.stringify(reply.body));
  });
  beforeEach(() => {
    Object.assign(scripted, { requests: [], answer: () => NO_NEWS });
  });
  beforeAll(async () => {
    await new Promise<void>((resolve) =>
      server.listen(Number(new URL(API_BASE_URL).port), '127.0.0.1', resolve),
    );
  });
  afterAll(async () => {
    const closed = new Promise((resolve) => server.close(resolve));
    server.closeAllConnections();
    await closed;
    await forgetConnections();
  });
  return scripted;
}

import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Context, HonoRequest, Next } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** How the service misbehaves on purpose, for tests. */
export interface Failure {
  /** The whole path, or its beginning followed by "*". */
  path: string;
  /** Any when absent. */
  method?: string;
  /** Waits before it answers. */
  delayMs?: number;
  /** Answers with this status and does nothing. */
  status?: ContentfulStatusCode;
  /** What comes with the status; a text is somebody else's page. */
  body?: object | string;
  /** Cuts the line: before the work is done, or after it, when only the reply is lost or stops half-way. */
  lose?: 'request' | 'reply' | 'half';
  /** Changes the text of the reply, as another server would have written it, or holds it up once the work is done. */
  rewrite?: (text: string) => string | Promise<string>;
  /** How often it happens; until it is taken back when absent. */
  times?: number;
}

export interface Failures {
  fail: (failure: Failure) => void;
  /** Takes every failure back. */
  recover: () => void;
  apply: (c: Context, next: Next) => Promise<Response | undefined>;
}

export function planFailures(): Failures {
  let planned: Failure[] = [];

  function take({ path, method }: HonoRequest): Failure | undefined {
    const isAt = (wanted: string) =>
      wanted.endsWith('*') ? path.startsWith(wanted.slice(0, -1)) : path === wanted;
    const failure = planned.find((plan) => isAt(plan.path) && (plan.method ?? method) === method);
    if (failure?.times && --failure.times === 0) planned = planned.filter((other) => other !== failure);
    return failure;
  }

  return {
    fail: (failure) => planned.push({ ...failure }),
    recover: () => {
      planned = [];
    },
    apply: async (c, next) => {
      const failure = take(c.req);
      if (failure?.delayMs) await new Promise((resolve) => setTimeout(resolve, failure.delayMs));
      if (failure?.lose === 'request') return cutLine(c);
      if (failure?.status) {
        const { body = {}, status } = failure;
        return typeof body === 'string' ? c.html(body, status) : c.json(body, status);
      }
      await next();
      if (failure?.rewrite) c.res = new Response(await failure.rewrite(await c.res.text()), c.res);
      if (failure?.lose === 'reply') c.res = cutLine(c);
      if (failure?.lose === 'half') c.res = await stopHalfWay(c);
      return undefined;
    },
  };
}

async function stopHalfWay(c: Context<{ Bindings: HttpBindings }>): Promise<Response> {
  const body = Buffer.from(await c.res.arrayBuffer());
  const { outgoing } = c.env;
  outgoing.writeHead(c.res.status, { 'Content-Type': 'application/json', 'Content-Length': body.length });
  outgoing.write(body.subarray(0, body.length / 2), () => outgoing.destroy());
  return RESPONSE_ALREADY_SENT;
}

function cutLine(c: Context<{ Bindings: HttpBindings }>): Response {
  c.env.incoming.socket.destroy();
  return RESPONSE_ALREADY_SENT;
}

import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { etag, RETAINED_304_HEADERS } from 'hono/etag';
import { createGrantTable } from './access';
import { openServiceDatabase, type ServiceDatabase } from './database';
import { developmentPaths } from './development';
import { type Failures, planFailures } from './failures';
import { FAMILIES } from './families';
import type { ServiceSettings } from './family';
import { pathsOf } from './paths';
import { createRecordTable } from './records';
import { refuse, replyToError } from './refusals';
import { createReplyTable } from './repeated';

const MAX_BODY = 10 * 1024 * 1024;
/** Without them a browser keeps "nothing has changed" from the app. */
const CORS_HEADERS = ['access-control-allow-origin', 'access-control-expose-headers'];

export interface ServiceOptions extends Partial<ServiceSettings> {
  /** A free one when absent or 0. */
  port?: number;
  /** Where the data stay between two starts; in memory when absent. */
  dataFile?: string;
}

export interface Service extends Pick<Failures, 'fail' | 'recover'> {
  /** Scheme, host and port. */
  address: string;
  db: ServiceDatabase;
  close: () => Promise<void>;
}

/** Starts a stand-in for the service's server, for development and tests. */
export async function startService(options: ServiceOptions = {}): Promise<Service> {
  const db = openServiceDatabase(options.dataFile);
  createRecordTable(db);
  createGrantTable(db);
  createReplyTable(db);
  for (const { createTables } of FAMILIES) createTables?.(db);
  const failures = planFailures();

  const app = new Hono();
  app.onError(replyToError);
  app.notFound((c) => replyToError(refuse(404, 'Adresse inconnue.'), c));
  app.use(cors({ maxAge: 600, exposeHeaders: ['ETag'] }));
  // A large shop is megabytes of JSON, and a phone asks for an open conversation every few seconds.
  app.use(compress());
  app.use(etag({ retainedHeaders: [...RETAINED_304_HEADERS, ...CORS_HEADERS] }));
  app.route('/development', developmentPaths(db, failures));
  app.use(failures.apply);
  const limit = bodyLimit({
    maxSize: MAX_BODY,
    onError: (c) => replyToError(refuse(413, 'Envoi trop grand.'), c),
  });
  // The limit can't wrap the missing body of a deletion.
  app.use((c, next) => (c.req.method === 'DELETE' ? next() : limit(c, next)));
  const paths = pathsOf(app, db);
  const settings = { sendCode: () => {}, ...options };
  for (const { addPaths } of FAMILIES) addPaths?.(paths, db, settings);

  const { server, port } = await listen(app, options.port ?? 0);
  return {
    address: `http://127.0.0.1:${port}`,
    db,
    fail: failures.fail,
    recover: failures.recover,
    close: async () => {
      const closed = new Promise((resolve) => server.close(resolve));
      if ('closeAllConnections' in server) server.closeAllConnections();
      await closed;
      db.close();
    },
  };
}

function listen(app: Hono, port: number): Promise<{ server: ReturnType<typeof serve>; port: number }> {
  return new Promise((resolve, reject) => {
    const server = serve(
      {
        fetch: app.fetch,
        port,
        hostname: '127.0.0.1',
        overrideGlobalObjects: false,
        // The client alone ends an idle connection: one that was too busy to hear of the end would lose its next request.
        serverOptions: { keepAliveTimeout: 0 },
      },
      (info: AddressInfo) => resolve({ server, port: info.port }),
    );
    server.on('error', reject);
  });
}

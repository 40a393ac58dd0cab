import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { cors } from 'hono/cors';
import { createGrantTable } from './access';
import { createAccountTables } from './accounts/accounts';
import { authPaths } from './accounts/auth';
import { mePaths } from './accounts/me';
import { openServiceDatabase, type ServiceDatabase } from './database';
import { developmentPaths } from './development';
import { type Failures, planFailures } from './failures';
import { factPaths } from './home/facts';
import { networkPaths } from './network/network';
import { businessPaths } from './profile/businesses';
import { createRecordTable } from './records';
import { refuse, replyToError } from './refusals';
import { syncPaths } from './sync/sync';

const MAX_BODY = 10 * 1024 * 1024;

export interface ServiceOptions {
  /** A free one when absent or 0. */
  port?: number;
  /** Where the data stay between two starts; in memory when absent. */
  dataFile?: string;
  /** The one-time code that every phone number gets; a random one when absent. */
  code?: string;
  /** Stands in for the message with the code. */
  sendCode?: (phoneNumber: string, code: string) => void;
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
  createAccountTables(db);
  createGrantTable(db);
  const failures = planFailures();

  const app = new Hono();
  app.onError(replyToError);
  app.notFound((c) => replyToError(refuse(404, 'Adresse inconnue.'), c));
  app.use(cors({ maxAge: 600 }));
  app.route('/development', developmentPaths(db, failures));
  app.use(failures.apply);
  app.use(
    bodyLimit({ maxSize: MAX_BODY, onError: (c) => replyToError(refuse(413, 'Envoi trop grand.'), c) }),
  );
  app.route('/auth', authPaths(db, { code: options.code, sendCode: options.sendCode ?? (() => {}) }));
  app.route('/me', mePaths(db));
  app.route('/businesses', businessPaths(db));
  app.route('/sync', syncPaths(db));
  app.route('/network', networkPaths(db));
  app.route('/', factPaths(db));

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
      { fetch: app.fetch, port, hostname: '127.0.0.1', overrideGlobalObjects: false },
      (info: AddressInfo) => resolve({ server, port: info.port }),
    );
    server.on('error', reject);
  });
}

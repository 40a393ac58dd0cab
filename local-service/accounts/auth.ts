import { randomInt, randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../access';
import type { ServiceDatabase } from '../database';
import { listRecords, saveRecord } from '../records';
import { refuse } from '../refusals';
import {
  type Account,
  choosePseudo,
  createAccount,
  createToken,
  findAccount,
  hashPassword,
  isPassword,
  keepCode,
  redeemCode,
} from './accounts';

interface Device {
  deviceIdentifier?: string;
  devicePlatform?: string;
  deviceAppVersion?: string;
}

export interface CodeSettings {
  /** The code that every phone number gets; a random one when absent. */
  code?: string;
  /** Stands in for the message to the phone. */
  sendCode: (phoneNumber: string, code: string) => void;
}

/** Accounts and sign-in. */
export function authPaths(db: ServiceDatabase, { code: fixedCode, sendCode }: CodeSettings): Hono {
  const paths = new Hono();

  paths.get('/phone-exists', (c) => {
    const account = findAccount(db, 'phone_number', c.req.query('phoneNumber') ?? '');
    return c.json({ verified: account !== null, hasPassword: Boolean(account?.password) });
  });

  paths.post('/request-otp', async (c) => {
    const { phoneNumber } = await c.req.json();
    if (!/^\+\d{8,15}$/.test(phoneNumber)) throw refuse(400, 'Numéro de téléphone invalide.');
    const code = fixedCode ?? String(randomInt(1_000_000)).padStart(6, '0');
    const expiresInSeconds = keepCode(db, phoneNumber, code);
    sendCode(phoneNumber, code);
    return c.json({ success: true, expiresInSeconds });
  });

  paths.post('/verify-otp', async (c) => {
    const { phoneNumber, code, ...device } = await c.req.json();
    if (!redeemCode(db, phoneNumber, code)) throw refuse(401, 'Code incorrect ou expiré.');
    const known = findAccount(db, 'phone_number', phoneNumber);
    const account = known ?? createAccount(db, { firstName: '', phoneNumber });
    return c.json({ ...signIn(account, device, true), isNewUser: !known });
  });

  paths.post('/login-password', async (c) => {
    const { phoneNumber, password, ...device } = await c.req.json();
    const account = findAccount(db, 'phone_number', phoneNumber);
    if (!account || !(await isPassword(account, password))) {
      throw refuse(401, 'Numéro ou mot de passe incorrect.');
    }
    return c.json({ ...signIn(account, device), isNewUser: false });
  });

  paths.post('/signup-pseudo', async (c) => {
    const { firstName, lastName, password, ...device } = await c.req.json();
    if (!firstName || !password) throw refuse(400, 'Nom et mot de passe requis.');
    const hash = await hashPassword(password);
    const pseudo = choosePseudo(db, firstName, lastName);
    const account = createAccount(db, { firstName, lastName, pseudo, password: hash });
    return c.json({ ...signIn(account, device), pseudo });
  });

  paths.post('/login-pseudo', async (c) => {
    const { pseudo, password, ...device } = await c.req.json();
    const account = findAccount(db, 'pseudo', pseudo);
    if (!account || !(await isPassword(account, password))) {
      throw refuse(401, 'Identifiant ou mot de passe incorrect.');
    }
    return c.json({ ...signIn(account, device), pseudo });
  });

  paths.post('/set-password', async (c) => {
    const { userId, byCode } = signedIn(db, c);
    const { password, currentPassword } = await c.req.json();
    if (!password) throw refuse(400, 'Mot de passe requis.');
    if (!byCode || currentPassword) await checkCurrentPassword(userId, currentPassword);
    const hash = await hashPassword(password);
    db.prepare('UPDATE accounts SET password = ? WHERE user_id = ?').run(hash, userId);
    return c.json({ success: true });
  });

  paths.post('/change-phone', async (c) => {
    const { userId } = signedIn(db, c);
    const { phoneNumber, currentPassword } = await c.req.json();
    await checkCurrentPassword(userId, currentPassword);
    const holder = findAccount(db, 'phone_number', phoneNumber);
    if (holder && holder.user_id !== userId) throw refuse(409, 'Ce numéro est déjà utilisé.');
    db.prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?').run(phoneNumber, userId);
    return c.json({ success: true });
  });

  async function checkCurrentPassword(userId: string, password: unknown): Promise<void> {
    const account = findAccount(db, 'user_id', userId);
    if (account?.password && !(await isPassword(account, password))) {
      throw refuse(403, 'Mot de passe actuel incorrect.');
    }
  }

  function signIn(account: Account, device: Device, byCode = false) {
    const userId = account.user_id;
    return {
      success: true,
      token: createToken(db, { userId, byCode }),
      userId,
      deviceId: registerDevice(userId, device),
    };
  }

  function registerDevice(userId: string, device: Device): string {
    const now = new Date().toISOString();
    const known = listRecords(db, 'USER_DEVICE', userId).find(
      (row) => row.device_identifier === device.deviceIdentifier,
    );
    if (known) return known.id;
    const row = {
      id: randomUUID(),
      user_id: userId,
      device_identifier: device.deviceIdentifier,
      platform: device.devicePlatform,
      app_version: device.deviceAppVersion,
      last_seen_at: now,
      status: 'ACTIVE',
      created_at: now,
      updated_at: now,
    };
    saveRecord(db, 'USER_DEVICE', { ownerId: userId, row });
    return row.id;
  }

  return paths;
}

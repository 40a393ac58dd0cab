import type { Area, Deed } from '../area';
import { NUMBER, newAmount, pressTwice } from './wallet';

export const ADMINISTRATOR = { username: 'chef', password: 'Kpalime-Lome-2026', pin: '271828' };

/** An administrator puts money in and takes a part out. Whoever has no password, and so no number for it, is refused. */
const useSimulator: Deed = async ({ app, userId }) => {
  await app.updatePayoutInfo(NUMBER, 'MTN', 'Secret1!');
  if (!app.hasAdminToken()) {
    const { data } = await app.adminLogin(ADMINISTRATOR.username, ADMINISTRATOR.password);
    app.setAdminToken(data?.token ?? '');
  }
  await app.verifySimulatorPin(ADMINISTRATOR.pin);

  const [less, more] = [newAmount(), newAmount()];
  const deposit = {
    purpose: 'simulator-deposit',
    subject: `${userId}-${more}`,
    needsReply: true,
    lastsMs: app.HOUR_MS,
  };
  await pressTwice(more, () => app.askOnce(deposit, (key) => app.depositReal(userId, more, key)));
  const withdrawal = { purpose: 'simulator-withdrawal', subject: userId, needsReply: true };
  await pressTwice(less, () =>
    app.askOnce({ ...withdrawal, lastsMs: app.UNTIL_ANSWERED }, (key) =>
      app.withdrawReferralSimulation(userId, less, key),
    ),
  );
};

/** What has moved twice, or in spite of a refusal, the wallet finds: it is the same ledger. */
export const simulator: Area = { deeds: { 'use the simulator': [3, useSimulator] } };

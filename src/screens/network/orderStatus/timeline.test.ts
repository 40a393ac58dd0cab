/*
 * Checks the rows that `buildStages` makes for goods, reservations, part payments and
 * cancellations. `draw` reduces each stage to a mark and its texts, so most cases compare plain
 * strings, while those about dates look at the stages themselves. The texts are the French
 * translations, so a change of wording there shows up here as well.
 */
import type { NetworkOrder } from '@/api/orders';
import { translate } from '@/i18n/translate';
import { anOrder, aReservation } from '../../../../tests/support/orders';
import { buildStages, type OrderEvent } from './timeline';

const writing = {
  t: (key: Parameters<typeof translate>[1], params?: Parameters<typeof translate>[2]) =>
    translate('fr', key, params),
  money: (amount: number) => `${amount} F`,
};

/** Each stage as its mark and texts: `✓` reached, `~` paid in part, `✗` cancelled, `·` still to come. */
const draw = (order: NetworkOrder, events: OrderEvent[] = []) =>
  buildStages(order, events, writing).map(({ label, timestamp, partial, cancelled, subLabel }) => {
    // The order of the tests matters: cancelled and partly paid stages can have a time too, and
    // would be drawn as `✓` if the time were asked first.
    const mark = cancelled ? '✗' : partial ? '~' : timestamp ? '✓' : '·';
    return [mark, label, subLabel].filter(Boolean).join(' ');
  });

/**
 * The day is written behind a fixed 0, so only 1 to 9 give a valid date.
 */
const at = (event_type: string, day: number): OrderEvent => ({
  event_type,
  occurred_at: `2026-03-0${day}T09:05:00.000Z`,
});

// A paid order without a payment event is dated by its creation, the 5th. Delivery takes the 6th
// and not the 7th, and an event of an unknown kind changes nothing.
test('goods begin with their payment; the first event of a kind dates a stage', () => {
  expect(draw(anOrder())).toEqual(['· Payé', '✓ Commande reçue', '· En livraison', '· Livrée']);
  const events = [at('LIVRAISON_DEMARREE', 6), at('LIVRAISON_DEMARREE', 7), at('AUTRE', 8)];
  const stages = buildStages(anOrder({ payment_status: 'PAYEE' }), events, writing);
  expect(stages.map(({ timestamp }) => timestamp?.slice(0, 10))).toEqual([
    '2026-03-05',
    '2026-03-05',
    '2026-03-06',
    undefined,
  ]);
});

// The cost is 200 and the deposit 50, so 150 remain. With a total of 20 the difference would be
// -30 and is held at 0. The hour is matched loosely because it depends on the time zone.
test('a reservation ends with its payment, of which the deposit is only a part', () => {
  const events = [at('DEMANDE_ACCEPTEE', 5), at('PAIEMENT_CONFIRME', 6)];
  expect(draw(aReservation(), events)).toEqual([
    '✓ Réservation confirmée automatiquement',
    '· Service en cours',
    '· Service rendu',
    expect.stringMatching(/^~ Payé 6 mars à \d\d:05 — 50 F versés, reste 150 F$/),
  ]);
  expect(draw(aReservation({ total_amount: 20 })).at(-1)).toMatch(/reste 0 F$/);
});

// One bag line at 120 less 50 paid leaves 70, told without a date. Once the reservation is fully
// paid, its `paid_at` on the 9th goes before the payment event of the 6th, which belonged to the
// deposit.
test('what was sold, and a part of it paid at the till, counts instead of what was ordered', () => {
  const sold_lines = [{ article_id: 'rice', article_name: 'Riz', quantity: 1, unit_price: 120 }];
  expect(draw(anOrder({ sold_lines, paid_amount: 50 }))[0]).toBe('~ Payé 50 F versés, reste 70 F');
  const rest = aReservation({ payment_status: 'PAYEE', paid_at: '2026-03-09T09:05:00.000Z', sold_lines });
  const stages = buildStages(rest, [at('PAIEMENT_CONFIRME', 6)], writing);
  expect(stages.at(-1)).toMatchObject({ partial: false, timestamp: rest.paid_at });
});

const cancelled = { cancelled_at: '2026-03-07T09:05:00.000Z' };
const refund = (amount: number, grossAmount: number) => ({
  refund: { date: cancelled.cancelled_at, amount, grossAmount },
});

// 25 of 75 is told as 33,33 %, a full refund without a percentage, and a gross amount of 0 is
// treated as full.
test.each([
  [{}, ['✗ Annulée par le professionnel']],
  [{ cancelled_by: 'CLIENT' as const }, ['✗ Annulée par le client']],
  [
    { refund_status: 'PENDING' as const },
    ['✗ Annulée par le professionnel', '✗ Remboursement dû 50 F — à confirmer manuellement par le commerce'],
  ],
  [refund(25, 75), [expect.anything(), expect.stringMatching(/25 F remboursés au client \(33,33 %\)$/)]],
  [refund(50, 50), [expect.anything(), expect.stringMatching(/50 F remboursés au client$/)]],
  [refund(50, 0), [expect.anything(), expect.stringMatching(/50 F remboursés au client$/)]],
])('a cancellation with %j follows the stages', (changes, expected) => {
  // The first four rows are the stages of the service, which a cancellation leaves in place.
  expect(draw(aReservation({ ...cancelled, ...changes })).slice(4)).toEqual(expected);
});

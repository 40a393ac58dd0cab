import { render, screen } from '@testing-library/react-native';
import type { MessageCardData } from '@/api/conversations';
import { MessageCard } from './MessageCard';

const lines = [{ quantity: 2, name: 'Riz', amount: 12_500.5 }];
const order: MessageCardData = {
  kind: 'ORDER',
  lines,
  orderNumber: '0042',
  mode: 'ON_DELIVERY',
  total: 12_500.5,
  clientName: 'Kofi',
};
const text = 'Commande\n\n- 2 x Riz\n\nLivraison : lundi\nCommentaire : porte bleue';
const sentAt = '2026-03-05T10:05:00';
const paid = { payment_status: 'PAYEE', paid_at: null } as const;
const reserved = { payment_status: 'RESERVATION_PAYEE', paid_at: null } as const;
const unpaid = { payment_status: 'NON_PAYEE', paid_at: null } as const;
const receipt: MessageCardData = {
  kind: 'RECEIPT',
  lines,
  total: 1000,
  saleNumber: null,
  receiptNumber: 'R-1',
};
const delivery = { lines, orderNumber: '0042', businessName: 'Chez Awa' };

test.each([
  ['paid', paid, 'Total payé', 7000],
  ['partly on credit', { ...unpaid, paid_amount: 3000 }, 'Total à payer', 4000],
])(
  'the card of an order sold with fewer goods and %s says what was sold',
  (_case, payment, label, amount) => {
    const sold_lines = [{ article_id: 'rice', article_name: 'Riz', quantity: 1, unit_price: 7000 }];
    const props = { card: order, text, order: { ...payment, sold_lines }, sentAt, onOpenMenu: undefined };
    render(<MessageCard {...props} isMine />);
    expect(screen.getByText('1 × Riz')).toBeTruthy();
    expect(screen.getByText(label)).toBeTruthy();
    expect(screen.getAllByText(new RegExp(`^${amount / 1000}.000 FCFA$`)).length).toBeGreaterThan(0);
  },
);

test.each<[string, MessageCardData, Partial<Parameters<typeof MessageCard>[0]>, string[], string[]]>([
  [
    'an order whose record is not known',
    order,
    {},
    ['Total à encaisser', 'Client : Kofi', '^Livraison : lundi Commentaire : porte bleue$'],
    ['À payer'],
  ],
  ['the same for the buyer', order, { isMine: true }, ['Total à payer'], ['Total à encaisser']],
  ['an unpaid order', order, { order: unpaid, onOpenMenu: () => {} }, ['À payer', /^Appui long/.source], []],
  [
    'one being paid online',
    { ...order, mode: 'ONLINE' },
    { order: unpaid },
    ['Paiement en cours'],
    ['Livraison'],
  ],
  ['a paid order', order, { order: paid }, ['Payée · 10:05', 'Total payé'], ['À payer']],
  ['a paid deposit', order, { order: reserved }, ['Acompte payé', 'Total à encaisser'], ['Total payé']],
  [
    'a deposit of which the service doesn’t say how much was paid',
    order,
    { order: { ...reserved, reservation_price: 2500.5 } },
    ['Total à encaisser', '10 000 FCFA'],
    [],
  ],
  [
    'a cancelled booking',
    order,
    { order: { ...reserved, request_status: 'ANNULEE' } },
    ['Annulée', /^Total$/.source],
    ['Acompte payé', 'encaisser'],
  ],
  [
    'a request that was accepted',
    order,
    { order: { ...unpaid, order_type: 'SERVICE', request_status: 'ACCEPTEE' } },
    ['À payer', 'Demande acceptée'],
    [],
  ],
  [
    'a booking that nobody had to accept',
    order,
    { order: { ...reserved, order_type: 'SERVICE', is_reservation: true, request_status: 'ACCEPTEE' } },
    ['Acompte payé'],
    ['Demande acceptée'],
  ],
  [
    'a booking on its day',
    order,
    { order: { ...reserved, order_type: 'SERVICE', is_reservation: true, request_status: 'EN_COURS' } },
    ['Acompte payé', 'Service en cours'],
    [],
  ],
  ['a receipt', receipt, {}, ['Reçu R-1', '1 000 FCFA'], ['Vente']],
  ['a delivery', { kind: 'DELIVERY_STARTED', ...delivery }, {}, ['En livraison · 10:05'], ['Total payé']],
  ['a delivery without a time', { kind: 'DELIVERED', ...delivery }, { sentAt: '' }, ['Livrée ·'], []],
])('%s', (_case, card, props, shown, hidden) => {
  render(
    <MessageCard
      card={card}
      text={text}
      order={undefined}
      sentAt={sentAt}
      isMine={false}
      onOpenMenu={undefined}
      {...props}
    />,
  );
  for (const text of shown) expect(screen.getByText(new RegExp(text))).toBeTruthy();
  for (const text of hidden) expect(screen.queryByText(new RegExp(text))).toBeNull();
  if (card.kind !== 'RECEIPT') expect(screen.getAllByText(/^12.500,5 FCFA$/).length).toBeGreaterThan(0);
});

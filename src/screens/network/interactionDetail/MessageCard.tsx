import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CardLine, MessageCardData } from '@/api/conversations';
import { readWishes } from '@/services/shop/wishes';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { colors } from '@/ui/tokens';
import {
  type BadgeText,
  type BadgeTone,
  money,
  type OrderOnCard,
  orderBadge,
  orderedGoods,
  progressTexts,
  serviceBadge,
} from './cardTexts';
import type { PressHandler } from './OrderCard';

const KINDS = ['ORDER', 'RECEIPT', 'DELIVERY_STARTED', 'DELIVERED', 'PAYMENT_FAILED'];

/** A newer service may write cards that this app can't draw; the message's text says the same. */
export const isKnownCard = ({ kind }: MessageCardData): boolean => KINDS.includes(kind);

const ACTIONS_HINT = 'Appui long pour voir le statut et agir';

interface MessageCardProps {
  card: MessageCardData;
  /** The message's text, in whose place it stands. */
  text: string;
  order: OrderOnCard | undefined;
  sentAt: string;
  isMine: boolean;
  /** Of a card whose order can be acted on. */
  onOpenMenu: PressHandler | undefined;
  isWaiting?: boolean;
}

/** What the service itself writes into a conversation. French whatever the language. */
export function MessageCard({ card, text, order, sentAt, isMine, onOpenMenu, isWaiting }: MessageCardProps) {
  const { palette } = useAube();
  const hint = isWaiting ? '…' : ACTIONS_HINT;
  if (card.kind === 'RECEIPT') return <ReceiptCard {...card} />;

  if (card.kind === 'ORDER') {
    const badge = orderBadge(card, order, sentAt);
    const step = serviceBadge(order);
    const isOnline = card.mode === 'ONLINE';
    const { lines, label, amount } = orderedGoods(card, order, isMine);
    // Of an order that is paid online, the buyer's wishes follow in a message of their own.
    const wishes = isOnline ? '' : readWishes(text);
    return (
      <Frame isMine={isMine}>
        <View style={styles.head}>
          <View style={[styles.tile, { backgroundColor: palette.brandSoft }]}>
            <Icon d={icons.cart} color={palette.brand} size={20} />
          </View>
          <View style={styles.fill}>
            <AText w={700} size="item">
              Nouvelle commande
            </AText>
            <AText size="caption" style={{ color: palette.muted }}>
              N° {card.orderNumber} · {isOnline ? 'Paiement en ligne SORIMO' : 'Paiement à la livraison'}
            </AText>
          </View>
        </View>
        <View style={styles.badges}>
          {badge && <Badge {...badge} />}
          {step && <Badge {...step} />}
        </View>
        <Lines lines={lines} currency={card.currency} />
        {wishes !== '' && (
          <AText size="detail" style={[styles.wishes, { borderTopColor: palette.hairline }]}>
            {wishes}
          </AText>
        )}
        <Total label={label} amount={money(amount, card.currency)} color={colors.accent} />
        {card.clientName && (
          <View style={styles.client}>
            <Icon d={icons.person} color={palette.muted} size={16} />
            <AText size="detail" style={{ flexShrink: 1, color: palette.muted }}>
              Client : {card.clientName}
            </AText>
          </View>
        )}
        {onOpenMenu && (
          <Press
            label={hint}
            onPress={onOpenMenu}
            hitSlop={6}
            style={[styles.hint, { backgroundColor: palette.brandSoft }]}
          >
            <AText w={500} size="small" style={{ color: palette.brand, textAlign: 'center' }}>
              {hint}
            </AText>
          </Press>
        )}
      </Frame>
    );
  }

  const { title, badge, note } = progressTexts(card, sentAt);
  return (
    <Frame isMine={isMine}>
      <AText w={700} size="item">
        {title}
      </AText>
      <AText size="caption" style={{ color: palette.muted }}>
        N° {card.orderNumber}
      </AText>
      <Badge {...badge} />
      <Lines lines={card.lines} currency={card.currency} />
      <AText size="detail" style={{ marginTop: 8, color: palette.muted }}>
        {note}
      </AText>
    </Frame>
  );
}

function ReceiptCard({
  lines,
  total,
  saleNumber,
  receiptNumber,
  currency,
}: Extract<MessageCardData, { kind: 'RECEIPT' }>) {
  const references = [saleNumber && `Vente ${saleNumber}`, receiptNumber && `Reçu ${receiptNumber}`];
  return (
    <View style={[styles.card, styles.receipt]}>
      <View style={styles.head}>
        <Icon d={icons.receipt} color={WHITE} size={22} />
        <AText w={700} size="item" style={styles.white}>
          Reçu de paiement
        </AText>
      </View>
      <Lines lines={lines} color={WHITE} currency={currency} />
      <Total label="Total payé" amount={money(total, currency)} color={WHITE} inkColor={WHITE} />
      {references.some(Boolean) && (
        <AText size="small" style={[styles.white, { marginTop: 6, opacity: 0.85 }]}>
          {references.filter(Boolean).join(' · ')}
        </AText>
      )}
    </View>
  );
}

/** Its corner at the sender's side is less round. */
function Frame({ isMine, children }: { isMine: boolean; children: ReactNode }) {
  const { palette } = useAube();
  const corner = isMine ? { borderBottomRightRadius: 6 } : { borderBottomLeftRadius: 6 };
  return (
    <View style={[styles.card, { backgroundColor: palette.white }, surfaceStyle(palette), corner]}>
      {children}
    </View>
  );
}

const tones: Record<BadgeTone, { backgroundColor: string; color: string }> = {
  green: { backgroundColor: '#E1F0EB', color: '#0A5441' },
  amber: { backgroundColor: '#FBF0DC', color: '#7A4F0B' },
  solid: { backgroundColor: colors.primary, color: '#FFFFFF' },
  red: { backgroundColor: '#FCE8EA', color: '#9B1C28' },
};

export function Badge({ label, tone, check }: BadgeText) {
  const { backgroundColor, color } = tones[tone];
  return (
    <View style={[styles.badge, { backgroundColor }]}>
      {check && <Icon d={icons.check} color={color} size={13} stroke={2.6} />}
      <AText w={600} size="small" style={{ color }}>
        {label}
      </AText>
    </View>
  );
}

interface LinesProps extends Pick<MessageCardData, 'currency'> {
  lines: CardLine[];
  color?: string;
}

export function Lines({ lines, color, currency }: LinesProps) {
  const { palette } = useAube();
  const ink = { color: color ?? palette.ink };
  return (
    <View style={{ marginTop: 8, gap: 4 }}>
      {lines.map(({ quantity, name, amount }, index) => (
        <View key={index} style={styles.line}>
          <AText size="detail" style={[ink, { flexShrink: 1 }]}>
            {quantity} × {name}
          </AText>
          <AText w={500} size="detail" style={ink}>
            {money(amount, currency)}
          </AText>
        </View>
      ))}
    </View>
  );
}

interface TotalProps {
  label: string;
  /** Ready to read. */
  amount: string;
  color: string;
  inkColor?: string;
}

function Total({ label, amount, color, inkColor }: TotalProps) {
  const { palette } = useAube();
  return (
    <View style={[styles.line, styles.total, { borderTopColor: inkColor ? '#FFFFFF40' : palette.hairline }]}>
      <AText w={600} size="detail" style={[{ flexShrink: 1 }, inkColor ? { color: inkColor } : null]}>
        {label}
      </AText>
      <AText w={700} size="lead" style={{ color }}>
        {amount}
      </AText>
    </View>
  );
}

const WHITE = '#FFFFFF';

const styles = StyleSheet.create({
  fill: { flex: 1 },
  white: { color: WHITE },
  card: { width: 300, maxWidth: '100%', borderRadius: 20, padding: 14, overflow: 'hidden' },
  receipt: { backgroundColor: colors.primary },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  tile: { width: 38, height: 38, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  badges: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 6 },
  badge: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    marginTop: 8,
    borderRadius: 10,
    paddingHorizontal: 9,
    paddingVertical: 4,
  },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  total: { marginTop: 10, paddingTop: 8, borderTopWidth: 1, alignItems: 'baseline' },
  wishes: { marginTop: 10, paddingTop: 8, borderTopWidth: 1, lineHeight: 20 },
  client: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 6 },
  hint: {
    marginTop: 12,
    marginHorizontal: -14,
    marginBottom: -14,
    paddingVertical: 9,
    paddingHorizontal: 14,
  },
});

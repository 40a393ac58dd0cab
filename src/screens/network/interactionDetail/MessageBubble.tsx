import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { colors } from '@/ui/tokens';
import { CartLinkCard } from './CartLinkCard';
import { isKnownCard, MessageCard } from './MessageCard';
import type { MessageRowProps } from './MessageRow';
import { cutAtOccurrences } from './messages';
import type { PressHandler } from './OrderCard';
import { POSITION_TEXT, PositionCard } from './PositionCard';
import { ReviewLink } from './ReviewLink';
import { parseRecLink } from './recLink';

interface MessageBubbleProps extends Omit<MessageRowProps, 'before' | 'openMenu' | 'setHeight'> {
  /** Of a message that carries an order. */
  onOpenMenu: PressHandler | undefined;
}

/** What a message says, and what hangs on it: a file, an invitation to review, a position. */
export function MessageBubble({
  message,
  isMine,
  isTarget,
  order,
  onOpenMenu,
  isWaiting,
  openFile,
  ...search
}: MessageBubbleProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { card_data: card, review_data: review, location_data: location } = message;
  const isGreen = isMine && !card;
  const ink = isGreen ? '#FFFFFF' : palette.ink;
  const accent = isGreen ? '#FFFFFF' : palette.brand;
  const isPosition = Boolean(location) && message.content === POSITION_TEXT;
  const hint = isWaiting ? '…' : t('interactionDetail.longPressHint');
  const link = parseRecLink(message.content ?? '');

  return (
    <View
      style={[
        styles.parts,
        !card && styles.bubble,
        !card && (link || isPosition) && styles.aroundCard,
        !card && (isMine ? styles.mine : [{ backgroundColor: palette.white }, surfaceStyle(palette)]),
        isTarget && styles.target,
      ]}
    >
      {link ? (
        <CartLinkCard {...link} />
      ) : card && isKnownCard(card) ? (
        <MessageCard
          card={card}
          text={message.content ?? ''}
          order={order}
          sentAt={message.sent_at}
          isMine={isMine}
          onOpenMenu={onOpenMenu}
          isWaiting={isWaiting}
        />
      ) : isPosition ? null : (
        <MessageText text={message.content ?? ''} color={ink} {...search} />
      )}
      {message.attachment_id && (
        <FileRow
          name={message.attachment_file_name || 'Document.pdf'}
          color={accent}
          onPress={() => openFile(message)}
        />
      )}
      {review && <ReviewLink review={review} reviewed={message.reviewed} color={accent} />}
      {location && <PositionCard {...location} />}
      {onOpenMenu && !card && (
        <Press label={hint} onPress={onOpenMenu} hitSlop={15}>
          <AText size="small" style={{ color: isGreen ? '#FFFFFF' : palette.muted }}>
            {hint}
          </AText>
        </Press>
      )}
    </View>
  );
}

interface MessageTextProps {
  text: string;
  color: string;
  query: string;
  isCurrentMatch: boolean;
}

/** A text with what is searched marked in it, most strongly where the search stands. */
function MessageText({ text, color, query, isCurrentMatch }: MessageTextProps) {
  const mark = isCurrentMatch ? styles.currentMark : styles.mark;
  return (
    <AText size="body" style={{ lineHeight: 22, color }}>
      {cutAtOccurrences(text, query).map((part, index) =>
        part.isMarked ? (
          <AText key={index} style={[{ color }, mark]}>
            {part.text}
          </AText>
        ) : (
          part.text
        ),
      )}
    </AText>
  );
}

function FileRow({ name, color, onPress }: { name: string; color: string; onPress: () => void }) {
  return (
    <Press label={name} onPress={onPress} style={styles.file}>
      <Icon d={icons.document} color={color} size={20} />
      <AText w={500} size="message" numberOfLines={2} style={{ flexShrink: 1, color }}>
        {name}
      </AText>
    </Press>
  );
}

const GOLD = '#F0C868';

const styles = StyleSheet.create({
  parts: { gap: 8 },
  bubble: { borderRadius: 22, paddingVertical: 10, paddingHorizontal: 14 },
  mine: { backgroundColor: colors.primary },
  target: { borderWidth: 2, borderColor: GOLD, borderRadius: 22 },
  aroundCard: { paddingVertical: 4, paddingHorizontal: 4 },
  file: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  currentMark: { backgroundColor: GOLD, color: '#1A1206' },
  mark: { backgroundColor: `${GOLD}66` },
});

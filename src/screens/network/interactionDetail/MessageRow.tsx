import { StyleSheet, View } from 'react-native';
import type { InteractionMessage } from '@/api/conversations';
import type { NetworkOrder } from '@/api/orders';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { MessageBubble } from './MessageBubble';
import { dayAbove, hhmm } from './messages';
import { OrderCard, type PressHandler } from './OrderCard';
import type { OrderActions } from './useOrderActions';

export interface MessageRowProps {
  message: InteractionMessage;
  /** The one above it. */
  before: InteractionMessage | undefined;
  /** Sent by the identity that speaks. */
  isMine: boolean;
  isTarget: boolean;
  query: string;
  isCurrentMatch: boolean;
  order: NetworkOrder | undefined;
  openMenu: OrderActions['openMenu'];
  /** What can be done with the order is being found out. */
  isWaiting: boolean;
  openFile: (message: InteractionMessage) => void;
  setHeight: (id: string, height: number) => void;
}

/** A message with its time, under the day where one begins. */
export function MessageRow({ before, order, openMenu, setHeight, ...bubble }: MessageRowProps) {
  const { message, isMine } = bubble;
  const { palette } = useAube();
  const day = dayAbove(message, before);
  const onOpenMenu: PressHandler | undefined =
    order && ((event) => openMenu(message, event?.nativeEvent.pageY || 0));
  const drawn = <MessageBubble {...bubble} order={order} onOpenMenu={onOpenMenu} />;
  return (
    <View onLayout={({ nativeEvent }) => setHeight(message.id, nativeEvent.layout.height)} style={styles.row}>
      {day && (
        <View style={[styles.day, { backgroundColor: palette.glassStrong }]}>
          <AText w={500} size="caption" style={{ color: palette.muted }}>
            {day}
          </AText>
        </View>
      )}
      <View style={[{ maxWidth: message.card_data ? '92%' : '80%' }, isMine ? styles.right : styles.left]}>
        {onOpenMenu ? <OrderCard onOpenMenu={onOpenMenu}>{drawn}</OrderCard> : drawn}
        <View style={[styles.time, isMine && styles.right]}>
          <AText size="small" style={{ color: palette.muted }}>
            {hhmm(message.sent_at)}
          </AText>
          {isMine && <ReadMark isRead={message.is_read} />}
        </View>
      </View>
    </View>
  );
}

/** One dot for sent, two for read. */
function ReadMark({ isRead }: { isRead: boolean }) {
  const { palette } = useAube();
  const color = isRead ? palette.brand : palette.muted;
  return (
    <>
      <AText size="small" style={{ color }}>
        {isRead ? 'Lu' : 'Envoyé'}
      </AText>
      <View style={styles.dots}>
        <View style={[styles.dot, { backgroundColor: color }]} />
        {isRead && <View style={[styles.dot, { backgroundColor: color }]} />}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16, paddingBottom: 12 },
  day: {
    alignSelf: 'center',
    borderRadius: 12,
    paddingHorizontal: 12,
    paddingVertical: 4,
    marginTop: 6,
    marginBottom: 12,
  },
  left: { alignSelf: 'flex-start' },
  right: { alignSelf: 'flex-end' },
  time: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 4, marginHorizontal: 6 },
  dots: { flexDirection: 'row', gap: 2 },
  dot: { width: 6, height: 6, borderRadius: 3 },
});

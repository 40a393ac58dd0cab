import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import type { InteractionMessage } from '@/api/conversations';
import { LongList } from '@/ui/LongList';
import { MessageRow } from './MessageRow';
import type { MessageScroll } from './useMessageScroll';
import type { MessageSearch } from './useMessageSearch';
import type { OrderActions } from './useOrderActions';

interface MessageListProps {
  /** The newest is the first one, at the bottom: the list opens there, however long it is. */
  newestFirst: readonly InteractionMessage[];
  speakingId: string;
  targetId: string | null;
  search: Pick<MessageSearch, 'query' | 'currentId'>;
  orders: Pick<OrderActions, 'orders' | 'openMenu' | 'waiting'>;
  openFile: (message: InteractionMessage) => void;
  scroll: MessageScroll;
  /** What stands over the oldest message. */
  top: ReactElement;
}

export function MessageList({
  newestFirst,
  speakingId,
  targetId,
  search: { query, currentId },
  orders: { orders, openMenu, waiting },
  openFile,
  scroll: { list, places, onLayout, onScrollBeginDrag },
  top,
}: MessageListProps) {
  return (
    <LongList
      ref={list}
      inverted
      data={newestFirst}
      keyExtractor={getId}
      getItemLayout={places.getPlace}
      onLayout={onLayout}
      onScrollBeginDrag={onScrollBeginDrag}
      initialNumToRender={20}
      maxToRenderPerBatch={20}
      windowSize={9}
      // Whoever reads old messages stays there when a new one arrives; whoever is at the end sees it.
      maintainVisibleContentPosition={{ minIndexForVisible: 0, autoscrollToTopThreshold: 60 }}
      contentContainerStyle={styles.content}
      ListFooterComponent={top}
      renderItem={({ item, index }) => (
        <MessageRow
          message={item}
          before={newestFirst[index + 1]}
          isMine={item.sender_identity_id === speakingId}
          isTarget={item.id === targetId}
          query={query}
          isCurrentMatch={item.id === currentId}
          order={orders[item.id]}
          openMenu={openMenu}
          isWaiting={waiting.includes(item.id)}
          openFile={openFile}
          setHeight={places.setHeight}
        />
      )}
    />
  );
}

const getId = ({ id }: InteractionMessage): string => id;

const styles = StyleSheet.create({
  // Upside down like the list: a few messages stand at the top.
  content: { flexGrow: 1, justifyContent: 'flex-end' },
});

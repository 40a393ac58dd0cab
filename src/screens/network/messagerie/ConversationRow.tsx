import { StyleSheet, View } from 'react-native';
import type { ConversationSummary } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatRecent } from '@/services/dates';
import { Avatar } from '@/ui/badges';
import { ListRow } from '@/ui/ListRow';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SideTags } from '../sideTags';
import { avatarIndexOf } from './conversationList';

/** Marks what has not been read. */
export const NEWS_COLOR = '#D85A30';

interface ConversationRowProps {
  conversation: ConversationSummary;
  tags: SideTags;
  onPress: () => void;
}

export function ConversationRow({ conversation, tags, onPress }: ConversationRowProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { otherName, otherPhotoUri, lastMessage, lastMessageAt, unreadCount } = conversation;
  const preview = lastMessage || t('messagerie.noMessageYet');
  const when = lastMessageAt ? formatRecent(lastMessageAt, language) : '';
  const isUnread = unreadCount > 0;
  return (
    <ListRow
      picture={
        <Avatar name={otherName} photoUri={otherPhotoUri} index={avatarIndexOf(otherName)} size={50} />
      }
      title={otherName}
      tags={tags}
      label={[otherName, preview, ...tags.map(({ label }) => label), when, isUnread && `${unreadCount}`]
        .filter(Boolean)
        .join(', ')}
      end={
        <View style={styles.end}>
          <AText size="caption" style={{ color: palette.muted }}>
            {when}
          </AText>
          {isUnread ? (
            <View aria-label={`${unreadCount}`} role="img" style={[styles.dot, styles.news]} />
          ) : (
            <View style={styles.dot} />
          )}
        </View>
      }
      onPress={onPress}
    >
      <AText
        w={isUnread ? 500 : 400}
        numberOfLines={1}
        size="detail"
        style={{ color: isUnread ? palette.ink : palette.muted }}
      >
        {preview}
      </AText>
    </ListRow>
  );
}

/** Stands in for the rows while they are loaded for the first time. */
export function ConversationPlaceholders() {
  const { palette } = useAube();
  const grey = { backgroundColor: palette.hairline };
  return (
    <GlassCard pad={[4, 16]}>
      <View accessibilityRole="progressbar" aria-busy>
        {[1, 0.85, 0.7, 0.55].map((opacity) => (
          <View key={opacity} style={[styles.placeholder, { opacity }]}>
            <View style={[styles.circle, grey]} />
            <View style={{ flex: 1, gap: 9 }}>
              <View style={[styles.bar, grey, { width: '55%' }]} />
              <View style={[styles.bar, grey, { width: '85%' }]} />
            </View>
          </View>
        ))}
      </View>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  end: { alignItems: 'flex-end', gap: 6 },
  dot: { width: 12, height: 12, borderRadius: 6 },
  news: { backgroundColor: NEWS_COLOR },
  placeholder: { minHeight: 66, flexDirection: 'row', alignItems: 'center', gap: 14 },
  circle: { width: 50, height: 50, borderRadius: 25 },
  bar: { height: 12, borderRadius: 6 },
});

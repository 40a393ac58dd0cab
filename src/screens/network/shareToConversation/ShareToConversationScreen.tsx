import { ActivityIndicator, View } from 'react-native';
import type { ConversationSummary } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { Avatar, IconBadge } from '@/ui/badges';
import { HeroButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListRow } from '@/ui/ListRow';
import { LongList } from '@/ui/LongList';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { type SideTags, useSideTags } from '../sideTags';
import { useShareToConversation } from './useShareToConversation';

/** Posts what another screen has prepared into a conversation that the user picks. */
export function ShareToConversationScreen() {
  const { userId } = useSession();
  return (
    <ReseauIdentityProvider userId={userId}>
      <Conversations />
    </ReseauIdentityProvider>
  );
}

function Conversations() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const paddingBottom = useScrollEnd();
  const { conversations, sendingTo, send, sendOutside } = useShareToConversation();
  const tagsOf = useSideTags();
  return (
    <AubeScreen>
      <AubeHeader title={t('shareToConversation.title')} screen="ShareToConversation" />
      <AText size="message" style={{ marginTop: 10, marginHorizontal: 20, color: palette.muted }}>
        {t('shareToConversation.subtitle')}
      </AText>
      <LongList
        data={conversations ?? []}
        keyExtractor={({ interactionId, myIdentityId }) => `${interactionId}:${myIdentityId}`}
        renderItem={({ item, index }) => (
          <Target
            conversation={item}
            index={index}
            tags={tagsOf(item)}
            state={sendingTo === null ? 'free' : sendingTo === item ? 'sending' : 'waiting'}
            onPress={() => send(item)}
          />
        )}
        contentContainerStyle={{ paddingTop: 4, paddingBottom }}
        ListEmptyComponent={
          <GlassCard pad={[28, 20]} style={{ alignItems: 'center', gap: 14 }}>
            {conversations ? (
              <>
                <IconBadge d={icons.message} tone="blue" />
                <AText size="body" style={{ textAlign: 'center', color: palette.muted }}>
                  {t('shareToConversation.noConversationsYet')}
                </AText>
                <HeroButton
                  label={t('shareToConversation.sendOutside')}
                  onPress={sendOutside}
                  style={{ alignSelf: 'stretch' }}
                />
              </>
            ) : (
              <ActivityIndicator color={palette.brand} />
            )}
          </GlassCard>
        }
      />
    </AubeScreen>
  );
}

interface TargetProps {
  conversation: ConversationSummary;
  index: number;
  tags: SideTags;
  state: 'free' | 'sending' | 'waiting';
  onPress: () => void;
}

function Target({ conversation, index, tags, state, onPress }: TargetProps) {
  const { palette } = useAube();
  const { otherName, lastMessage } = conversation;
  return (
    <View style={state === 'waiting' && { opacity: 0.5 }}>
      <ListRow
        card
        picture={<Avatar name={otherName} index={index} size={48} />}
        title={otherName}
        subtitle={lastMessage}
        tags={tags}
        end={
          state === 'sending' ? (
            <ActivityIndicator color={palette.brand} />
          ) : (
            <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />
          )
        }
        disabled={state !== 'free'}
        onPress={onPress}
      />
    </View>
  );
}

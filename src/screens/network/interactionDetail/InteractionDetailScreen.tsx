import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { EconomicInteraction } from '@/api/conversations';
import { getPublicProfile } from '@/api/network';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { ReseauIdentityProvider, useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { getOtherIdentity } from '@/services/network/speakingIdentity';
import { EmptyList } from '@/ui/EmptyList';
import { BackButton, HeaderRow } from '@/ui/header';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { Composer } from './Composer';
import { ContactRequest, WaitingForAcceptance } from './ContactRequest';
import { ConversationHeader, SearchHeader } from './ConversationHeader';
import { MessageList } from './MessageList';
import { OrderMenu } from './OrderMenu';
import { ReceivedPage, useReceivedFiles } from './ReceivedPage';
import { StatusBlock } from './StatusBlock';
import { type Conversation, useConversation } from './useConversation';
import { type MessageScroll, useMessageScroll } from './useMessageScroll';
import { type MessageSearch, useMessageSearch } from './useMessageSearch';
import { type OrderActions, useOrderActions } from './useOrderActions';
import { createUserActs, type UserActs } from './userActs';

/** One conversation of the business network. */
export function InteractionDetailScreen() {
  const { interactionId, userId } = useParams<'InteractionDetail'>();
  return (
    <ReseauIdentityProvider userId={userId}>
      <LoadedConversation key={interactionId} />
    </ReseauIdentityProvider>
  );
}

function LoadedConversation() {
  const [acts] = useState(createUserActs);
  const orders = useOrderActions(acts);
  const conversation = useConversation(acts, orders);
  const { interaction, isUnknown } = conversation;
  return (
    <AubeScreen>
      {isUnknown ? (
        <Unknown />
      ) : interaction ? (
        <Talk interaction={interaction} conversation={conversation} orders={orders} acts={acts} />
      ) : (
        <Placeholder />
      )}
    </AubeScreen>
  );
}

interface TalkProps {
  interaction: EconomicInteraction;
  conversation: Conversation;
  orders: OrderActions;
  acts: UserActs;
}

function Talk({ interaction, conversation, orders, acts }: TalkProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { interactionId, businessId, userId } = useParams<'InteractionDetail'>();
  const navigation = useNavigation();
  const { messages, targetId, busy } = conversation;
  const speakingId = conversation.speakingIn(interaction);
  const { profile: other, ownIdentityId } = useOther(interaction.participantIds, speakingId);
  const newestFirst = [...(messages ?? [])].reverse();
  const scroll = useMessageScroll(newestFirst);
  const search = useMessageSearch(messages ?? []);
  const files = useReceivedFiles();

  useScrolling(scroll, { targetId, count: newestFirst.length, search });

  const { opportunityId, awaitingAcceptanceBy } = interaction;
  return (
    <>
      {search.isOpen ? (
        <SearchHeader search={search} />
      ) : (
        <ConversationHeader
          other={other}
          onOpenProfile={() =>
            navigation.navigate('ContactProfile', { interactionId, businessId, userId, ownIdentityId })
          }
          onSearch={search.open}
        />
      )}
      <AboveKeyboard>
        <MessageList
          newestFirst={newestFirst}
          speakingId={speakingId}
          targetId={targetId}
          search={search}
          orders={orders}
          openFile={files.open}
          scroll={scroll}
          top={
            <View style={styles.top}>
              {opportunityId && (
                <StatusBlock
                  interaction={interaction}
                  opportunityId={opportunityId}
                  speakingId={speakingId}
                  acts={acts}
                  busy={orders.busy}
                  showInteraction={conversation.showInteraction}
                />
              )}
              <SectionLabel>{t('reseau.interactionMessagesLabel')}</SectionLabel>
              {messages?.length === 0 && (
                <AText size="body" style={[styles.empty, { color: palette.muted }]}>
                  {t('reseau.interactionMessagesEmpty')}
                </AText>
              )}
            </View>
          }
        />
        {awaitingAcceptanceBy === speakingId ? (
          <ContactRequest busy={busy} onAnswer={(accept) => conversation.answerRequest(accept, speakingId)} />
        ) : awaitingAcceptanceBy ? (
          <WaitingForAcceptance />
        ) : (
          <Composer
            busy={busy}
            onSend={async (content) => {
              if (await conversation.send(content, speakingId)) scroll.toComposer();
            }}
            arrived={conversation.unanswered.arrived}
            readUnsent={() => conversation.unanswered.readUnsent(speakingId)}
            onEmpty={() => conversation.unanswered.drop(speakingId)}
            onFocus={scroll.toComposer}
            onShareLocation={() =>
              navigation.navigate('ShareLocation', { interactionId, myIdentityId: speakingId })
            }
          />
        )}
      </AboveKeyboard>
      <OrderMenu orders={orders} speakingId={speakingId} />
      <ReceivedPage page={files.page} onClose={files.close} />
    </>
  );
}

interface Sought {
  targetId: string | null;
  /** How many messages there are. */
  count: number;
  search: MessageSearch;
}

/** Shows the end whenever the screen comes into view, then the message that it was opened for, or a search has found. */
function useScrolling(scroll: MessageScroll, { targetId, count, search }: Sought): void {
  const isFocused = useIsFocused();
  const showEnd = useEffectEvent(() => scroll.toEnd(false));
  useEffect(() => {
    if (isFocused) showEnd();
  }, [isFocused]);

  const showTarget = useEffectEvent(scroll.reachTarget);
  useEffect(() => {
    if (!targetId || count === 0) return;
    const timer = setTimeout(() => showTarget(targetId), 300);
    return () => clearTimeout(timer);
  }, [targetId, count]);

  const showMatch = useEffectEvent(scroll.reach);
  useEffect(() => {
    if (search.currentId) showMatch(search.currentId);
  }, [search.currentId, search.count]);
}

/** The public profile of whom the user talks with, as far as it is known. */
function useOther(participantIds: string[], speakingId: string) {
  const { availableIdentities } = useReseauIdentity();
  const otherId = getOtherIdentity(participantIds, speakingId, { availableIdentities });
  const { replies } = useReplies(`publicProfile:${otherId}`, {
    profile: async () => (otherId ? getPublicProfile(otherId) : { success: false }),
  });
  const isOwn = availableIdentities.some(({ id }) => id === otherId);
  return { profile: replies.profile ?? undefined, ownIdentityId: (isOwn && otherId) || undefined };
}

function Unknown() {
  const { t } = useTranslation();
  return (
    <>
      <HeaderRow>
        <BackButton />
      </HeaderRow>
      <EmptyList>{t('interactionDetail.notFound')}</EmptyList>
    </>
  );
}

/** Until something of the conversation is known. */
function Placeholder() {
  const { palette } = useAube();
  const grey = { backgroundColor: palette.hairline };
  return (
    <>
      <HeaderRow>
        <BackButton />
        <View style={[styles.face, grey]} />
        <View style={[styles.name, grey]} />
      </HeaderRow>
      <View accessibilityRole="progressbar" aria-busy style={styles.bubbles}>
        <View style={[styles.bubble, grey]} />
        <View style={[styles.bubble, styles.mine, grey]} />
        <View style={[styles.bubble, grey]} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  top: { paddingBottom: 8 },
  empty: { marginTop: 24, marginHorizontal: 26, textAlign: 'center' },
  face: { width: 40, height: 40, borderRadius: 20, marginLeft: 12 },
  name: { width: 140, height: 16, borderRadius: 8, marginLeft: 10 },
  bubbles: { padding: 20, gap: 14 },
  bubble: { width: '62%', height: 56, borderRadius: 20 },
  mine: { alignSelf: 'flex-end', width: '48%' },
});

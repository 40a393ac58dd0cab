import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getTrustStatus } from '@/api/complaints';
import type { ConversationSummary } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { useNavigation } from '@/navigation/useNavigation';
import { useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LongListCard } from '@/ui/ListCard';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen, GlassCard } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useSideTags } from '../sideTags';
import { ConversationPlaceholders, ConversationRow, NEWS_COLOR } from './ConversationRow';
import { type ConversationFilters, countUnread, filterConversations } from './conversationList';
import { useConversations } from './useConversations';

/**
 * With whom the user talks. Among the main tabs, whose badge counts them all, in whatever name; among the tabs of the
 * network, where one is chosen above, as that one.
 */
export function MessagerieScreen({ isMainTab = false }: { isMainTab?: boolean }) {
  const { userId } = useSession();
  const { activeIdentity, availableIdentities, loading } = useReseauIdentity();
  const own = availableIdentities.map(({ id }) => id);
  const [filters, setFilters] = useState<ConversationFilters>({ search: '', unreadOnly: false });
  return (
    <Conversations
      // Those of another identity are another list.
      key={isMainTab ? 'all' : activeIdentity?.id}
      isMainTab={isMainTab}
      identityIds={isMainTab && own.length > 0 ? own : [activeIdentity?.id ?? userId]}
      identityLoading={loading && !isMainTab}
      filters={filters}
      onFilter={(changes) => setFilters((shown) => ({ ...shown, ...changes }))}
    />
  );
}

interface ConversationsProps {
  isMainTab: boolean;
  /** Whose they are; the main tabs show all that the service knows. */
  identityIds: string[];
  identityLoading: boolean;
  filters: ConversationFilters;
  onFilter: (changes: Partial<ConversationFilters>) => void;
}

function Conversations({ isMainTab, identityIds, identityLoading, filters, onFilter }: ConversationsProps) {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const tagsOf = useSideTags();
  const [identityId = userId, ...otherIdentityIds] = identityIds;
  const conversations = useConversations(isMainTab ? undefined : identityId, !identityLoading);
  const watched = useCachedLoad(`trustStatus:${identityIds}`, async () => {
    const levels = await Promise.all(identityIds.map(getTrustStatus));
    return levels.some(({ data }) => (data?.trustLevel ?? 'NONE') !== 'NONE');
  });
  const [refreshing, setRefreshing] = useState(false);
  const refresh = async () => {
    setRefreshing(true);
    await conversations.reload();
    setRefreshing(false);
  };

  const loading = identityLoading || conversations.loading;
  const all = (!loading && conversations.data) || NONE;
  const unread = countUnread(all);
  const open = ({ interactionId, myIdentityId }: ConversationSummary) =>
    navigation.push('InteractionDetail', { businessId, userId, interactionId, myIdentityId });

  return (
    <AubeScreen>
      <AboveKeyboard>
        <LongListCard
          data={filterConversations(all, filters)}
          keyExtractor={({ interactionId, myIdentityId }) => `${interactionId}:${myIdentityId}`}
          renderItem={({ item }) => (
            <ConversationRow
              conversation={item}
              tags={isMainTab ? tagsOf(item) : []}
              onPress={() => open(item)}
            />
          )}
          refreshing={refreshing}
          onRefresh={refresh}
          contentContainerStyle={{ paddingBottom: useTabBarRoom() }}
          ListHeaderComponent={
            <>
              {isMainTab && <AubeTabHeader />}
              <AubePageTitle title={t('nav.messages')} screen="Messagerie" />
              <View style={styles.tools}>
                <ClearableSearch value={filters.search} onChange={(search) => onFilter({ search })} />
                <ReportButton
                  isWatched={watched.data ?? false}
                  onPress={() => navigation.navigate('MyComplaints', { identityId, otherIdentityIds })}
                />
                <NewChatButton onPress={() => navigation.navigate('ContactsSorimo', { userId })} />
              </View>
              {all.length > 0 && (
                <FilterRow>
                  <FilterChip
                    label="Tout"
                    selected={!filters.unreadOnly}
                    onPress={() => onFilter({ unreadOnly: false })}
                  />
                  <FilterChip
                    label={unread > 0 ? `Non lues · ${unread}` : 'Non lues'}
                    selected={filters.unreadOnly}
                    onPress={() => onFilter({ unreadOnly: true })}
                  />
                </FilterRow>
              )}
              {unread > 0 && !filters.unreadOnly && (
                <UnreadBanner count={unread} onPress={() => onFilter({ unreadOnly: true })} />
              )}
            </>
          }
          ListEmptyComponent={
            loading ? (
              <ConversationPlaceholders />
            ) : (
              <EmptyList>{t(all.length > 0 ? 'messagerie.noSearchResults' : 'messagerie.empty')}</EmptyList>
            )
          }
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

const NONE: readonly ConversationSummary[] = [];

function ClearableSearch({ value, onChange }: { value: string; onChange: (text: string) => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={{ flex: 1 }}>
      <SearchBar
        placeholder={t('messagerie.searchPlaceholder')}
        value={value}
        onChangeText={onChange}
        style={[styles.search, value !== '' && { paddingRight: 44 }]}
      />
      {value !== '' && (
        <Press label="Effacer" onPress={() => onChange('')} hitSlop={6} style={styles.clear}>
          <Icon d={icons.close} color={palette.muted} size={18} stroke={2.2} />
        </Press>
      )}
    </View>
  );
}

function ReportButton({ isWatched, onPress }: { isWatched: boolean; onPress: () => void }) {
  const { palette } = useAube();
  return (
    <View>
      <RoundButton label="Signaler" onPress={onPress}>
        <Icon d={icons.flag} color={palette.ink} size={20} />
      </RoundButton>
      {isWatched && (
        <View
          testID="watched"
          style={[styles.watched, { backgroundColor: palette.red.accent, borderColor: palette.bg }]}
        />
      )}
    </View>
  );
}

function NewChatButton({ onPress }: { onPress: () => void }) {
  return (
    <Press label="Nouvelle discussion" onPress={onPress} hitSlop={8} style={styles.add}>
      <Icon d={icons.plus} color="#FFFFFF" size={22} stroke={2.4} />
    </Press>
  );
}

function UnreadBanner({ count, onPress }: { count: number; onPress: () => void }) {
  const { palette } = useAube();
  return (
    <GlassCard pad={[12, 16]} mt={6} style={styles.banner}>
      <View style={[styles.dot, { backgroundColor: NEWS_COLOR }]} />
      <AText w={500} size="message" style={{ flex: 1 }}>
        {count === 1
          ? '1 conversation attend votre réponse'
          : `${count} conversations attendent votre réponse`}
      </AText>
      <Press label="Voir" role="link" onPress={onPress} hitSlop={13}>
        <AText w={600} size="message" style={{ color: palette.brand }}>
          Voir
        </AText>
      </Press>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  tools: { marginTop: 16, marginHorizontal: 20, flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Narrower than elsewhere: on a small phone its whole hint stands between the icon and the two buttons.
  search: { marginTop: 0, marginHorizontal: 0, paddingHorizontal: 14, gap: 8 },
  clear: {
    position: 'absolute',
    right: 6,
    top: 6,
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
  },
  watched: { position: 'absolute', top: 0, right: 0, width: 12, height: 12, borderRadius: 6, borderWidth: 2 },
  add: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#0F6E56',
  },
  banner: { flexDirection: 'row', alignItems: 'center', gap: 10, borderRadius: 20 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});

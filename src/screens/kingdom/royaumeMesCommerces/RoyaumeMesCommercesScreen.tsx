/*
 * Lists the businesses of a kingdom, followed by its branches, in one long list. The screen reads
 * the members through useReplies and passes them to Members, which filters the businesses and
 * flattens both groups into rows. Each row knows whether it opens or closes its card, so separate
 * list items look like two continuous cards. Pressing a business opens its profile, while branches
 * are for reading only.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  getRoyaumeMembers,
  type RoyaumeBranch,
  type RoyaumeMember,
  type RoyaumeMembers,
} from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language, Translate } from '@/i18n/translate';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { formatDateShort } from '@/services/dates';
import { EmptyList } from '@/ui/EmptyList';
import { fmtF } from '@/ui/format';
import { AubeHeader } from '@/ui/header';
import { LetterTile } from '@/ui/LetterTile';
import { CardSlice } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { AubeScreen, useScrollEnd } from '@/ui/screen';
import { FilterRow, Pill, Tag, type TagProps } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { NoConnection } from '../NoConnection';
import { FILTERS, filterMembers } from './memberFilters';

/** The businesses of the user's kingdom, and through whom they came. */
export function RoyaumeMesCommercesScreen() {
  const { t } = useTranslation();
  const { userId } = useParams<'RoyaumeMesCommerces'>();
  // The user's id is part of the key, so the replies of two users are kept apart.
  const { replies, isStale, readAt, loading } = useReplies(`royaume-members:${userId}`, {
    members: getRoyaumeMembers,
  });
  // Loading and members are checked separately: members that are already known are shown even
  // while loading is true. The notice about the connection needs both the end of loading and no
  // members at all.
  return (
    <AubeScreen>
      <AubeHeader title={t('royaume.myBusinesses')} screen="RoyaumeMesCommerces" />
      {loading && <LoadingBars count={3} />}
      {!loading && !replies.members && <NoConnection what="Businesses" />}
      {replies.members && (
        <>
          {isStale && <OfflineBanner readAt={readAt} />}
          <Members members={replies.members} />
        </>
      )}
    </AubeScreen>
  );
}

/**
 * There is no separate field for the kind of row; the presence of the key 'member' or 'branch'
 * tells them apart, so a row must carry just one of them.
 */
type Row = ({ member: RoyaumeMember } | { branch: RoyaumeBranch }) & { isFirst: boolean; isLast: boolean };

/** Members and branches stand in a card each. */
const inCard = <Item,>(items: Item[]) =>
  items.map((item, index) => ({ ...item, isFirst: index === 0, isLast: index === items.length - 1 }));

/**
 * Holds the chosen filter and derives everything else from it at each render. The filter narrows
 * the businesses only; branches stay as they are. The pills sit in the list header, so they remain
 * within reach when a filter leaves no business. Their counts come from all businesses, not from
 * those shown, and do not move when another filter is chosen.
 */
function Members({ members }: { members: RoyaumeMembers }) {
  const { businesses } = members;
  const branches = members.branches ?? [];
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const scrollEnd = useScrollEnd();
  const { initialFilter = 'ALL' } = useParams<'RoyaumeMesCommerces'>();
  // The route parameter only sets the starting value; from then on the pills decide.
  const [filter, setFilter] = useState(initialFilter);
  const shown = filterMembers(businesses, filter);
  // Each group goes through inCard by itself, so each gets its own first and last row. Two
  // businesses and one branch give a first, a last, and a row that is both. The first branch also
  // carries the section label.
  const rows: Row[] = [
    ...inCard(shown.map((member) => ({ member }))),
    ...inCard(branches.map((branch) => ({ branch }))),
  ];
  const open = (memberId: string) => navigation.navigate('RoyaumeBusinessProfile', { memberId });
  // Branch keys get a prefix so that they cannot collide with the id of a business. When nothing
  // is shown, the text tells a kingdom without businesses from a filter that matches none.
  return (
    <LongList
      data={rows}
      keyExtractor={(row) =>
        'member' in row ? row.member.businessId : `branch ${row.branch.rootIdentityId}`
      }
      renderItem={({ item }) => (
        <>
          {'branch' in item && item.isFirst && <SectionLabel>{t('royaumeBusinesses.branches')}</SectionLabel>}
          <CardSlice isFirst={item.isFirst} isLast={item.isLast}>
            {'member' in item ? (
              <MemberRow member={item.member} onPress={open} />
            ) : (
              <BranchRow branch={item.branch} />
            )}
          </CardSlice>
        </>
      )}
      ListHeaderComponent={
        <>
          <FilterRow>
            {FILTERS.map((one) => (
              <Pill
                key={one}
                label={t(`royaumeBusinesses.${one}`, { count: filterMembers(businesses, one).length })}
                selected={one === filter}
                onPress={() => setFilter(one)}
              />
            ))}
          </FilterRow>
          {shown.length === 0 && (
            <EmptyList>
              {t(businesses.length === 0 ? 'royaumeBusinesses.none' : 'royaumeBusinesses.noneOfKind')}
            </EmptyList>
          )}
        </>
      }
      ListFooterComponent={
        <AText size="detail" style={[styles.hint, { color: palette.muted }]}>
          {t('royaumeBusinesses.hint')}
        </AText>
      }
      contentContainerStyle={{ paddingBottom: scrollEnd }}
    />
  );
}

/**
 * onPress receives the businessId, which the profile screen then takes as its memberId.
 */
interface MemberRowProps {
  member: RoyaumeMember;
  onPress: (businessId: string) => void;
}

/**
 * Draws one business with its sales, and a tag and note where its state calls for them. The spoken
 * label joins name, sales, note and tag with commas and skips what is undefined, so a business
 * without a special state is read as name and sales alone.
 */
function MemberRow({ member, onPress }: MemberRowProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { businessId, businessName, salesTotal } = member;
  const { tag, note } = describeState(member, t, language);
  const sales = t('royaumeBusinesses.sales', { amount: fmtF(salesTotal) });
  return (
    <ListRow
      wraps
      picture={<LetterTile name={businessName} size={46} />}
      title={businessName}
      tag={tag}
      label={[businessName, sales, note, tag?.label].filter(Boolean).join(', ')}
      onPress={() => onPress(businessId)}
    >
      <AText size="detail" style={{ color: palette.muted }}>
        {sales}
      </AText>
      {note && (
        <AText size="caption" style={{ color: palette.muted }}>
          {note}
        </AText>
      )}
    </ListRow>
  );
}

/**
 * Turns the state of a business into a coloured tag and a sentence that explains it. Both are
 * optional, and the caller must cope with either being undefined.
 */
function describeState(
  { state, createdAt }: RoyaumeMember,
  t: Translate,
  language: Language,
): { tag?: TagProps; note?: string } {
  switch (state) {
    case 'INACTIVE':
      return {
        tag: { label: t('royaumeBusinesses.tagInactive'), tone: 'red' },
        note: t('royaumeBusinesses.noteInactive'),
      };
    case 'SLOWING':
      return {
        tag: { label: t('royaumeBusinesses.tagSlowing'), tone: 'amber' },
        note: t('royaumeBusinesses.noteSlowing'),
      };
    // The braces keep date within this case; it is the only one whose note needs a value.
    case 'NEW': {
      const date = formatDateShort(createdAt, language === 'en' ? 'en-GB' : 'fr');
      return {
        tag: { label: t('royaumeBusinesses.tagNew'), tone: 'blue' },
        note: t('royaumeBusinesses.noteNew', { date }),
      };
    }
    // Any other state gets an empty object rather than null, so the caller can destructure it
    // without a check.
    default:
      return {};
  }
}

/**
 * Unlike a business, a branch cannot be pressed. The two texts are grouped as one accessible
 * element and read out together, while the tag stands outside that group.
 */
function BranchRow({ branch }: { branch: RoyaumeBranch }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const tag = branchTag(branch, t);
  return (
    <View style={styles.branch}>
      <View accessible style={styles.branchTexts}>
        <AText w={600} size="item">
          {t('royaumeBusinesses.branch', { name: branch.name })}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {describeBranch(branch, t)}
        </AText>
      </View>
      {tag && <Tag {...tag} />}
    </View>
  );
}

/**
 * Gives the tag for the trend of a branch, or null when the trend is none of the three, in which
 * case BranchRow draws no tag.
 */
function branchTag({ trend }: RoyaumeBranch, t: Translate): TagProps | null {
  if (trend === 'PROGRESSING') return { label: t('royaumeBusinesses.branchGrowing'), tone: 'green' };
  if (trend === 'SLOWING') return { label: t('royaumeBusinesses.tagSlowing'), tone: 'amber' };
  return trend === 'INACTIVE' ? { label: t('royaumeBusinesses.branchInactive'), tone: 'grey' } : null;
}

/** "3 commerces · 1 nouveau ce mois-ci" */
function describeBranch(
  { businessCount, newBusinessCount }: Pick<RoyaumeBranch, 'businessCount' | 'newBusinessCount'>,
  t: Translate,
): string {
  // An empty branch is settled first, so the number of new businesses is not mentioned for it.
  if (businessCount === 0) return t('royaumeBusinesses.branchEmpty');
  // One and several have texts of their own, and only the plural takes a count.
  const all =
    businessCount === 1
      ? t('royaumeBusinesses.branchOne')
      : t('royaumeBusinesses.branchSeveral', { count: businessCount });
  // Without this return, a branch that gained nothing would end in "· 0" and the plural text. With
  // 1 business and 0 new ones, only the singular text remains.
  if (newBusinessCount === 0) return all;
  const recent =
    newBusinessCount === 1
      ? t('royaumeBusinesses.branchOneNew')
      : t('royaumeBusinesses.branchSeveralNew', { count: newBusinessCount });
  return `${all} · ${recent}`;
}

/**
 * The texts of a branch take the free width, which pushes the tag to the right edge.
 */
const styles = StyleSheet.create({
  branch: { minHeight: 62, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
  branchTexts: { flex: 1, gap: 2 },
  hint: { textAlign: 'center', marginHorizontal: 36, marginTop: 18 },
});

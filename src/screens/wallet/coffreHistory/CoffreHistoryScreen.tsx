/*
 * Lists the refunds and tips received, under a card with their sum. One cached load feeds both:
 * the entries go to the list, and the same array goes to Total, so the sum covers exactly the
 * entries that were loaded. Each row is built by Received, which takes its words from titleOf and
 * reasonOf and its figure from amountOf, the reading that the sum uses too.
 */
import { StyleSheet, View } from 'react-native';
import { type CoffreEntry, getCoffreHistory } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import { formatDateLong, formatTime } from '@/services/dates';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { formatAmount } from '@/ui/format';
import { DiagonalFill } from '@/ui/gradient';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { LongListCard } from '@/ui/ListCard';
import { Notice } from '@/ui/notices';
import { AubeScreen, useScrollEnd } from '@/ui/screen';
import { AText, longestWord } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { dataOf, useCachedLoad } from '@/ui/useCachedLoad';

/**
 * Gives a number whatever the field holds: "1500" becomes 1500, a missing or unreadable amount
 * becomes 0. Without it, strings would be joined instead of added, and one bad entry would turn
 * the whole sum into NaN.
 */
const amountOf = ({ amount }: CoffreEntry): number => Number(amount) || 0;
const money = (amount: number) => formatAmount(amount, 'XOF');
const GIFT = 'M4 11h16v9H4z|M3 7h18v4H3z|M12 7v13|M12 7c-2-4-6-4-6-1.5S9 7 12 7c3 0 6 1 6-1.5S14 3 12 7z';

/** The refunds and tips that the user has received. */
export function CoffreHistoryScreen() {
  const { t } = useTranslation();
  const paddingBottom = useScrollEnd();
  // An error takes the place of the list only while there is no data, so entries already held stay
  // in view when a reload fails.
  const { data, error, reload } = useCachedLoad('coffreHistory', async () =>
    dataOf(await getCoffreHistory()),
  );
  return (
    <AubeScreen>
      <AubeHeader title={t('coffreHistory.title')} screen="CoffreHistory" />
      {!data && error ? (
        <>
          <Notice>{error}</Notice>
          <OutlineButton label={t('common.retry')} onPress={reload} style={styles.retry} />
        </>
      ) : (
        <LongListCard
          data={data?.entries ?? []}
          keyExtractor={({ id }: CoffreEntry) => id}
          renderItem={({ item }) => <Received entry={item} />}
          contentContainerStyle={{ paddingBottom }}
          ListHeaderComponent={<Total entries={data?.entries ?? []} />}
          ListEmptyComponent={<EmptyList>{t('coffreHistory.empty')}</EmptyList>}
        />
      )}
    </AubeScreen>
  );
}

/**
 * The sum starts at 0, so an empty list is written as zero. Amounts of 500, 1000 and an unreadable
 * one add up to 1500.
 */
function Total({ entries }: { entries: readonly CoffreEntry[] }) {
  const { t } = useTranslation();
  return (
    <View style={styles.total}>
      <DiagonalFill colors={['#B4541A', '#D9722E', '#E58A5E']} flat="#B4541A" />
      <AText w={600} size="message" style={styles.white}>
        {t('coffreHistory.totalLabel')}
      </AText>
      <AText w={700} style={[styles.white, styles.sum]} numberOfLines={1} adjustsFontSizeToFit>
        {money(entries.reduce((sum, entry) => sum + amountOf(entry), 0))}
      </AText>
      <AText size="detail" style={styles.white}>
        {t('coffreHistory.totalHint')}
      </AText>
    </View>
  );
}

/**
 * Only these two sides have a translation; another one is shown as it came, so that no key is
 * looked up that does not exist.
 */
function titleOf({ qualifiedSide: side }: CoffreEntry, t: Translate): string {
  return side === 'refund' || side === 'tip' ? t(`coffreHistory.type.${side}`) : side;
}

/**
 * Joins only the parts that are there, so no separator is left dangling. Article "Coupe" at
 * business "Salon" gives "Coupe — chez Salon", and a known canceller follows after " · "; without
 * a business it is just "Coupe". With nothing to say the result is an empty string, for which
 * Received leaves the line out.
 */
function reasonOf({ articleName, businessName, cancelledBy }: CoffreEntry, t: Translate): string {
  const booking = [articleName, businessName && `chez ${businessName}`].filter(Boolean).join(' — ');
  const who =
    cancelledBy === 'CLIENT'
      ? t('coffreHistory.cancelledByClient')
      : cancelledBy === 'PROFESSIONAL' && t('coffreHistory.cancelledByProfessional');
  return [booking, who].filter(Boolean).join(' · ');
}

/**
 * Whatever is not a tip gets the orange refund look. The text block starts from the width that
 * longestWord gives for its title and grows from there; as the row wraps, an amount that does not
 * fit beside it drops to the next line, where its automatic left margin keeps it at the right
 * edge.
 */
function Received({ entry }: { entry: CoffreEntry }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const reason = reasonOf(entry, t);
  const isTip = entry.qualifiedSide === 'tip';
  return (
    <View style={styles.row}>
      <IconBadge d={isTip ? GIFT : icons.refresh} tone={isTip ? 'green' : 'orange'} size={42} />
      <View style={[styles.texts, { flexBasis: longestWord(titleOf(entry, t), 'body') }]}>
        <AText w={600} size="body">
          {titleOf(entry, t)}
        </AText>
        {reason !== '' && (
          <AText size="detail" style={{ color: palette.muted }}>
            {reason}
          </AText>
        )}
        <AText size="detail" style={{ color: palette.muted }}>
          {`${formatDateLong(entry.createdAt, 'fr')}, ${formatTime(entry.createdAt, 'fr')}`}
        </AText>
      </View>
      <AText w={700} size="body" style={{ marginLeft: 'auto', color: palette.brand }}>
        {`+ ${money(amountOf(entry))}`}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  retry: { marginTop: 12, marginHorizontal: 20 },
  total: { marginVertical: 14, marginHorizontal: 20, borderRadius: 26, padding: 20, overflow: 'hidden' },
  white: { color: '#FFFFFF' },
  sum: { fontSize: 32, marginVertical: 4 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12, paddingVertical: 12 },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
});

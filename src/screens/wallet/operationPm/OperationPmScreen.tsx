/*
 * Draws a single wallet operation from the entry in the route's parameters. It makes no request,
 * so its state and balance are those the entry had when the screen was opened. The first card
 * holds the signed amount and its state, the second the facts, and Trace adds where the money came
 * from or went. The direction decides both the colour of the amount and the heading of the trace.
 */
import { ScrollView, StyleSheet } from 'react-native';
import type { WalletEntry } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatFullMoment } from '@/services/dates';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { signedAmount } from '../EntryRow';
import { formatFrancs } from '../labels';
import { SumRow } from '../SumRow';

/** One operation of the wallet, and where its money comes from or goes to. */
export function OperationPmScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const { entry } = useParams<'OperationPm'>();
  // The optional fields are tested in two ways. balanceAfter is compared with null because 0 is a
  // real balance and must keep its row, whereas an empty counterpartyName or note leaves nothing
  // behind.
  const { title, direction, counterpartyName, balanceAfter, note } = entry;
  return (
    <AubeScreen>
      <AubeHeader title={t('walletEntry.title')} screen="OperationPm" />
      <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
        <GlassCard pad={[20, 20]} mt={18}>
          <AText size="body" style={{ color: palette.muted }}>
            {title}
          </AText>
          <AText
            w={700}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.amount, { color: direction === 'IN' ? palette.brand : palette.ink }]}
          >
            {signedAmount(entry)}
          </AText>
          <StateTag status={entry.status} />
        </GlassCard>
        <GlassCard>
          <SumRow label={t('walletEntry.date')} value={formatFullMoment(entry.date)} />
          {counterpartyName ? <SumRow label={t('walletEntry.business')} value={counterpartyName} /> : null}
          {balanceAfter != null && (
            <SumRow label={t('walletEntry.balanceAfter')} value={formatFrancs(balanceAfter)} />
          )}
          <SumRow label={t('walletEntry.reference')} value={entry.reference} />
          {note ? (
            <AText size="message" style={[styles.note, { color: palette.muted }]}>
              {note}
            </AText>
          ) : null}
        </GlassCard>
        <Trace entry={entry} />
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * The last return takes every status that is neither confirmed nor pending, so a further status
 * would read as refused until it gets a line of its own above it.
 */
function StateTag({ status }: Pick<WalletEntry, 'status'>) {
  const { t } = useTranslation();
  if (status === 'CONFIRMED') return <Tag label={t('walletEntry.confirmed')} style={styles.state} />;
  if (status === 'PENDING') return <Tag tone="amber" label={t('walletEntry.pending')} style={styles.state} />;
  return <Tag tone="red" label={t('wallet.refused')} style={styles.state} />;
}

/**
 * Without lines nothing is drawn, not even a headline that is present, so the heading never stands
 * over an empty card. A headline with two lines makes three rows. The index can serve as key
 * because the lines come from a fixed entry and are not reordered here. A direction other than
 * "IN" gets the "to" heading.
 */
function Trace({ entry: { trace, direction } }: { entry: WalletEntry }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  if (!trace?.lines?.length) return null;
  return (
    <>
      <SectionLabel>{t(direction === 'IN' ? 'walletEntry.from' : 'walletEntry.to')}</SectionLabel>
      <GlassCard mt={6}>
        {trace.headline ? <SumRow label={t('walletEntry.origin')} value={trace.headline} /> : null}
        {trace.lines.map(({ label, value }, index) => (
          <SumRow key={index} label={label} value={value} />
        ))}
      </GlassCard>
      <AText size="caption" style={[styles.explained, { color: palette.muted }]}>
        {t('walletEntry.neverErased')}
      </AText>
    </>
  );
}

const styles = StyleSheet.create({
  amount: { fontSize: 36, marginTop: 4 },
  state: { marginTop: 10 },
  note: { lineHeight: 21, marginVertical: 7 },
  explained: { lineHeight: 19, marginTop: 12, marginHorizontal: 26 },
});

import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime } from '@/services/dates';
import type { QuoteLine } from '@/services/quotes/quotes';
import { AccentButton, HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow, Notice } from '@/ui/notices';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill, Tag } from '@/ui/tags';
import { AText, getTextScale } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { QUOTE_STATUS } from '../quoteStatus';
import { QuoteCustomer } from './QuoteCustomer';
import { validUntilText } from './quoteDocument';
import { type QuoteDetailState, useQuoteDetail } from './useQuoteDetail';

/** One quote: its lines at today's prices, its customer, and the ways to send it. */
export function QuoteDetailScreen() {
  const { t, language } = useTranslation();
  const state = useQuoteDetail();
  const { shown } = state;
  if (!shown) {
    return (
      <AubeScreen>
        <AubeHeader title={t('quotes.title')} screen="QuoteDetail" />
        <LoadingBars count={1} height={260} />
      </AubeScreen>
    );
  }
  const { quote } = shown.detail;
  const { text, tone } = QUOTE_STATUS[quote.lifecycle_status];
  return (
    <AubeScreen>
      <AubeHeader title={quote.quote_number} screen="QuoteDetail" />
      <FormFrame error={state.error} bar={<Buttons state={state} />}>
        <View style={styles.top}>
          <AText size="message">{formatDateTime(quote.quote_date, language)}</AText>
          <Tag label={t(text)} tone={tone} />
        </View>
        <QuoteCustomer state={state} />
        {quote.lifecycle_status === 'LOCKED' && (
          <Notice tone="green">{t('quoteDetail.convertedNotice')}</Notice>
        )}
        <Lines state={state} />
        <ServiceLink state={state} />
      </FormFrame>
    </AubeScreen>
  );
}

function Buttons({ state }: { state: QuoteDetailState }) {
  const { t } = useTranslation();
  const { documentBusy, shown } = state;
  return (
    <>
      <HeroButton
        label={t(documentBusy ? 'receipt.sharing' : 'quoteDetail.send')}
        disabled={documentBusy}
        onPress={state.send}
      />
      <View style={styles.buttons}>
        <OutlineButton
          label={t('quoteDetail.share')}
          disabled={documentBusy}
          onPress={state.share}
          style={styles.half}
        />
        {shown!.detail.quote.lifecycle_status === 'OPEN' && (
          <OutlineButton label={t('quoteDetail.edit')} onPress={state.edit} style={styles.half} />
        )}
      </View>
    </>
  );
}

/** An amount without its currency, for the columns: the totals under them name it. */
const withoutSign = (amount: string): string => amount.replace(/\s\D+$/, '');

function Lines({ state: { shown } }: { state: QuoteDetailState }) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { quote, lines } = shown!.detail;
  const stacked = !useFitsBesideName(
    lines.flatMap((line) => [withoutSign(format(line.unit_price)), withoutSign(format(line.line_total))]),
  );
  return (
    <GlassCard>
      <Columns
        muted
        stacked={stacked}
        cells={['colArticle', 'colQuantity', 'colUnitPrice', 'colTotal'].map((name) =>
          t(`quoteDetail.${name}` as 'quoteDetail.colArticle'),
        )}
      />
      {lines.map((line) => (
        <Line key={line.id} line={line} stacked={stacked} />
      ))}
      <View style={[styles.rule, { borderColor: palette.border2 }]} />
      <AmountRow label={t('quoteDetail.subtotalLabel')} value={format(quote.subtotal)} />
      {quote.discount_total > 0 && (
        <AmountRow
          label={t('quoteDetail.discountTotalLabel')}
          value={`−${format(quote.discount_total)}`}
          color={palette.red.accent}
        />
      )}
      <AmountRow
        big
        label={t('quoteDetail.totalLabel')}
        value={format(quote.total_amount)}
        color={palette.brand}
      />
      {shown!.pricesChanged && (
        <AText size="detail" style={{ color: palette.amber.accent, marginTop: 6 }}>
          {t('quoteDetail.liveTotalNotice')}
        </AText>
      )}
      {quote.comment ? (
        <AText size="message" style={{ fontStyle: 'italic', marginTop: 10 }}>
          {quote.comment}
        </AText>
      ) : null}
      {quote.terms ? (
        <AText
          size="detail"
          style={{ marginTop: 8 }}
        >{`${t('quoteDetail.termsLabel')} ${quote.terms}`}</AText>
      ) : null}
      {quote.valid_until ? (
        <AText size="detail" style={{ color: palette.muted, marginTop: 8 }}>
          {validUntilText(quote, t, language)}
        </AText>
      ) : null}
    </GlassCard>
  );
}

function Line({ line, stacked }: { line: QuoteLine; stacked: boolean }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={[styles.line, { borderColor: palette.hairline }]}>
      <Columns
        stacked={stacked}
        cells={[
          line.article_name,
          String(line.quantity),
          withoutSign(format(line.unit_price)),
          withoutSign(format(line.line_total)),
        ]}
      />
      {line.discount > 0 && (
        <AText size="caption" style={{ color: palette.red.accent }}>
          {t('quoteDetail.lineDiscount', { amount: format(line.discount) })}
        </AText>
      )}
      {line.article_type === 'RESOURCE' && line.supersedes_item_id && (
        <AText size="caption" style={{ color: palette.muted }}>
          {t('reappro.livePriceLabel')}
        </AText>
      )}
    </View>
  );
}

/** The shares of article, quantity, price and total in the width of a line. */
const SHARES = [5, 1.4, 2.4, 2.6] as const;

/** A cut amount would read as a smaller one: millions, or large letters, need more room than a column has. */
function useFitsBesideName(amounts: string[]): boolean {
  const { width } = useWindowDimensions();
  const column = ((width - 92) * SHARES[2]) / SHARES.reduce((sum, share) => sum + share, 0);
  return amounts.every((amount) => amount.length * 8 * getTextScale() <= column);
}

interface ColumnsProps {
  cells: string[];
  muted?: boolean;
  /** The article on a line of its own, over its numbers. */
  stacked: boolean;
}

/** Article, quantity, price and total on one line. */
function Columns({ cells, muted = false, stacked }: ColumnsProps) {
  const { palette } = useAube();
  const color = muted ? palette.muted : palette.ink;
  return (
    <View style={[styles.columns, stacked && { flexWrap: 'wrap' }]}>
      {cells.map((cell, index) => (
        <AText
          key={index}
          w={muted ? 500 : 600}
          size={muted ? 'caption' : 'message'}
          numberOfLines={index === 0 ? 2 : 1}
          style={[
            { color },
            stacked && index === 0 ? { width: '100%' } : { flex: SHARES[index] },
            index > 0 && { textAlign: 'right' },
          ]}
        >
          {cell}
        </AText>
      ))}
    </View>
  );
}

function ServiceLink({ state }: { state: QuoteDetailState }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  const { shown, services, linkBusy } = state;
  const { linkedArticle } = shown!;
  if (linkedArticle) {
    const isPublic = shown!.detail.quote.visibility === 'PUBLISHED';
    return (
      <GlassCard>
        <AText w={600} size="item">
          {linkedArticle.name}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {t('quoteDetail.linkSectionTitle')}
        </AText>
        <View style={styles.pills}>
          <Pill
            label={t('quoteDetail.visibilityPrivate')}
            selected={!isPublic}
            onPress={() => state.setVisibility('PRIVATE')}
          />
          <Pill
            label={t('quoteDetail.visibilityPublished')}
            selected={isPublic}
            onPress={() => state.setVisibility('PUBLISHED')}
          />
        </View>
        <LinkText label={t('quoteDetail.unlinkArticle')} color={palette.red.accent} onPress={state.unlink} />
      </GlassCard>
    );
  }
  if (!services) {
    return (
      <AccentButton
        label={t('quoteDetail.linkToArticle')}
        caption={t('quoteDetail.linkSectionTitle')}
        loading={linkBusy}
        onPress={state.openServices}
        style={{ marginHorizontal: 20, marginTop: 14 }}
      />
    );
  }
  return (
    <>
      {services.length === 0 ? (
        <EmptyList>{t('quoteDetail.noServiceArticle')}</EmptyList>
      ) : (
        <ListCard mt={14}>
          {services.map((service) => (
            <ListRow
              key={service.id}
              title={service.name}
              amount={format(service.selling_price)}
              disabled={linkBusy}
              onPress={() => state.link(service.id)}
            />
          ))}
        </ListCard>
      )}
      <LinkText label={t('common.cancel')} onPress={state.closeServices} />
    </>
  );
}

const styles = StyleSheet.create({
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginHorizontal: 24,
    marginTop: 8,
  },
  buttons: { flexDirection: 'row', gap: 10, marginTop: 10 },
  half: { flex: 1 },
  columns: { flexDirection: 'row', gap: 6, alignItems: 'baseline' },
  line: { paddingVertical: 8, borderTopWidth: 1 },
  rule: { borderTopWidth: 1, borderStyle: 'dashed', marginVertical: 8 },
  pills: { flexDirection: 'row', gap: 8, marginVertical: 12 },
});

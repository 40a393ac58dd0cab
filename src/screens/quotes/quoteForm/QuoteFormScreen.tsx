import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatChosenDay } from '@/services/dates';
import { HeroButton, LinkText } from '@/ui/buttons';
import { DateCalendarPicker } from '@/ui/DateCalendarPicker';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { Field, FormLabel, SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow } from '@/ui/notices';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { CustomerCard } from './CustomerCard';
import { FormLineCard } from './FormLineCard';
import { type QuoteForm, useQuoteForm } from './useQuoteForm';

/** Writes a quote: what, for how much, to whom, until when. */
export function QuoteFormScreen() {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const form = useQuoteForm();
  const page = useRef<ScrollView>(null);
  return (
    <AubeScreen>
      <AubeHeader title={t(form.isEdit ? 'quoteForm.editTitle' : 'quoteForm.title')} screen="QuoteForm" />
      {form.loading ? (
        <LoadingBars count={1} height={260} />
      ) : (
        <FormFrame
          ref={page}
          error={form.error}
          bar={
            <>
              {form.lines.length > 0 && <AmountRow big label={t('vente.total')} value={format(form.total)} />}
              <HeroButton
                label={t(form.isEdit ? 'quoteForm.saveChanges' : 'quoteForm.createQuote')}
                disabled={form.isEmpty}
                loading={form.saving}
                onPress={form.save}
              />
            </>
          }
        >
          {form.lines.length === 0 && <EmptyList>{t('quoteForm.emptyState')}</EmptyList>}
          {form.lines.map((line) => (
            <FormLineCard key={line.uiKey} line={line} offers={form.offers} actions={form.lineActions} />
          ))}
          <ArticleSearch form={form} />
          <SectionLabel>{t('quoteForm.customerSection')}</SectionLabel>
          <GlassCard mt={4}>
            <Customer form={form} />
          </GlassCard>
          <SectionLabel>{t('quoteForm.validitySection')}</SectionLabel>
          <GlassCard mt={4}>
            <Validity form={form} />
            <Field
              multiline
              label={t('quoteForm.commentOptional')}
              value={form.fields.comment}
              onChangeText={(comment) => form.change({ comment })}
              onFocus={() => showEnd(page)}
            />
            <Field
              multiline
              label={t('quoteForm.termsOptional')}
              placeholder={t('quoteForm.termsPlaceholder')}
              value={form.fields.terms}
              onChangeText={(terms) => form.change({ terms })}
              onFocus={() => showEnd(page)}
            />
          </GlassCard>
        </FormFrame>
      )}
    </AubeScreen>
  );
}

function ArticleSearch({ form }: { form: QuoteForm }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <SearchBar
        placeholder={t('quoteForm.searchCatalogPlaceholder')}
        value={form.query}
        onChangeText={form.setQuery}
      />
      {form.query.trim() !== '' &&
        (form.found.length > 0 ? (
          <ListCard>
            {form.found.map((article) => (
              <ListRow
                key={article.id}
                title={article.name}
                amount={format(article.selling_price)}
                onPress={() => form.add(article)}
              />
            ))}
            {form.notShown > 0 && (
              <LinkText label={t('catalogue.loadMore', { count: form.notShown })} onPress={form.showMore} />
            )}
          </ListCard>
        ) : (
          <EmptyList>{t('quoteForm.noCatalogMatch')}</EmptyList>
        ))}
      <Press
        label={t('quoteForm.searchResourcePlaceholder')}
        onPress={form.searchResources}
        style={[styles.resources, { backgroundColor: palette.white, borderColor: palette.border }]}
      >
        <AText size="message" style={{ color: palette.muted }}>
          {t('quoteForm.searchResourcePlaceholder')}
        </AText>
      </Press>
    </>
  );
}

function Customer({ form }: { form: QuoteForm }) {
  const { t } = useTranslation();
  const { fields, customers } = form;
  return (
    <>
      <Field
        label={t('quoteForm.customerNameOptional')}
        value={fields.customerName}
        onChangeText={form.nameCustomer}
      />
      {fields.customerId ? (
        <CustomerCard name={fields.customerName} phone={fields.customerPhone} />
      ) : (
        customers.map((customer) => (
          <ListRow
            key={customer.id}
            title={customer.full_name}
            subtitle={customer.phone_number}
            onPress={() => form.chooseCustomer(customer)}
          />
        ))
      )}
      <FormLabel>{t('quoteForm.customerPhoneOptional')}</FormLabel>
      {/* The field reads its number once: another customer gets another field. */}
      <PhoneNumberInput key={fields.customerId} value={fields.customerPhone} onChangeValue={form.typePhone} />
    </>
  );
}

function Validity({ form: { fields, isEdit, change } }: { form: QuoteForm }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const [open, setOpen] = useState(false);
  const { validUntil } = fields;
  if (isEdit) {
    return (
      <AText size="message">
        {validUntil ? formatChosenDay(validUntil, language) : t('quoteForm.noLimit')}
      </AText>
    );
  }
  const choose = (day: Date | null) => {
    change({ validUntil: day?.toISOString() ?? null });
    setOpen(false);
  };
  const text = validUntil
    ? t('quoteForm.validUntilLabel', { date: formatChosenDay(validUntil, 'fr') })
    : t('quoteForm.noLimit');
  return (
    <>
      <Press
        label={text}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={[styles.box, { borderColor: palette.border, backgroundColor: palette.white }]}
      >
        <AText size="item">{text}</AText>
      </Press>
      {open && (
        <>
          <DateCalendarPicker selectedDate={validUntil ? new Date(validUntil) : null} onSelectDate={choose} />
          {validUntil && <LinkText label={t('quoteForm.noLimit')} onPress={() => choose(null)} />}
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  resources: {
    minHeight: 52,
    justifyContent: 'center',
    marginHorizontal: 20,
    marginTop: 10,
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderRadius: 26,
    borderWidth: 1,
  },
  box: {
    minHeight: 52,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 16,
    borderWidth: 1,
  },
});

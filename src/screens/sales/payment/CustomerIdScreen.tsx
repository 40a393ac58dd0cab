import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { HeroButton, LinkText } from '@/ui/buttons';
import { DuplicatePhoneDialog } from '@/ui/dialogs';
import { EmptyList } from '@/ui/EmptyList';
import { FormStep } from '@/ui/FormFrame';
import { Field, FormLabel, SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Notice } from '@/ui/notices';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useNextKey } from '@/ui/useNextKey';
import { type CustomerId, useCustomerId } from './useCustomerId';

const MOTIFS = {
  DEBT: 'customerId.motifDebt',
  CHANGE_DUE: 'customerId.motifChange',
  REGULAR: 'customerId.motifRegular',
} as const;

/** Names the customer of a sale that leaves money owed, or that the seller wants to tie to someone. */
export function CustomerIdScreen() {
  const { t } = useTranslation();
  const customerId = useCustomerId();
  return (
    <AubeScreen>
      <AubeHeader title={t('customerId.title')} screen="CustomerId" onBack={customerId.goBack} />
      <AboveKeyboard>
        {customerId.isNew ? (
          <NewCustomer customerId={customerId} />
        ) : (
          <CustomerSearch customerId={customerId} />
        )}
      </AboveKeyboard>
    </AubeScreen>
  );
}

function CustomerSearch({ customerId }: { customerId: CustomerId }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { search, busy, error } = customerId;
  const { query, results, searching } = search;
  return (
    <FormStep error={error}>
      <Notice tone="amber">{t(MOTIFS[customerId.reason] ?? MOTIFS.REGULAR)}</Notice>
      <SearchBar
        autoFocus
        placeholder={t('customerId.searchPlaceholder')}
        value={query}
        onChangeText={search.setQuery}
      />
      {results.length > 0 && (
        <ListCard>
          {results.map((customer, position) => (
            <ListRow
              key={customer.id}
              picture={<Avatar name={customer.full_name} index={position} size={42} />}
              title={customer.full_name}
              subtitle={customer.phone_number}
              end={null}
              disabled={busy}
              onPress={() => customerId.choose(customer)}
            />
          ))}
        </ListCard>
      )}
      {searching && results.length === 0 && (
        <View style={[styles.placeholder, { backgroundColor: palette.hairline }]} />
      )}
      {query.trim() !== '' && results.length === 0 && !searching && (
        <EmptyList>{t('customerId.noResults', { query })}</EmptyList>
      )}
      <Press
        label={t('customerId.addNewButton')}
        onPress={customerId.openForm}
        disabled={busy}
        style={[styles.addNew, { backgroundColor: palette.brandSoft, borderColor: palette.brandSoft2 }]}
      >
        <AText w={600} size="item" style={{ color: palette.brand }}>
          {t('customerId.addNewButton')}
        </AText>
      </Press>
    </FormStep>
  );
}

function NewCustomer({ customerId }: { customerId: CustomerId }) {
  const { t } = useTranslation();
  const { form, duplicate } = customerId;
  const name = duplicate?.full_name ?? '';
  const next = useNextKey(['name', 'phone'], customerId.canContinue && customerId.continueWithForm);
  return (
    <>
      <FormStep
        error={customerId.error}
        bar={
          <>
            <HeroButton
              label={t('customerId.continueButton')}
              onPress={customerId.continueWithForm}
              disabled={!customerId.canContinue}
              loading={customerId.busy}
            />
            <View style={{ marginTop: 14 }}>
              <LinkText label={t('customerId.backToSearch')} onPress={customerId.backToSearch} />
            </View>
          </>
        }
      >
        <GlassCard pad={[8, 18, 20, 18]}>
          <Field
            {...next('name')}
            autoFocus
            label={t('customerId.nameLabel')}
            placeholder={t('customerId.namePlaceholder')}
            value={form.name}
            onChangeText={customerId.setName}
          />
          <FormLabel>{t('customerId.phoneLabel')}</FormLabel>
          <PhoneNumberInput {...next('phone')} value={form.phone} onChangeValue={customerId.setPhone} />
        </GlassCard>
      </FormStep>
      <DuplicatePhoneDialog
        visible={duplicate !== null}
        title={t('customerId.duplicatePhoneTitle')}
        message={t('customerId.duplicatePhoneText', { name })}
        useLabel={t('customerId.useExisting', { name })}
        cancelLabel={t('common.cancel')}
        onUseExisting={customerId.useDuplicate}
        onCancel={customerId.closeDuplicate}
      />
    </>
  );
}

const styles = StyleSheet.create({
  placeholder: { height: 62, borderRadius: 22, marginHorizontal: 20, marginTop: 14 },
  addNew: {
    minHeight: 56,
    marginTop: 16,
    marginHorizontal: 20,
    borderRadius: 22,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

import { StyleSheet, View } from 'react-native';
import type { CustomerRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton } from '@/ui/buttons';
import { DuplicatePhoneDialog } from '@/ui/dialogs';
import { Field } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import type { NewClient } from './useNewClient';

interface NewClientFormProps {
  client: NewClient;
  onUseExisting: (customer: CustomerRow) => void;
}

export function NewClientForm({ client, onUseExisting }: NewClientFormProps) {
  const { t } = useTranslation();
  const { form, change, duplicate } = client;
  const name = duplicate?.full_name ?? '';
  return (
    <>
      <GlassCard pad={[18, 18]} mt={20}>
        <AText w={700} accessibilityRole="header" size="heading">
          {t('clients.addTitle')}
        </AText>
        <Field
          autoFocus
          label={t('clients.namePlaceholder')}
          value={form.name}
          onChangeText={(typed) => change({ name: typed })}
        />
        <PhoneNumberInput
          value={form.phone}
          onChangeValue={(phone) => change({ phone })}
          placeholder={t('clients.phonePlaceholder')}
          style={{ marginTop: 16 }}
        />
      </GlassCard>
      {client.error && <Notice>{client.error}</Notice>}
      <View style={styles.button}>
        <HeroButton
          label={t('common.save')}
          disabled={!client.canSave}
          loading={client.busy}
          onPress={client.save}
        />
      </View>
      <DuplicatePhoneDialog
        visible={duplicate !== null}
        title={t('clients.duplicatePhoneTitle')}
        message={t('clients.duplicatePhoneText', { name })}
        useLabel={t('clients.useExisting', { name })}
        cancelLabel={t('common.cancel')}
        onUseExisting={() => onUseExisting(client.takeDuplicate())}
        onCancel={client.closeDuplicate}
      />
    </>
  );
}

const styles = StyleSheet.create({ button: { marginHorizontal: 20, marginTop: 18 } });

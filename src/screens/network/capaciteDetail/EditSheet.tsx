import { useState } from 'react';
import { type EconomicCapability, updateEconomicCapability } from '@/api/capacities';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';

/** What is typed about a capacity. */
export function useEdit(onSaved: (capacity: EconomicCapability) => void) {
  const { capacityId } = useParams<'CapaciteDetail'>();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [isOpen, setOpen] = useState(false);
  const [name, setName] = useState('');
  const [description, setDescription] = useState('');

  const save = async () => {
    const reply = await updateEconomicCapability(capacityId, name.trim(), description.trim());
    if (!reply.data) return void (await tellFailure(reply.errorMessage));
    onSaved(reply.data);
    setOpen(false);
  };

  return {
    isOpen,
    open: (capacity: EconomicCapability) => {
      setName(capacity.name);
      setDescription(capacity.description ?? '');
      setOpen(true);
    },
    close: () => setOpen(false),
    name,
    setName,
    description,
    setDescription,
    busy,
    save: () => submit(save),
  };
}

export function EditSheet({ edit }: { edit: ReturnType<typeof useEdit> }) {
  const { t } = useTranslation();
  return (
    <BottomSheet visible={edit.isOpen} onClose={edit.close}>
      <AText w={700} accessibilityRole="header" size="title" style={{ marginBottom: 16 }}>
        {t('common.edit')}
      </AText>
      <FieldInput
        aria-label={t('reseau.declareCapacityNamePlaceholder')}
        placeholder={t('reseau.declareCapacityNamePlaceholder')}
        value={edit.name}
        onChangeText={edit.setName}
      />
      <AText style={{ height: 12 }} />
      <FieldInput
        aria-label={t('common.description')}
        placeholder={t('common.description')}
        value={edit.description}
        onChangeText={edit.setDescription}
        multiline
      />
      <HeroButton
        label={t('common.save')}
        disabled={!edit.name.trim()}
        loading={edit.busy}
        onPress={edit.save}
        style={{ marginVertical: 18 }}
      />
      <LinkText label={t('common.cancel')} onPress={edit.close} />
    </BottomSheet>
  );
}

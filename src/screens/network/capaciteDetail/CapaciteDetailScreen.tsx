import { useTranslation } from '@/i18n/I18nProvider';
import { LinkText } from '@/ui/buttons';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { capacityStatuses } from '../capacityStatuses';
import { PageRow, PageTitle, PlainPage, StatusBadge } from '../PlainPage';
import { AvailabilityCard } from './AvailabilityCard';
import { CompositionCard } from './CompositionCard';
import { EditSheet, useEdit } from './EditSheet';
import { PublicationCard } from './PublicationCard';
import { useCapacite } from './useCapacite';

/** One thing that the user can do for others: whether it can be had, who sees it, and what it is made of. */
export function CapaciteDetailScreen() {
  const { t } = useTranslation();
  const capacite = useCapacite();
  const { capacity, setCapacity } = capacite;
  const edit = useEdit(setCapacity);
  const [label, color] = (capacity && capacityStatuses[capacity.status]) ?? [];
  return (
    <PlainPage load={capacite.load} hasContent={capacity !== null} overlay={<EditSheet edit={edit} />}>
      {capacity && (
        <>
          <PageRow>
            <PageTitle>{capacity.name}</PageTitle>
            <LinkText label={t('common.edit')} color={colors.primary} onPress={() => edit.open(capacity)} />
          </PageRow>
          <StatusBadge label={label && t(label)} color={color} />
          {capacity.description ? <AText size="body">{capacity.description}</AText> : null}
          <AvailabilityCard capacity={capacity} onChange={setCapacity} />
          <PublicationCard publication={capacite.publication} onChange={capacite.setPublication} />
          <CompositionCard capacite={capacite} />
        </>
      )}
    </PlainPage>
  );
}

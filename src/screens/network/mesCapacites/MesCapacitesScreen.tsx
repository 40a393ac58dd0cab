import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, LinkText } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FieldInput } from '@/ui/fields';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { capacityStatuses } from '../capacityStatuses';
import { MutedText, PageRow, PageTitle, PlainCard, PlainPage, StatusBadge } from '../PlainPage';
import { useMesCapacites } from './useMesCapacites';

/** What the user can do for others. */
export function MesCapacitesScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { businessId, userId } = useParams<'MesCapacites'>();
  const { load, capacities, businessName, declaration } = useMesCapacites();
  const submitLabel = t('reseau.declareCapacitySubmit');
  const switchLabel = t('reseau.switchBusinessLink');
  return (
    <PlainPage
      load={load}
      hasContent={capacities !== null}
      bar={<HeroButton label={submitLabel} onPress={declaration.open} />}
      overlay={
        <BottomSheet visible={declaration.isOpen} onClose={declaration.close}>
          <AText w={700} accessibilityRole="header" size="title" style={{ marginBottom: 16 }}>
            {t('reseau.declareCapacityTitle')}
          </AText>
          <FieldInput
            aria-label={t('reseau.declareCapacityNamePlaceholder')}
            placeholder={t('reseau.declareCapacityNamePlaceholder')}
            value={declaration.name}
            onChangeText={declaration.setName}
            onSubmitEditing={declaration.submit}
            autoFocus
          />
          <HeroButton
            label={submitLabel}
            disabled={!declaration.name.trim()}
            loading={declaration.busy}
            onPress={declaration.submit}
            style={{ marginVertical: 18 }}
          />
          <LinkText label={t('common.cancel')} onPress={declaration.close} />
        </BottomSheet>
      }
    >
      <PageTitle>{t('reseau.myCapacitiesTitle')}</PageTitle>
      <Press
        label={switchLabel}
        onPress={() =>
          navigation.navigate('BusinessProfile', { businessId, userId, initialMode: 'SWITCHER' })
        }
      >
        <PageRow>
          <MutedText>{t('reseau.activeBusinessContext', { name: businessName })}</MutedText>
          <AText w={600} size="message" style={{ flexShrink: 0, color: colors.primary }}>
            {switchLabel}
          </AText>
        </PageRow>
      </Press>
      {capacities?.length === 0 && <EmptyList>{t('reseau.myCapacitiesEmpty')}</EmptyList>}
      {capacities?.map(({ id, name, status }) => {
        const [key, color] = capacityStatuses[status] ?? [];
        const label = key && t(key);
        return (
          <Press
            key={id}
            label={[name, label].filter(Boolean).join(', ')}
            onPress={() => navigation.navigate('CapaciteDetail', { businessId, userId, capacityId: id })}
          >
            <PlainCard>
              <AText w={600} size="lead">
                {name}
              </AText>
              <StatusBadge label={label} color={color} />
            </PlainCard>
          </Press>
        );
      })}
    </PlainPage>
  );
}

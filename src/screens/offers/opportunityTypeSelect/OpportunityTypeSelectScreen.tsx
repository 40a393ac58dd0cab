/*
 * Lists the kinds of offer and opens the form that belongs to the one pressed. The rows are built
 * from one constant table, and the business and user from the route parameters are handed on
 * unchanged, since the form needs them to create its draft.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { OFFER_MARKS } from '@/services/offers/marks';
import { AubeHeader } from '@/ui/header';
import { ListRow } from '@/ui/ListRow';
import { AubeScreen, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/**
 * The order is that of the rows. In each entry, type picks the mark, key picks the title and the
 * description (the same key with "Desc" added), and form is the route to open. "as const" keeps
 * the literals, so a wrong key or route can be caught by the compiler.
 */
const KINDS = [
  { type: 'EVENT', key: 'event', form: 'ReferenceEvent' },
  { type: 'PROMOTION', key: 'promotion', form: 'ReferencePromotion' },
  { type: 'SPECIAL_SALE', key: 'specialSale', form: 'ReferenceSpecialSale' },
  { type: 'APPOINTMENT', key: 'appointment', form: 'ReferenceAppointment' },
  { type: 'OPPORTUNITY', key: 'opportunity', form: 'ReferenceOpportunity' },
  { type: 'OTHER', key: 'other', form: 'ReferenceOther' },
] as const;

/** The first step of an offer: what kind it is. */
export function OpportunityTypeSelectScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useParams<'OpportunityTypeSelect'>();
  const { navigate } = useNavigation();
  const { palette } = useAube();
  // useScrollEnd is called within this JSX, so an early return placed above would change the order
  // of hooks between renders.
  return (
    <AubeScreen>
      <AubeHeader title={t('opportunityType.title')} screen="OpportunityTypeSelect" />
      <ScrollView contentContainerStyle={{ paddingTop: 8, paddingBottom: useScrollEnd() }}>
        {KINDS.map(({ type, key, form }) => (
          <ListRow
            key={type}
            card
            wraps
            picture={
              <View style={[styles.mark, { backgroundColor: palette.brandSoft }]}>
                <AText allowFontScaling={false} size="heading">
                  {OFFER_MARKS[type]}
                </AText>
              </View>
            }
            title={t(`opportunityType.${key}`)}
            subtitle={t(`opportunityType.${key}Desc`)}
            onPress={() => navigate(form, { businessId, userId })}
          />
        ))}
      </ScrollView>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  mark: { width: 46, height: 46, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
});

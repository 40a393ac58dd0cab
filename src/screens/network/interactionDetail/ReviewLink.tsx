import { StyleSheet, View } from 'react-native';
import type { InteractionMessage, ReviewInvitation } from '@/api/conversations';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getBusinessesForUser } from '@/services/accounts/businesses';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useRecords } from '@/ui/useRecords';

interface ReviewLinkProps extends Pick<InteractionMessage, 'reviewed'> {
  review: ReviewInvitation;
  color: string;
}

/** Under a receipt: leads its buyer to the review. Who works for the shop sees nothing: nobody rates their own. */
export function ReviewLink({ review, reviewed, color }: ReviewLinkProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { userId } = useParams<'InteractionDetail'>();
  const { businessName, boutiqueSlug, saleId, employeeName, lines } = review;
  // The sender tells nothing: what was paid online, the buyer's phone has sent.
  const { data: isOwn = true } = useRecords(`own shop:${userId}:${saleId}`, async () =>
    (await getBusinessesForUser(userId)).some(({ boutique_slug: slug, business_name: name }) =>
      boutiqueSlug ? slug === boutiqueSlug : name === businessName,
    ),
  );
  if (isOwn) return null;
  if (reviewed) {
    return (
      <View style={styles.sign}>
        <Icon d={icons.check} color={color} size={16} stroke={2.4} />
        <AText w={600} size="detail" style={{ color }}>
          {t('interactionDetail.reviewLeftBanner')}
        </AText>
      </View>
    );
  }
  return (
    <Press
      label={t('interactionDetail.leaveReviewButton')}
      onPress={() =>
        navigation.navigate('LeaveReview', { businessName, boutiqueSlug, saleId, employeeName, lines })
      }
      style={[styles.sign, styles.button, { borderColor: color }]}
    >
      <Icon d={icons.star} color={color} size={18} />
      <AText w={600} size="message" style={{ color }}>
        {t('interactionDetail.leaveReviewButton')}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  sign: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  button: {
    minHeight: 44,
    borderRadius: 22,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    justifyContent: 'center',
  },
});

import { useState } from 'react';
import { View } from 'react-native';
import type { EmployeeReview, PublicBoutiqueBusiness, Review } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { LinkText } from '@/ui/buttons';
import { LookCard, LookText, useLook } from './look';
import { ReviewCard } from './ReviewCard';

const SHOWN_AT_ONCE = 5;
const LONGEST_COMMENT = 120;

/** How much of a list of reviews is unfolded: it outlives a visit to another tab. */
interface Unfolded {
  shown: number;
  /** Whose comments are shown whole, by their place in the list. */
  whole: Record<number, boolean>;
}

const FOLDED: Unfolded = { shown: SHOWN_AT_ONCE, whole: {} };

export const useUnfoldedReviews = () => {
  const shop = useState(FOLDED);
  const employees = useState(FOLDED);
  return { shop, employees };
};

interface ReviewsTabProps {
  business: PublicBoutiqueBusiness;
  unfolded: ReturnType<typeof useUnfoldedReviews>;
}

/** What buyers say of the shop and of those who work there. */
export function ReviewsTab({ business, unfolded }: ReviewsTabProps) {
  const { t } = useTranslation();
  const { reviews = [], employeeReviews = [] } = business;
  return (
    <View style={{ marginHorizontal: 16, marginTop: 14 }}>
      {reviews.length + employeeReviews.length === 0 && (
        <LookCard style={{ alignItems: 'center', gap: 6, paddingVertical: 28 }}>
          <LookText w={600} size="item">
            Pas encore d’avis
          </LookText>
          <LookText size="message" tone="muted" style={{ textAlign: 'center' }}>
            Les avis des clients apparaîtront ici après leurs commandes.
          </LookText>
        </LookCard>
      )}
      <Reviews title={t('boutique.customerReviews')} reviews={reviews} unfolded={unfolded.shop} />
      <Reviews
        title={t('boutique.employeeReviews')}
        reviews={employeeReviews}
        unfolded={unfolded.employees}
      />
    </View>
  );
}

interface ReviewsProps {
  title: string;
  reviews: (Review | EmployeeReview)[];
  unfolded: ReturnType<typeof useUnfoldedReviews>['shop'];
}

function Reviews({ title, reviews, unfolded: [{ shown, whole }, setUnfolded] }: ReviewsProps) {
  const { t } = useTranslation();
  const look = useLook();
  const remaining = reviews.length - shown;
  if (reviews.length === 0) return null;
  return (
    <View style={{ marginBottom: 20 }}>
      <LookText w={700} size="lead" accessibilityRole="header">
        {title}
      </LookText>
      {reviews.slice(0, shown).map((review, index) => (
        <ReviewCard
          key={index}
          review={review}
          about={
            'employee_name' in review
              ? t('boutique.aboutEmployee', { name: review.employee_name })
              : undefined
          }
        >
          {review.comment && review.comment.length > LONGEST_COMMENT ? (
            <>
              <LookText size="message">
                {whole[index] ? review.comment : `${review.comment.slice(0, LONGEST_COMMENT)}…`}
              </LookText>
              <LinkText
                label={t(whole[index] ? 'boutique.seeLess' : 'boutique.seeMore')}
                color={look.accent}
                onPress={() => setUnfolded({ shown, whole: { ...whole, [index]: !whole[index] } })}
              />
            </>
          ) : undefined}
        </ReviewCard>
      ))}
      {remaining > 0 && (
        <View style={{ marginTop: 14 }}>
          <LinkText
            label={t('boutique.moreReviews', { count: remaining })}
            color={look.accent}
            onPress={() => setUnfolded({ shown: shown + SHOWN_AT_ONCE, whole })}
          />
        </View>
      )}
    </View>
  );
}

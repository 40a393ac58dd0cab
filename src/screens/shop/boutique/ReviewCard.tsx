import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Review } from '@/api/shop';
import { Reviewer, Stars } from '../Reviewer';
import { LookCard, LookText, useLook } from './look';

interface ReviewCardProps {
  review: Review;
  /** Who or what it is about. */
  about?: string;
  /** The comment, where it isn't simply shown whole. */
  children?: ReactNode;
}

/** What one buyer has said. */
export function ReviewCard({ review, about, children }: ReviewCardProps) {
  const look = useLook();
  return (
    <LookCard style={{ gap: 8, padding: 14, marginTop: 10 }}>
      <Reviewer name={review.reviewer_name} ink={look.ink} soft={look.soft} softInk={look.softInk} />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        <Stars rating={review.rating} emptyColor={look.hair} />
        {about && (
          <LookText size="caption" tone="muted" numberOfLines={1} style={{ flex: 1, textAlign: 'right' }}>
            {about}
          </LookText>
        )}
      </View>
      {children ?? (review.comment ? <LookText size="message">{review.comment}</LookText> : null)}
    </LookCard>
  );
}

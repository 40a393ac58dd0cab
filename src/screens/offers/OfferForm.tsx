import type { ReactNode, Ref } from 'react';
import type { ScrollView } from 'react-native';
import type { RouteName } from '@/navigation/params';
import { useAskBeforeDiscarding } from '@/navigation/useAskBeforeLeaving';
import { OFFER_MARKS } from '@/services/offers/marks';
import type { OpportunityListingType } from '@/services/offers/offers';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface OfferFormProps {
  /** The page, for a form that scrolls to one of its parts. */
  ref?: Ref<ScrollView>;
  screen: RouteName;
  type: OpportunityListingType;
  title: string;
  subtitle?: string;
  /** On the button that leads to the preview; without it there is nothing to show yet. */
  submitLabel?: string;
  /** Something was typed or chosen. */
  isBegun: boolean;
  ready: boolean;
  error?: string | null;
  onSubmit: () => void;
  children: ReactNode;
}

/** What the forms of all kinds of offers have in common. They write nothing: the preview does. */
export function OfferForm({ ref, screen, type, title, subtitle, submitLabel, ...form }: OfferFormProps) {
  const { palette } = useAube();
  useAskBeforeDiscarding(form.isBegun);
  return (
    <AubeScreen>
      <AubeHeader title={title} screen={screen} />
      <FormFrame
        ref={ref}
        error={form.error}
        bar={
          submitLabel && (
            <HeroButton
              label={`${OFFER_MARKS[type]} ${submitLabel}`}
              disabled={!form.ready}
              onPress={form.onSubmit}
            />
          )
        }
      >
        {subtitle && (
          <AText size="message" style={{ marginHorizontal: 26, marginTop: 12, color: palette.muted }}>
            {subtitle}
          </AText>
        )}
        {form.children}
      </FormFrame>
    </AubeScreen>
  );
}

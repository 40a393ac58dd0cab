/*
 * Lays out one opportunity with the need behind it, the number of publications and the ways to act
 * on it. All data and actions come from the hook, and this screen only picks texts and decides
 * what is visible. When a dismissal brings back the status "CLOSED", the next render takes all the
 * actions away together.
 */
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { opportunityStatuses } from '../opportunityStatuses';
import { MutedText, PageRow, PageTitle, PlainCard, PlainPage, StatusBadge } from '../PlainPage';
import { useOpportunite } from './useOpportunite';

/** A need and what somebody can do about it: the two get in touch from here. */
export function OpportuniteDetailScreen() {
  const { t } = useTranslation();
  // What remains in the actions is the three handlers and the two flags that say which buttons
  // fit.
  const { load, opportunity, need, busy, ...actions } = useOpportunite();
  // Until the opportunity is read there is no pair to take apart, so label and colour are
  // undefined and the badge gets no text.
  const [label, color] = (opportunity && opportunityStatuses[opportunity.status]) ?? [];
  // Zero takes the singular as well: "0 publication", "1 publication", "2 publications".
  const count = opportunity?.publicationIds.length ?? 0;
  return (
    <PlainPage load={load} hasContent={opportunity !== null}>
      <PageRow>
        <PageTitle>{t('reseau.opportuniteDetailTitle')}</PageTitle>
        <StatusBadge label={label && t(label)} color={color} />
      </PageRow>
      {need?.description ? (
        <PlainCard>
          <MutedText>{t('reseau.needDetailTitle')}</MutedText>
          <AText size="item">{need.description}</AText>
        </PlainCard>
      ) : null}
      <PlainCard>
        <MutedText>{t('reseau.opportuniteFromPublications')}</MutedText>
        <AText size="item">{`${count} ${count > 1 ? 'publications' : 'publication'}`}</AText>
      </PlainCard>
      {opportunity?.status !== 'CLOSED' && (
        <>
          <HeroButton
            label={t(
              actions.hasConversation
                ? 'reseau.opportuniteContinueButton'
                : 'reseau.opportuniteInitiateButton',
            )}
            loading={busy}
            onPress={actions.talk}
          />
          {actions.hasProfile && (
            <OutlineButton label={t('reseau.opportuniteViewProfileButton')} onPress={actions.viewProfile} />
          )}
          <LinkText
            label={t('reseau.opportuniteDismissButton')}
            color={colors.danger}
            onPress={actions.dismiss}
          />
        </>
      )}
    </PlainPage>
  );
}

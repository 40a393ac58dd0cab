/*
 * Shows the answer to a single need: a card for the recommended business and, once asked for, a
 * list of the alternatives. Whether that list is open is decided by the caller, which keeps one
 * such flag for each need. Opening a shop is passed up as a slug from the card and the rows alike.
 */
import type { NeedResult, SearchCandidate } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { LinkText } from '@/ui/buttons';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { SectionLabel } from '@/ui/text';
import { distanceText, RecommendationCard } from './RecommendationCard';

interface MetNeedProps {
  found: NeedResult;
  /** One of several needs says which it is. */
  isNamed: boolean;
  showsOthers: boolean;
  onToggleOthers: () => void;
  onOpenShop: (slug: string) => void;
}

/** Who can meet one of the needs: the one recommended, and the others on demand. */
export function MetNeed({ found, isNamed, showsOthers, onToggleOthers, onOpenShop }: MetNeedProps) {
  const { t } = useTranslation();
  const { recommendation, alternatives } = found.result;
  // A need without a recommendation takes no room, not even for its name. The caller handles the
  // case where no need at all has one.
  if (!recommendation) return null;
  return (
    <>
      {isNamed && <SectionLabel>{found.need}</SectionLabel>}
      <RecommendationCard candidate={recommendation} onOpenShop={onOpenShop} />
      {alternatives.length > 0 && (
        <LinkText
          label={t(showsOthers ? 'reseau.hideOptionsButton' : 'reseau.otherOptionsButton')}
          onPress={onToggleOthers}
        />
      )}
      {showsOthers && alternatives.length > 0 && (
        <ListCard>
          {alternatives.map((candidate, index) => (
            <Alternative
              key={candidate.businessId}
              candidate={candidate}
              index={index + 1}
              onOpenShop={onOpenShop}
            />
          ))}
        </ListCard>
      )}
    </>
  );
}

interface AlternativeProps {
  candidate: SearchCandidate;
  index: number;
  onOpenShop: (slug: string) => void;
}

/**
 * The index counts from 1, as MetNeed passes the place in the list plus one.
 */
function Alternative({ candidate, index, onOpenShop }: AlternativeProps) {
  // Decides three things at once: without a slug the row is disabled, a press does nothing, and
  // end is null to leave that side empty. With a slug, end is undefined, which leaves it to
  // ListRow.
  const slug = candidate.boutiqueSlug;
  return (
    <ListRow
      picture={<Avatar name={candidate.businessName} index={index} size={40} />}
      title={candidate.businessName}
      subtitle={distanceText(candidate)}
      // Without an online shop there is nothing to open.
      end={slug ? undefined : null}
      disabled={!slug}
      onPress={() => slug && onOpenShop(slug)}
    />
  );
}

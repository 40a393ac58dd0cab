import { StyleSheet, View } from 'react-native';
import type { SearchCandidate } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { HeroButton } from '@/ui/buttons';
import { formatOneDecimal } from '@/ui/format';
import { GlassCard } from '@/ui/screen';
import { Tag, type TagProps } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { ratingText } from '../search/candidates';
import { buildNaturalSentence } from './reasons';

const LOW_STOCK = 5;

interface RecommendationCardProps {
  candidate: SearchCandidate;
  onOpenShop: (slug: string) => void;
}

/** The business that fits a need best, and why. */
export function RecommendationCard({ candidate, onOpenShop }: RecommendationCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businessName, boutiqueSlug: slug, reasons } = candidate;
  const tags = tagsOf(candidate);
  const sentence = buildNaturalSentence(reasons ?? []);
  return (
    <GlassCard mt={10} style={styles.card}>
      <View style={styles.head}>
        <Avatar name={businessName} size={52} />
        <View style={styles.texts}>
          <ItemName w={700} size="lead">
            {businessName}
          </ItemName>
          <AText size="message" style={{ color: palette.muted }}>
            {[distanceText(candidate), ratingText(candidate)].filter(Boolean).join(' · ')}
          </AText>
        </View>
      </View>
      {tags.length > 0 && (
        <View style={styles.tags}>
          {tags.map((tag) => (
            <Tag key={tag.label} {...tag} />
          ))}
        </View>
      )}
      {sentence !== '' && (
        <AText size="body" style={{ color: palette.ink2, lineHeight: 23 }}>
          {sentence}
        </AText>
      )}
      {slug && <HeroButton label={t('reseau.viewBusinessButton')} onPress={() => onOpenShop(slug)} />}
    </GlassCard>
  );
}

export function distanceText({ distanceKm }: SearchCandidate): string | null {
  const distance = formatOneDecimal(distanceKm);
  return distance && `${distance} km`;
}

function tagsOf({ isOpenNow, matchedArticleName, stockQuantity }: SearchCandidate): TagProps[] {
  const tags: TagProps[] = [];
  if (isOpenNow === true) tags.push({ label: 'Ouvert', tone: 'green' });
  if (isOpenNow === false) tags.push({ label: 'Fermé', tone: 'grey' });
  if (matchedArticleName) tags.push({ label: matchedArticleName, tone: 'blue' });
  const isLow = stockQuantity != null && stockQuantity > 0 && stockQuantity <= LOW_STOCK;
  if (isLow) tags.push({ label: `Plus que ${stockQuantity} en stock`, tone: 'amber' });
  return tags;
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  texts: { flex: 1, gap: 2 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
});

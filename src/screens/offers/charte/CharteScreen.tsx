/*
 * Shows the charter in two forms under one route: an overview of the levels and product families,
 * or the items of a single family. The familyId in the route's params decides which, and a press
 * on a family in the overview opens the same route again with its id. The texts of families and
 * items come from the charter data in the current language, the rest from translations. LEVELS
 * gives both forms the same colours for the same level.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { formatDateBritish } from '@/services/dates';
import {
  CHARTER_FAMILIES,
  CHARTER_IN_FORCE,
  CHARTER_VERSION,
  type CharterFamily,
  type CharterItem,
  type CharterLevel,
  charterCounts,
} from '@/services/offers/charter';
import { CHARTER_ICONS } from '@/services/offers/charterIcons';
import { IconBadge } from '@/ui/badges';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag, type TagTone } from '@/ui/tags';
import { AText, type ATextProps, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** What a shop may sell to be verified, and what to sell instead: the overview, or one family of products. */
export function CharteScreen() {
  // The certification views open this route without params, so the fallback object keeps the
  // destructuring from failing.
  const { familyId } = useParams<'Charte'>() ?? {};
  const { t, language } = useTranslation();
  // An absent or unknown id finds nothing, and the overview is shown.
  const family = CHARTER_FAMILIES.find(({ id }) => id === familyId);
  // useScrollEnd is a hook called inside the markup, so it has to run on every render: no early
  // return may come before it.
  return (
    <AubeScreen>
      <AubeHeader title={family ? family.title[language] : t('charter.title')} screen="Charte" />
      <ScrollView contentContainerStyle={{ paddingBottom: useScrollEnd() }}>
        {family ? <Family family={family} /> : <Overview />}
      </ScrollView>
    </AubeScreen>
  );
}

/**
 * The overview lists the levels in the order of these keys. Each level also needs three
 * translations: "refused" uses charter.refused, charter.refusedMeaning and
 * charter.refusedExamples.
 */
const LEVELS = {
  refused: { icon: CHARTER_ICONS.close, tone: 'red' },
  watch: { icon: CHARTER_ICONS.warn, tone: 'amber' },
  encouraged: { icon: CHARTER_ICONS.leaf, tone: 'green' },
} as const satisfies Record<CharterLevel, { icon: string; tone: TagTone }>;

function Overview() {
  const { t, language } = useTranslation();
  // Pushed rather than navigated to, because the family page has the same route name as this one
  // and has to lie on top of it.
  const { push } = useNavigation();
  const { palette } = useAube();
  return (
    <>
      <Introduction>{t('charter.intro')}</Introduction>
      <VersionLine style={styles.introduction} end={`. ${t('charter.criteria')}`} />
      <ListCard>
        {(Object.keys(LEVELS) as CharterLevel[]).map((level) => (
          <View key={level} style={styles.row}>
            <View style={styles.level}>
              <IconBadge d={LEVELS[level].icon} tone={LEVELS[level].tone} size={42} />
              <View style={styles.texts}>
                <AText w={700} size="item">
                  {t(`charter.${level}`)}
                </AText>
                <AText size="detail">{t(`charter.${level}Meaning`)}</AText>
              </View>
            </View>
            <AText size="detail" style={[styles.examples, { color: palette.muted }]}>
              {t(`charter.${level}Examples`)}
            </AText>
          </View>
        ))}
      </ListCard>
      <SectionLabel>{t('charter.byFamily')}</SectionLabel>
      <ListCard mt={4}>
        {CHARTER_FAMILIES.map((family) => (
          <ListRow
            key={family.id}
            wraps
            picture={<IconBadge d={family.icon} tone={family.tone} size={42} />}
            title={family.title[language]}
            subtitle={[family.sub[language], refusedCount(family, t)].filter(Boolean).join(' · ')}
            onPress={() => push('Charte', { familyId: family.id })}
          />
        ))}
      </ListCard>
    </>
  );
}

/**
 * Takes t as an argument because it is called inside a loop, where a hook must not be.
 */
function refusedCount(family: CharterFamily, t: ReturnType<typeof useTranslation>['t']): string {
  const count = charterCounts(family).refused;
  // A count of 0 gives an empty string, which the caller filters out so that no separator is left
  // dangling; 1 takes the singular text and 3 the plural.
  return count === 0 ? '' : t(count === 1 ? 'charter.oneRefused' : 'charter.severalRefused', { count });
}

/**
 * Items are keyed by their French name, so that name must be unique within a family.
 */
function Family({ family }: { family: CharterFamily }) {
  const { t } = useTranslation();
  return (
    <>
      <Introduction>{t('charter.familyIntro')}</Introduction>
      <ListCard>
        {family.items.map((item) => (
          <Item key={item.name.fr} item={item} />
        ))}
      </ListCard>
      <GlassCard>
        <AText size="detail">{t('charter.watchNote')}</AText>
      </GlassCard>
      <VersionLine style={styles.version} />
    </>
  );
}

/**
 * An alternative not translated into the current language falls back to French, and an item
 * without one has no second line. The name has no such fallback, so it is needed in each language.
 */
function Item({ item: { name, level, alt } }: { item: CharterItem }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.row}>
      <View style={styles.item}>
        <AText w={600} size="body" style={styles.texts}>
          {name[language]}
        </AText>
        <Tag label={t(`charter.${level}`)} tone={LEVELS[level].tone} />
      </View>
      {alt && (
        <AText size="detail" style={{ color: palette.muted }}>
          {t('charter.alternative', { alternative: alt[language] ?? alt.fr })}
        </AText>
      )}
    </View>
  );
}

function Introduction({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText size="message" style={[styles.introduction, { color: palette.muted }]}>
      {children}
    </AText>
  );
}

/**
 * The end is appended without a space, so it has to bring its own punctuation, as the overview's
 * does with ". ".
 */
function VersionLine({ style, end = '' }: { style: ATextProps['style']; end?: string }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  // Noon is on the same day in every time zone.
  const date = formatDateBritish(`${CHARTER_IN_FORCE}T12:00:00`, language);
  return (
    <AText size="caption" style={[{ color: palette.muted }, style]}>
      {t('charter.version', { version: CHARTER_VERSION, date }) + end}
    </AText>
  );
}

/**
 * The examples are indented by 56, the badge's 42 plus the gap of 14, so they line up with the
 * text beside the badge. Change one and the others have to follow.
 */
const styles = StyleSheet.create({
  introduction: { marginHorizontal: 26, marginTop: 12 },
  version: { textAlign: 'center', marginTop: 16 },
  row: { paddingVertical: 12, gap: 6 },
  level: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  item: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  texts: { flex: 1 },
  examples: { marginLeft: 56 },
});

import { Animated, StyleSheet, View } from 'react-native';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { DiagonalFill } from '@/ui/gradient';
import { LongList } from '@/ui/LongList';
import { thereAndBack, useLoop } from '@/ui/motion';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { ArticlePhoto, LookText, useLook } from './look';

/** What stands for a promotion in place of a picture, and before its name. */
export const promoSign = (type?: string | null): string => (type === 'SPECIAL_SALE' ? '🛍️' : '🏷️');

interface PromotionStripProps {
  articles: readonly PublicBoutiqueArticle[];
  onOpen: (article: PublicBoutiqueArticle) => void;
}

/** The articles on offer, from side to side. */
export function PromotionStrip({ articles, onOpen }: PromotionStripProps) {
  const promoted = articles.filter(({ promoTitle }) => promoTitle);
  const look = useLook();
  if (promoted.length === 0) return null;
  return (
    <LongList
      horizontal
      showsHorizontalScrollIndicator={false}
      data={promoted}
      keyExtractor={({ id }) => id}
      initialNumToRender={5}
      windowSize={3}
      style={{ marginTop: 16, flexGrow: 0 }}
      contentContainerStyle={{ paddingHorizontal: 16, gap: 12 }}
      renderItem={({ item: article }) => (
        <Press
          label={`${article.promoTitle}, ${article.name}`}
          onPress={() => onOpen(article)}
          style={styles.promotion}
        >
          <View style={styles.ring}>
            <DiagonalFill colors={['#7C5CFF', '#FF6FA8', '#FFB86F']} flat="#FF6FA8" />
            <View style={[styles.disc, { backgroundColor: look.bg }]}>
              {article.photo_uri ? (
                <ArticlePhoto article={article} letterSize={22} />
              ) : (
                <AText allowFontScaling={false} style={{ fontSize: 26 }}>
                  {promoSign(article.promoType)}
                </AText>
              )}
            </View>
          </View>
          <LookText size="small" tone="muted" numberOfLines={1}>
            {article.promoTitle}
          </LookText>
        </Press>
      )}
    />
  );
}

/** Says that one can order at any hour. */
export function OpeningNote() {
  const { t } = useTranslation();
  const look = useLook();
  const { palette } = useAube();
  const faded = useLoop(palette.animations, 1400, thereAndBack);
  const opacity = faded.interpolate({ inputRange: [0, 1], outputRange: [1, 0.3] });
  return (
    <Animated.View style={[styles.note, { backgroundColor: look.soft, opacity }]}>
      <LookText w={500} size="caption" tone="softInk" style={{ textAlign: 'center' }}>
        {t('boutique.alwaysOpen')}
      </LookText>
    </Animated.View>
  );
}

export type ShopTab = 'articles' | 'avis' | 'infos';

interface ShopTabsProps {
  active: ShopTab;
  reviewCount: number;
  onChange: (tab: ShopTab) => void;
}

export function ShopTabs({ active, reviewCount, onChange }: ShopTabsProps) {
  const look = useLook();
  const labels: Record<ShopTab, string> = {
    articles: 'Articles',
    avis: reviewCount > 0 ? `Avis · ${reviewCount}` : 'Avis',
    infos: 'Infos',
  };
  return (
    <View accessibilityRole="tablist" style={[styles.tabs, { borderColor: look.hair }]}>
      {(Object.keys(labels) as ShopTab[]).map((tab) => {
        const isActive = tab === active;
        return (
          <Press
            key={tab}
            role="tab"
            label={labels[tab]}
            selected={isActive}
            repeats
            onPress={() => onChange(tab)}
            style={[styles.tab, { borderColor: isActive ? look.accent : 'transparent' }]}
          >
            <LookText w={isActive ? 700 : 500} size="message" tone={isActive ? 'accent' : 'muted'}>
              {labels[tab]}
            </LookText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  promotion: { width: 72, alignItems: 'center', gap: 6 },
  ring: {
    width: 68,
    height: 68,
    borderRadius: 34,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {
    width: 61,
    height: 61,
    borderRadius: 31,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  note: {
    marginTop: 16,
    marginHorizontal: 16,
    borderRadius: 20,
    paddingVertical: 10,
    paddingHorizontal: 16,
  },
  tabs: { flexDirection: 'row', marginTop: 14, marginHorizontal: 16, borderBottomWidth: 1 },
  tab: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 3,
    marginBottom: -1,
  },
});

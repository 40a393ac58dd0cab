import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getRecommendationCart } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { initialOf } from '@/services/initial';
import { LinkText } from '@/ui/buttons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { colors } from '@/ui/tokens';
import { dataOf, useCachedLoad } from '@/ui/useCachedLoad';
import { money } from './cardTexts';
import type { RecommendationLink } from './recLink';

/** The cart that somebody recommends by a link; it opens the shop on that cart. */
export function CartLinkCard({ slug, token }: RecommendationLink) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const {
    data: cart,
    error,
    reload,
  } = useCachedLoad(`recommendation:${token}`, async () =>
    dataOf({ success: true, data: await getRecommendationCart(token) }),
  );
  const surface = { backgroundColor: palette.white, borderColor: palette.border };
  if (!cart?.success) {
    return (
      <View style={[styles.card, styles.waiting, surface]}>
        {cart ? (
          <AText size="detail" style={{ color: palette.muted }}>
            {t('interactionDetail.recLinkUnavailable')}
          </AText>
        ) : error ? (
          <>
            <AText size="detail" style={{ color: palette.muted }}>
              {error}
            </AText>
            <LinkText label={t('common.retry')} onPress={reload} />
          </>
        ) : (
          <ActivityIndicator color={palette.brand} />
        )}
      </View>
    );
  }

  const { businessName = '', items = [], totalAmount = 0, currency } = cart;
  const total = money(totalAmount, currency);
  const plural = items.length > 1 ? 's' : '';
  return (
    <Press
      label={[t('interactionDetail.viewCartButton'), businessName, total].join(', ')}
      onPress={() => navigation.navigate('Boutique', { slug, recToken: token })}
      style={[styles.card, surface]}
    >
      <View style={styles.head}>
        <View style={styles.tile}>
          <AText w={700} style={styles.white}>
            {initialOf(businessName)}
          </AText>
        </View>
        <AText w={600} size="message" numberOfLines={1} style={[styles.white, { flexShrink: 1 }]}>
          {businessName}
        </AText>
      </View>
      <View style={styles.body}>
        <AText w={600} size="detail">{`${items.length} article${plural} recommandé${plural}`}</AText>
        <AText size="caption" numberOfLines={1} style={{ color: palette.muted }}>
          {items.map(({ articleName }) => articleName).join(', ')}
        </AText>
        <AText w={700} size="lead">
          {total}
        </AText>
        <View style={[styles.pill, { backgroundColor: palette.brandSoft }]}>
          <AText w={600} size="detail" style={{ color: palette.brand }}>
            {t('interactionDetail.viewCartButton')}
          </AText>
        </View>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  card: { width: 250, maxWidth: '100%', borderRadius: 18, borderWidth: 1, overflow: 'hidden' },
  waiting: { minHeight: 72, padding: 14, justifyContent: 'center' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    backgroundColor: colors.primary,
  },
  tile: {
    width: 32,
    height: 32,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, .2)',
  },
  white: { color: '#FFFFFF' },
  body: { padding: 12, gap: 4 },
  pill: {
    alignSelf: 'flex-start',
    marginTop: 6,
    borderRadius: 16,
    paddingHorizontal: 14,
    paddingVertical: 7,
  },
});

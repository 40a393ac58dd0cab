import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import type { PublicBoutiqueArticle, PublicBoutiqueBusiness } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { openAddress } from '@/platform/links';
import { shareText } from '@/platform/share';
import { openDialler } from '@/services/dialler';
import { initialOf } from '@/services/initial';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { Glyph, type GlyphName } from '@/ui/glyph';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { pictureGround } from '@/ui/tokens';
import { GOLD } from '../Reviewer';
import { ArticlePhoto, LookButton, LookCard, LookText, useLook } from './look';

interface ShopFrontProps {
  business: PublicBoutiqueBusiness;
  articles: readonly PublicBoutiqueArticle[];
  favorited: boolean;
  onFavorite: () => void;
  messaging: boolean;
  onMessage: () => void;
  /** A strip above the cover already keeps clear of the status bar. */
  underBanner: boolean;
}

/** Cover and identity card. */
export function ShopFront({
  business,
  articles,
  favorited,
  onFavorite,
  messaging,
  onMessage,
  underBanner,
}: ShopFrontProps) {
  const { t } = useTranslation();
  const look = useLook();
  const { phone, latitude, longitude } = business;
  const hasPlace = latitude != null && longitude != null;
  const openMap = () => {
    const place = `${latitude},${longitude}`;
    openAddress(`geo:${place}?q=${place}(${encodeURIComponent(business.name)})`).catch(() => {});
  };
  return (
    <View>
      <Cover
        name={business.name}
        articles={articles}
        favorited={favorited}
        onFavorite={onFavorite}
        underBanner={underBanner}
      />
      <LookCard style={styles.identity}>
        <ShopLogo name={business.name} logoUri={business.logoUri} />
        <View style={styles.name}>
          <LookText w={700} size="header" numberOfLines={2} accessibilityRole="header" style={styles.shrink}>
            {business.name}
          </LookText>
          {business.certificationStatus === 'CERTIFIED' && <CertificationBadge size={22} />}
        </View>
        <LookText size="message" tone="muted" numberOfLines={3} style={{ textAlign: 'center' }}>
          {[business.type, business.description].filter(Boolean).join(' · ')}
        </LookText>
        <View style={styles.figures}>
          {business.reviewCount > 0 ? (
            <Figure
              value={`★ ${Number(business.averageRating).toFixed(1)}`}
              label={`${business.reviewCount} avis`}
              color={GOLD}
            />
          ) : (
            <Figure value="—" label="Pas encore d’avis" />
          )}
          <View style={[styles.line, { backgroundColor: look.hair }]} />
          <Figure value={String(articles.length)} label={articles.length > 1 ? 'Articles' : 'Article'} />
          <View style={[styles.line, { backgroundColor: look.hair }]} />
          <Figure value={business.city || '—'} label="Ville" />
        </View>
        <View style={styles.contact}>
          {phone ? (
            <LookButton
              main
              label={t('boutique.callButton')}
              icon={<Icon d={icons.call} color={look.gradInk} size={18} />}
              onPress={() => openDialler(phone)}
              style={[styles.contactButton, { flexGrow: 1.4 }]}
            />
          ) : null}
          <LookButton
            label={t('boutique.messageButton')}
            loading={messaging}
            icon={<Icon d={icons.message} color={look.softInk} size={16} />}
            onPress={onMessage}
            style={[styles.contactButton, { flexGrow: 1 }]}
          />
          {hasPlace && (
            <Press
              label="Itinéraire"
              onPress={openMap}
              style={[styles.round, { backgroundColor: look.soft }]}
            >
              <Icon d={icons.pin} color={look.softInk} size={20} />
            </Press>
          )}
        </View>
      </LookCard>
    </View>
  );
}

function Cover({
  name,
  articles,
  favorited,
  onFavorite,
  underBanner,
}: Pick<ShopFrontProps, 'articles' | 'favorited' | 'onFavorite' | 'underBanner'> & { name: string }) {
  const look = useLook();
  const navigation = useNavigation();
  const { slug } = useParams<'Boutique'>();
  const { top } = useSafeAreaInsets();
  const above = underBanner ? 0 : top;
  const ink = look.dark ? '#FFFFFF' : look.ink;
  const share = () => {
    shareText(`${name} — ${BOUTIQUE_BASE_URL}/boutique/${slug}`).catch(() => {});
  };
  return (
    <View style={[styles.cover, { height: COVER_HEIGHT + Math.max(0, above - USUAL_STATUS_BAR) }]}>
      <DiagonalFill colors={look.cover} flat={look.cover[0]} />
      <View style={[styles.disc, { width: 180, height: 180, right: -50, top: -60 }]} />
      <View style={[styles.disc, { width: 120, height: 120, left: -30, bottom: -20 }]} />
      <View style={styles.photos}>
        {firstPhotos(articles).map((article, index) => (
          <View key={article.id} style={[styles.photo, index > 0 && { marginLeft: -14 }]}>
            <ArticlePhoto article={article} letterSize={18} />
          </View>
        ))}
      </View>
      <View style={[styles.buttons, { top: Math.max(above, 12) + 6 }]}>
        <CoverButton label="Retour" icon="chevron-back" color={ink} onPress={() => navigation.goBack()} />
        <View style={{ flex: 1 }} />
        <CoverButton
          label="Favori"
          icon={favorited ? 'heart' : 'heart-outline'}
          color={favorited ? PINK : ink}
          selected={favorited}
          onPress={onFavorite}
        />
        <CoverButton label="Partager" icon="share-outline" color={ink} onPress={share} />
      </View>
    </View>
  );
}

/** Of a large shop only the beginning is looked at. */
function firstPhotos(articles: readonly PublicBoutiqueArticle[]): PublicBoutiqueArticle[] {
  const found: PublicBoutiqueArticle[] = [];
  for (const article of articles) {
    if (article.photo_uri) found.push(article);
    if (found.length === 3) break;
  }
  return found;
}

interface CoverButtonProps {
  label: string;
  icon: GlyphName;
  color: string;
  selected?: boolean;
  onPress: () => void;
}

function CoverButton({ icon, color, ...press }: CoverButtonProps) {
  const look = useLook();
  return (
    <Press {...press} hitSlop={8} style={[styles.round, { backgroundColor: look.glass }]}>
      <Glyph name={icon} size={21} color={color} />
    </Press>
  );
}

function ShopLogo({ name, logoUri }: { name: string; logoUri: string | null }) {
  const look = useLook();
  const [failed, setFailed] = useState(false);
  return (
    <View style={[styles.logo, { borderColor: look.bg }]}>
      {logoUri && !failed ? (
        <Image
          source={{ uri: logoUri }}
          onError={() => setFailed(true)}
          style={[StyleSheet.absoluteFill, { backgroundColor: pictureGround }]}
        />
      ) : (
        <>
          <DiagonalFill colors={look.grad} flat={look.grad[0]} />
          <LookText w={700} tone="gradInk" allowFontScaling={false} style={{ fontSize: 32 }}>
            {initialOf(name)}
          </LookText>
        </>
      )}
    </View>
  );
}

function Figure({ value, label, color }: { value: string; label: string; color?: string }) {
  return (
    <View style={styles.figure}>
      <LookText
        w={700}
        size="lead"
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        style={color ? { color } : undefined}
      >
        {value}
      </LookText>
      <LookText size="small" tone="muted" numberOfLines={1}>
        {label}
      </LookText>
    </View>
  );
}

export const COVER_HEIGHT = 210;
const USUAL_STATUS_BAR = 24;
export const PINK = '#FF3B7F';

const styles = StyleSheet.create({
  shrink: { flexShrink: 1, textAlign: 'center' },
  cover: { borderBottomLeftRadius: 34, borderBottomRightRadius: 34, overflow: 'hidden' },
  disc: { position: 'absolute', borderRadius: 90, backgroundColor: 'rgba(255, 255, 255, 0.16)' },
  photos: { position: 'absolute', right: 20, bottom: 62, flexDirection: 'row' },
  photo: {
    width: 52,
    height: 52,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    overflow: 'hidden',
  },
  buttons: { position: 'absolute', left: 16, right: 16, flexDirection: 'row', gap: 10 },
  round: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  identity: {
    marginTop: -44,
    marginHorizontal: 16,
    alignItems: 'center',
    padding: 12,
    paddingTop: 0,
    gap: 10,
  },
  logo: {
    width: 84,
    height: 84,
    marginTop: -42,
    borderRadius: 26,
    borderWidth: 4,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: '100%' },
  figures: { flexDirection: 'row', alignSelf: 'stretch', alignItems: 'center', paddingVertical: 4 },
  figure: { flex: 1, alignItems: 'center', paddingHorizontal: 4 },
  line: { width: 1, height: 28 },
  contact: { flexDirection: 'row', alignSelf: 'stretch', gap: 8 },
  contactButton: { flexShrink: 1, paddingHorizontal: 6, gap: 6 },
});

/*
 * Shows one business of the kingdom: who it is, what it sold, how its last 30 days compare and
 * since when it belongs. The screen turns the state from useMemberSheet into a spinner, a notice
 * or the profile, and passes the loaded business down to the sections as a prop. Business alone
 * holds state, namely which bottom sheet is open; from there the user writes to the owner or ends
 * the sponsorship.
 */
import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import type { RoyaumeBusinessProfile } from '@/api/kingdom';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatDateLong } from '@/services/dates';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { fmtF } from '@/ui/format';
import { AubeHeader } from '@/ui/header';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { StatTile, StatTiles } from '@/ui/StatTile';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { FigureRow } from '../FigureRow';
import { NoConnection } from '../NoConnection';
import { compareSales, formatChange } from './activity';
import { ContactSheet } from './ContactSheet';
import { SponsorshipSheet } from './SponsorshipSheet';
import { useMemberSheet } from './useMemberSheet';

/** One business of the user's kingdom. */
export function RoyaumeBusinessProfileScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { memberId } = useParams<'RoyaumeBusinessProfile'>();
  const sheet = useMemberSheet(memberId);
  // The states exclude each other, and business, isStale and readAt exist only on 'shown', so they
  // can be read only behind that check. When a later reading fails for want of a connection, the
  // state remains 'shown' with isStale set, and the banner appears above the last known copy.
  return (
    <AubeScreen>
      <AubeHeader title={t('royaumeBusinessProfile.title')} screen="RoyaumeBusinessProfile" />
      {sheet.state === 'loading' && (
        <ActivityIndicator size="large" color={palette.brand} style={styles.fill} />
      )}
      {sheet.state === 'offline' && <NoConnection what="Sheet" />}
      {sheet.state === 'gone' && <EmptyList>{t('royaumeBusinessProfile.notFound')}</EmptyList>}
      {sheet.state === 'shown' && (
        <>
          {sheet.isStale && <OfflineBanner readAt={sheet.readAt} />}
          <Business business={sheet.business} memberId={memberId} />
        </>
      )}
    </AubeScreen>
  );
}

/**
 * Lays out the sections and owns both bottom sheets. The sheets stay mounted and are switched
 * through visible, so whatever they keep in their own state outlives a closing. The sponsorship
 * button is offered for direct godchildren only. Messages go to ownerUserId, or to memberId when
 * the owner is null or absent.
 */
function Business({ business, memberId }: { business: RoyaumeBusinessProfile; memberId: string }) {
  const { t } = useTranslation();
  const scrollEnd = useScrollEnd();
  // One value instead of two flags, so the two sheets cannot be open together.
  const [openSheet, setOpenSheet] = useState<'contact' | 'sponsorship' | null>(null);
  const close = () => setOpenSheet(null);
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
      <Identity business={business} />
      <StatTiles>
        <StatTile label={t('royaumeBusinessProfile.salesLabel')} value={fmtF(business.salesGenerated)} />
        <StatTile label={t('royaumeBusinessProfile.salesCountLabel')} value={business.salesCount} />
      </StatTiles>
      <Activity business={business} />
      <WithKingdom business={business} />
      <View style={styles.buttons}>
        <HeroButton label={t('royaumeBusinessProfile.contact')} onPress={() => setOpenSheet('contact')} />
        {business.isDirectGodchild && (
          <OutlineButton
            label={t('royaumeBusinessProfile.manage')}
            onPress={() => setOpenSheet('sponsorship')}
          />
        )}
      </View>
      <ContactSheet
        visible={openSheet === 'contact'}
        businessName={business.businessName}
        toUserId={business.ownerUserId ?? memberId}
        onClose={close}
      />
      <SponsorshipSheet
        visible={openSheet === 'sponsorship'}
        businessName={business.businessName}
        memberId={memberId}
        onClose={close}
      />
    </ScrollView>
  );
}

/**
 * Heads the profile with logo, name and tags. Type and city are filtered before they are joined,
 * so a missing city gives "Commerce" without a dangling dot. The row of tags is left out when
 * neither applies, which also spares its top margin.
 */
function Identity({ business }: { business: RoyaumeBusinessProfile }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const isCertified = business.certificationStatus === 'CERTIFIED';
  // The same rule as in Activity, so the tag here and the amber figure there always agree: 650
  // after 1000 is below 700 and counts as slowing.
  const { isSlowing } = compareSales(business);
  return (
    <GlassCard pad={[18, 18]}>
      <View style={styles.identity}>
        <BusinessLogo name={business.businessName} logoUri={business.logoUri} size={64} />
        <View style={styles.fill}>
          <AText w={700} numberOfLines={2} accessibilityRole="header" size="title">
            {business.businessName}
          </AText>
          <AText size="message" style={{ color: palette.muted }}>
            {[business.businessType, business.city].filter(Boolean).join(' · ')}
          </AText>
        </View>
      </View>
      {(isCertified || isSlowing) && (
        <View style={styles.tags}>
          {isCertified && <Tag label={t('royaumeBusinessProfile.certifiedTag')} />}
          {isSlowing && <Tag label={t('royaumeBusinesses.tagSlowing')} tone="amber" />}
        </View>
      )}
    </GlassCard>
  );
}

/**
 * Puts the two periods above their change. A null change, meaning no earlier sales, drops the
 * third row, so formatChange and the comparison with 0 only meet a number. Amber wins over the
 * brand colour; a mild fall such as 800 after 1000 shows "− 20 %" with neither colour nor caption.
 */
function Activity({ business }: { business: RoyaumeBusinessProfile }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { last, previous, change, isSlowing } = compareSales(business);
  return (
    <>
      <SectionLabel>{t('royaumeBusinessProfile.activity')}</SectionLabel>
      <ListCard mt={6}>
        <FigureRow label={t('royaumeBusinessProfile.last30Days')} value={fmtF(last)} />
        <FigureRow label={t('royaumeBusinessProfile.previous30Days')} value={fmtF(previous)} />
        {change !== null && (
          <FigureRow
            label={t('royaumeBusinessProfile.change')}
            caption={isSlowing ? t('royaumeBusinesses.noteSlowing') : undefined}
            value={formatChange(change)}
            color={isSlowing ? palette.amber.accent : change > 0 ? palette.brand : undefined}
          />
        )}
      </ListCard>
    </>
  );
}

/**
 * Tells what the business brings the user and since when it has been there. The date is written
 * the British way for English and the French way for any other language.
 */
function WithKingdom({ business }: { business: RoyaumeBusinessProfile }) {
  const { t, language } = useTranslation();
  const { isDirectGodchild, joinedRoyaumeAt, memberSince } = business;
  // The || matters here: for a business that is no direct godchild the bracket yields false, which
  // ?? would keep. A null joining date falls through to memberSince as well.
  const since = (isDirectGodchild && joinedRoyaumeAt) || memberSince;
  return (
    <>
      <SectionLabel>{t('royaumeBusinessProfile.withKingdom')}</SectionLabel>
      <ListCard mt={6}>
        <FigureRow
          label={t('royaumeBusinessProfile.commissions')}
          caption={t('royaumeBusinessProfile.commissionsCaption')}
          value={fmtF(business.commissionForMe)}
        />
        <FigureRow
          label={t(
            isDirectGodchild ? 'royaumeBusinessProfile.joined' : 'royaumeBusinessProfile.memberSinceLabel',
          )}
          value={formatDateLong(since, language === 'en' ? 'en-GB' : 'fr')}
        />
      </ListCard>
    </>
  );
}

/**
 * fill serves twice: it gives the spinner the height that is left, and the name the width that is
 * left beside the logo.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  identity: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 12 },
  buttons: { marginHorizontal: 20, marginTop: 22, gap: 12 },
});

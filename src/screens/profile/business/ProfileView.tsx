/*
 * Lays out a business's stored row as a page of cards, with the rights in profile deciding which
 * of them appear. Actions go three ways: onMode swaps the whole view for the editor or the
 * business list, navigation opens other screens with the same business and user, and two hooks act
 * on the shop and on the choice of business. Whether the shop is on and whether it has a location
 * together steer what the shop row says and does.
 */
import { useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { parseExtraPhones } from '@/services/phoneNumbers';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { GlassCard } from '@/ui/screen';
import { Toggle } from '@/ui/Toggle';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { HoursCard } from './HoursCard';
import { MapTile } from './MapTile';
import { ReferralCard } from './ReferralCard';
import { ShopCard } from './ShopCard';
import { SECTORS } from './sectors';
import type { BusinessProfileState } from './useBusinessProfile';
import { useBusinessSwitcher } from './useBusinessSwitcher';
import { useShopSwitch } from './useShopSwitch';

interface ProfileViewProps {
  business: BusinessRow;
  profile: BusinessProfileState;
  /**
   * VIEW is left out because this component is what that mode already shows.
   */
  onMode: (mode: 'EDIT' | 'SWITCHER' | 'CREATE') => void;
}

/** A business as its owner and its employees see it. */
export function ProfileView({ business, profile, onMode }: ProfileViewProps) {
  const { businessId, userId } = useParams<'BusinessProfile'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  // switcher.canCreateMore is tested against false alone, so any other value, undefined included,
  // still offers creation. When it is false, the last row of the list names the limit and opens
  // SWITCHER instead of CREATE.
  const switcher = useBusinessSwitcher(userId);
  // Lets the referral card at the bottom call showEnd on this page when it reports focus.
  const page = useRef<ScrollView>(null);
  // Separate rights gate separate parts: someone with none of them still gets the identity, the
  // business list, the hours when known and the contact details. The certification row sits inside
  // the shop block, so it needs mayManageShop as well as mayRefer.
  const { businesses, isOwner, mayManageShop, mayManageTeam, mayRefer } = profile;
  const place = { businessId, userId };
  // State of the shop, unrelated to the opening hours, which HoursCard works out itself. Anything
  // but the number 1 counts as off.
  const isOpen = business.boutique_active === 1;
  // Compared with null and not tested for truth, so a business on the equator, at latitude 0,
  // counts as placed.
  const isPlaced = business.latitude !== null;
  const placeBusiness = () => navigation.navigate('LocationPicker', place);
  // Customers look for shops around them: one without a place is found by nobody.
  const shop = useShopSwitch(business, profile.reload, () => {
    // The focus check covers a user who has moved on before this callback runs; without it the
    // picker would open over another screen. A business that already has a place is left where it
    // is.
    if (!isPlaced && navigation.isFocused()) placeBusiness();
  });
  // A type that is not in the sector list gives undefined, and the subtitle then shows the stored
  // text itself.
  const sector = SECTORS.find(({ type }) => type === business.business_type);
  // Empty parts are dropped before joining, so the dot appears only between two real values: a
  // sector Bakery and a city Lyon give Bakery · Lyon, and a missing city gives Bakery alone.
  const subtitle = [sector ? t(sector.label) : business.business_type, business.city]
    .filter(Boolean)
    .join(' · ');

  /** Under both places where the shop is switched: they lie a screen apart. */
  const shopError = (
    <View style={{ marginHorizontal: 26 }}>
      <FieldError>{shop.error}</FieldError>
    </View>
  );

  // The public shop's card needs boutique_slug besides the on state, but no right; only its manage
  // action depends on mayManageShop. Both places that switch the shop are disabled while shop.busy
  // is set, so a second toggle can't be started meanwhile.
  return (
    <>
      <AubeHeader title={t('businessProfile.title')} screen="BusinessProfile" />
      <FormFrame ref={page} error={switcher.error}>
        <GlassCard pad={[18, 16]}>
          <View style={styles.identity}>
            <BusinessLogo
              key={business.logo_uri}
              name={business.business_name}
              logoUri={business.logo_uri}
              size={72}
            />
            <View style={{ flex: 1, gap: 4 }}>
              <AText w={700} size="heading" numberOfLines={2}>
                {business.business_name || t('businessProfile.unnamed')}
              </AText>
              <AText size="detail" style={{ color: palette.muted }}>
                {subtitle}
              </AText>
            </View>
          </View>
          {profile.mayEdit.allowed && (
            <OutlineButton
              label={t('businessProfile.editButton')}
              onPress={() => onMode('EDIT')}
              style={{ marginTop: 16 }}
            />
          )}
        </GlassCard>

        {mayManageShop && (
          <>
            <SectionLabel>{t('businessProfile.sectionPublicPresentation')}</SectionLabel>
            <ListCard mt={6}>
              <ListRow
                picture={<IconBadge d={icons.shop} size={42} />}
                title={t('businessProfile.boutiqueRowTitle')}
                subtitle={t(
                  !isOpen
                    ? 'businessProfile.boutiqueRowInactive'
                    : isPlaced
                      ? 'businessProfile.boutiqueRowActive'
                      : 'businessProfile.positionMissing',
                )}
                wraps
                disabled={shop.busy}
                onPress={() => {
                  // One row, three results: a shop that is off gets toggled, one that is on and
                  // placed opens its management, and one that is on without a place opens the
                  // location picker. With boutique_active 1 and latitude null the last case
                  // applies, and the subtitle says the position is missing. Switching off is left
                  // to the toggle further down. The result is not awaited here; errors are shown
                  // from shop.error.
                  if (!isOpen) void shop.toggle();
                  else if (isPlaced) navigation.navigate('BoutiqueManage', place);
                  else placeBusiness();
                }}
              />
              {mayRefer && (
                <ListRow
                  picture={<IconBadge d={icons.shield} tone="blue" size={42} />}
                  title={t('businessProfile.fastSellRowTitle')}
                  subtitle={t(
                    business.certification_status === 'CERTIFIED'
                      ? 'businessProfile.fastSellRowVerified'
                      : 'businessProfile.fastSellRowAsk',
                  )}
                  wraps
                  onPress={() => navigation.navigate('Certification', place)}
                />
              )}
            </ListCard>
            {shopError}
          </>
        )}

        {mayManageTeam && (
          <>
            <SectionLabel>{t('businessProfile.teamProgramSection')}</SectionLabel>
            <ListCard mt={6}>
              <ListRow
                picture={<IconBadge d={icons.people} tone="orange" size={42} />}
                title={t('inviteEmployee.title')}
                subtitle={t('businessProfile.teamRowHint')}
                wraps
                onPress={() => navigation.navigate('InviteEmployee', place)}
              />
              <ListRow
                picture={<IconBadge d={icons.crown} tone="amber" size={42} />}
                title={t('commissionProgram.title')}
                subtitle={t('businessProfile.commissionRowHint')}
                wraps
                onPress={() => navigation.navigate('CommissionProgramManage', place)}
              />
            </ListCard>
          </>
        )}

        <SectionLabel>{t('businessProfile.yourBusinesses')}</SectionLabel>
        <ListCard mt={6}>
          {businesses.map((one) => {
            // The route decides which business is current. Its row is tagged and can't be pressed,
            // and while a switch is running the other rows are disabled too, so a second one
            // cannot start.
            const isCurrent = one.id === businessId;
            return (
              <ListRow
                key={one.id}
                title={one.business_name || t('businessProfile.unnamed')}
                tags={isCurrent ? [{ label: t('businessProfile.currentTag') }] : []}
                selected={isCurrent}
                disabled={isCurrent || switcher.busy}
                end={isCurrent ? null : undefined}
                onPress={() => switcher.switchTo(one)}
              />
            );
          })}
          <ListRow
            title={t(
              switcher.canCreateMore === false ? 'businessProfile.limitReached' : 'businessProfile.createNew',
            )}
            wraps
            onPress={() => onMode(switcher.canCreateMore === false ? 'SWITCHER' : 'CREATE')}
          />
        </ListCard>

        {isOpen && business.boutique_slug && (
          <ShopCard
            business={business}
            subtitle={subtitle}
            onManage={mayManageShop ? () => navigation.navigate('BoutiqueManage', place) : undefined}
          />
        )}
        {mayManageShop && (
          <>
            <GlassCard style={styles.line}>
              <AText w={600} size="body" style={{ flex: 1 }}>
                {t(isOpen ? 'businessProfile.boutiqueDeactivate' : 'businessProfile.boutiqueActivate')}
              </AText>
              <Toggle
                label={t('businessProfile.boutiqueRowTitle')}
                value={isOpen}
                disabled={shop.busy}
                onValueChange={shop.toggle}
              />
            </GlassCard>
            {shopError}
          </>
        )}

        <HoursCard business={business} />

        {mayManageShop && (
          <>
            <SectionLabel>{t('businessProfile.sectionPosition')}</SectionLabel>
            <ListCard mt={6}>
              <ListRow
                picture={<MapTile located={isPlaced} />}
                title={t(isPlaced ? 'businessProfile.positionSaved' : 'businessProfile.positionMissing')}
                subtitle={t(
                  isPlaced
                    ? 'businessProfile.locationButtonUpdateShort'
                    : 'businessProfile.locationButtonShort',
                )}
                wraps
                onPress={placeBusiness}
              />
            </ListCard>
          </>
        )}

        <SectionLabel>{t('businessProfile.sectionContact')}</SectionLabel>
        <GlassCard mt={6}>
          <Detail label={t('businessProfile.rowCurrency')} value={business.default_currency} />
          <Detail label={t('businessProfile.activitySpecialtyLabel')} value={business.activity_specialty} />
          <Detail
            label={t('businessProfile.rowPhone')}
            value={
              business.phone_number &&
              [business.phone_number, ...parseExtraPhones(business.extra_phone_numbers)].join(' / ')
            }
          />
          <Detail label={t('businessProfile.rowAddress')} value={business.address} />
          <Detail label={t('businessProfile.rowCity')} value={business.city} />
        </GlassCard>

        {isOwner && (
          <ReferralCard business={business} reload={profile.reload} onFocus={() => showEnd(page)} />
        )}
      </FormFrame>
    </>
  );
}

/**
 * Draws a label with its value, or nothing at all when the value is null or an empty string, so
 * the contact card has no labels without content.
 */
function Detail({ label, value }: { label: string; value: string | null }) {
  const { palette } = useAube();
  // The phone row relies on this: without a main number its expression passes on the empty value
  // and the whole row goes. With one, the extra numbers follow it, as in 01 / 02 / 03.
  if (!value) return null;
  return (
    <View style={styles.detail}>
      <AText size="detail" style={{ color: palette.muted }}>
        {label}
      </AText>
      <AText w={500} size="message" numberOfLines={2} style={{ flex: 1, textAlign: 'right' }}>
        {value}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  identity: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  detail: { flexDirection: 'row', gap: 16, paddingVertical: 7 },
});

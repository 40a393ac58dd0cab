import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PublicBoutiqueBusiness } from '@/api/shop';
import { openAddress } from '@/platform/links';
import { openDialler } from '@/services/dialler';
import { Glyph } from '@/ui/glyph';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { SOCIAL_LINKS, webAddress, whatsappLink } from '../socialLinks';
import { WeeklyHoursView } from '../WeeklyHoursView';
import { LookCard, LookText, useLook } from './look';

const openSocialLink = (link: string): void => {
  openAddress(webAddress(link)).catch(() => {});
};

/** Where the business is, how to call it, when it is open, and where else it can be seen. */
export function InfosTab({ business }: { business: PublicBoutiqueBusiness }) {
  const look = useLook();
  const { address, city, phone, openingTime, closingTime, openDays, weeklyHours } = business;
  const hasHours = Boolean((openingTime && closingTime) || openDays || weeklyHours);
  const links = SOCIAL_LINKS.flatMap(({ key, label: name, icon: glyph }) => {
    const stored = business[key];
    // Before numbers became links, owners stored them as they are.
    const isNumber = key === 'whatsappUrl' && stored;
    const link = isNumber ? whatsappLink(stored, { country_code: null, phone_number: phone }) : stored;
    return link ? [{ name, glyph, link }] : [];
  });
  return (
    <View style={{ marginHorizontal: 16, marginTop: 14, gap: 12 }}>
      <LookCard>
        {!address && !phone && !hasHours && (
          <LookText size="message" tone="muted" style={{ textAlign: 'center', paddingVertical: 16 }}>
            Ce commerce n’a pas encore renseigné ses informations.
          </LookText>
        )}
        {address ? (
          <Row icon={icons.pin} isLast={!phone && !hasHours}>
            <LookText size="body" style={{ flex: 1 }}>
              {[address, city].filter(Boolean).join(', ')}
            </LookText>
          </Row>
        ) : null}
        {phone ? (
          <Press label={phone} onPress={() => openDialler(phone)}>
            <Row icon={icons.call} isLast={!hasHours}>
              <LookText size="body" style={{ flex: 1 }}>
                {phone}
              </LookText>
            </Row>
          </Press>
        ) : null}
        {hasHours && (
          <Row icon={icons.clock} isLast>
            <View style={{ flex: 1 }}>
              <WeeklyHoursView
                hours={[weeklyHours, openingTime, closingTime, openDays]}
                tone={{
                  ink: look.ink,
                  chip: look.soft,
                  chipSelected: look.accent,
                  chipSelectedInk: look.dark ? '#0E0B1A' : '#FFFFFF',
                }}
              />
            </View>
          </Row>
        )}
      </LookCard>
      {links.length > 0 && (
        <LookCard style={styles.links}>
          {links.map(({ name, glyph, link }) => (
            <Press
              key={name}
              role="link"
              label={name}
              onPress={() => openSocialLink(link)}
              style={[styles.link, { backgroundColor: look.soft }]}
            >
              <Glyph name={glyph} size={24} color={look.softInk} />
            </Press>
          ))}
        </LookCard>
      )}
    </View>
  );
}

function Row({ icon, isLast, children }: { icon: string; isLast: boolean; children: ReactNode }) {
  const look = useLook();
  return (
    <View style={[styles.row, { borderColor: look.hair, borderBottomWidth: isLast ? 0 : 1 }]}>
      <Icon d={icon} color={look.accent} size={20} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48, paddingVertical: 10 },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 12 },
  link: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
});

import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { Animated, Dimensions, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { appVersion } from '@/platform/appVersion';
import { getBusinessById } from '@/services/accounts/businesses';
import { getUserById } from '@/services/accounts/users';
import { initialOf } from '@/services/initial';
import { IconBadge } from '@/ui/badges';
import { SorimoMark, SorimoWord } from '@/ui/brand';
import { DiagonalFill } from '@/ui/gradient';
import { icons } from '@/ui/icons';
import { Layer } from '@/ui/Layer';
import { useSlide } from '@/ui/motion';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';
import { Veil } from '@/ui/Veil';

const WIDTH = Math.min(318, Dimensions.get('window').width * 0.84);

export type DrawerRoute = 'Portefeuille' | 'Royaume' | 'ActivityLog' | 'Settings';

interface AdminDrawerProps {
  visible: boolean;
  onClose: () => void;
  onNavigate: (route: DrawerRoute) => void;
  isOwner: boolean;
  businessId?: string | null;
  userId?: string | null;
}

/** The side menu of every user, owner or not. */
export function AdminDrawer({ visible, onClose, onNavigate, isOwner, businessId, userId }: AdminDrawerProps) {
  const { palette } = useAube();
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const names = useNames(visible, userId, businessId);
  const offset = useSlide(visible, -WIDTH);
  const open = (route: DrawerRoute) => {
    onClose();
    onNavigate(route);
  };
  return (
    <Layer visible={visible} onBack={onClose}>
      <Veil color="rgba(20, 35, 30, .38)" onPress={onClose} />
      <Animated.View
        accessibilityViewIsModal
        style={[
          styles.panel,
          {
            backgroundColor: palette.gradients ? palette.bg : palette.brandSoft,
            paddingTop: insets.top + 24,
            paddingBottom: insets.bottom + 24,
            transform: [{ translateX: offset }],
          },
        ]}
      >
        {palette.gradients && (
          <LinearGradient
            colors={[palette.brandSoft, palette.bg]}
            locations={[0, 0.4]}
            style={StyleSheet.absoluteFill}
          />
        )}
        <Head {...names} />
        <Entry label="Mon porte-monnaie" icon={icons.wallet} onPress={() => open('Portefeuille')} />
        <Entry
          label={t('more.itemRoyaumeLabel')}
          icon={icons.crown}
          tone="amber"
          onPress={() => open('Royaume')}
        />
        {isOwner && (
          <Entry
            label={t('more.itemActivityLogLabel')}
            icon={icons.list}
            tone="orange"
            onPress={() => open('ActivityLog')}
          />
        )}
        <Entry
          label={t('more.itemSettingsLabel')}
          icon={icons.gear}
          tone="blue"
          onPress={() => open('Settings')}
        />
        <Foot version={t('drawer.version', { version: appVersion })} />
      </Animated.View>
    </Layer>
  );
}

interface Names {
  firstName: string;
  businessName: string;
}

/** Read again at each opening; until then, and when a read fails, the last ones stay. */
function useNames(visible: boolean, userId?: string | null, businessId?: string | null): Names {
  const [firstName, setFirstName] = useState('');
  const [businessName, setBusinessName] = useState('');
  useEffect(() => {
    if (!visible) return;
    let current = true;
    const read = async <Row,>(row: Promise<Row>, show: (row: Row) => void) => {
      const found = await row.catch(() => undefined);
      if (current && found !== undefined) show(found);
    };
    if (userId) void read(getUserById(userId), (user) => setFirstName(user?.first_name ?? ''));
    if (businessId)
      void read(getBusinessById(businessId), (business) => setBusinessName(business?.business_name ?? ''));
    return () => {
      current = false;
    };
  }, [visible, userId, businessId]);
  return { firstName, businessName };
}

function Head({ firstName, businessName }: Names) {
  const { palette } = useAube();
  return (
    <View style={styles.head}>
      <View style={styles.avatar}>
        <DiagonalFill colors={['#FF8A5B', '#D85A30']} flat="#D85A30" />
        <AText w={600} allowFontScaling={false} style={{ fontSize: 22, color: '#FFFFFF' }}>
          {initialOf(firstName)}
        </AText>
      </View>
      <View style={{ flex: 1 }}>
        <AText w={600} numberOfLines={1} size="heading">
          {firstName}
        </AText>
        <AText numberOfLines={1} size="detail" style={{ color: palette.muted }}>
          {businessName}
        </AText>
      </View>
    </View>
  );
}

interface EntryProps {
  label: string;
  icon: string;
  tone?: SwatchTone;
  onPress: () => void;
}

function Entry({ label, icon, tone = 'green', onPress }: EntryProps) {
  return (
    <Press label={label} onPress={onPress} style={styles.entry}>
      <IconBadge d={icon} tone={tone} size={44} />
      <AText w={600} size="lead" style={{ flex: 1 }}>
        {label}
      </AText>
    </Press>
  );
}

function Foot({ version }: { version: string }) {
  const { palette } = useAube();
  return (
    <View style={styles.foot}>
      <SorimoMark size={30} />
      <View>
        <SorimoWord size={15} spacing={3} />
        <AText size="small" style={{ color: palette.muted }}>
          {version}
        </AText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    width: WIDTH,
    paddingHorizontal: 18,
    borderTopRightRadius: 32,
    borderBottomRightRadius: 32,
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 14, marginBottom: 22 },
  avatar: {
    width: 60,
    height: 60,
    borderRadius: 30,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  entry: {
    minHeight: 64,
    borderRadius: 20,
    // The icons stand under the avatar; only the tint of a pressed entry reaches further.
    marginHorizontal: -10,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
  },
  foot: { marginTop: 'auto', flexDirection: 'row', alignItems: 'center', gap: 10 },
});

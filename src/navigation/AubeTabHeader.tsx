import { useState } from 'react';
import { View } from 'react-native';
import { useSession } from '@/services/accounts/session';
import { SorimoMark, SorimoWord } from '@/ui/brand';
import { HeaderRow, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { useAube } from '@/ui/theme';
import { AdminDrawer } from './AdminDrawer';
import { useNavigation } from './useNavigation';

/** The top of the tab screens: the menu, the product's name and the way to the network. */
export function AubeTabHeader() {
  const { palette } = useAube();
  const { businessId, userId, role } = useSession();
  const navigation = useNavigation();
  const [menuShown, setMenuShown] = useState(false);
  return (
    <HeaderRow>
      <Press label="Menu" onPress={() => setMenuShown(true)} hitSlop={12}>
        <Icon d={icons.menu} color={palette.ink} size={26} />
      </Press>
      <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, marginLeft: 14 }}>
        <SorimoMark />
        <SorimoWord />
      </View>
      <RoundButton label="Réseau SORIMO" onPress={() => navigation.navigate('ReseauTabs')}>
        <Icon d={icons.people} color={palette.ink} size={22} />
      </RoundButton>
      <AdminDrawer
        visible={menuShown}
        onClose={() => setMenuShown(false)}
        onNavigate={(route) => navigation.navigate(route, { businessId, userId })}
        isOwner={role === 'OWNER'}
        businessId={businessId}
        userId={userId}
      />
    </HeaderRow>
  );
}

import { screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { saveSession } from '@/api/sessionStorage';
import type { RootParams, RouteName } from '@/navigation/params';
import { ReseauTabs } from '@/screens/network/reseauTabs/ReseauTabs';
import { CommanderScreen } from '@/screens/shop/commander/CommanderScreen';
import { DemanderCheckoutScreen } from '@/screens/shop/demanderCheckout/DemanderCheckoutScreen';
import { setActiveReseauIdentity } from '@/services/accounts/users';
import { createShop, emptyDatabase, hire } from './support/database';
import { openScreen } from './support/screen';
import { withScriptedServer } from './support/scriptedServer';

withScriptedServer();

const seller = { businessId: 'seller', businessName: 'Grossiste', certificationStatus: null };

test.each<[RouteName, ComponentType, object]>([
  ['ReseauTabs', ReseauTabs, { screen: 'Rechercher' }],
  ['ReseauTabs', ReseauTabs, { screen: 'Decouverte' }],
  ['Commander', CommanderScreen, { ...seller, cartLines: [] }],
  ['DemanderCheckout', DemanderCheckoutScreen, { ...seller, serviceLines: [] }],
])('%s turns away who acts for a business without its right', async (name, Screen, params) => {
  await emptyDatabase();
  const shop = await createShop();
  const userId = await hire(shop, '+22890112244');
  await saveSession('token', '+22890112244');
  await setActiveReseauIdentity(userId, shop.businessId);
  openScreen(name, Screen, { session: { userId }, params: params as RootParams[RouteName] });
  expect(await screen.findAllByText('Accès non autorisé')).toBeTruthy();
});

import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { requestOtp, verifyOtp } from '@/api/auth';
import { clearStoredSession, loadSession, saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { insertRow } from '@/db/writeRow';
import { openLink } from '@/platform/links.node';
import { launchByNotification, receiveNotification, tapNotification } from '@/platform/notifications.node';
import { completeLocalLogin, type SignedIn } from '@/screens/accounts/signin/completeLogin';
import { followAccess, onAccessNews } from '@/services/accounts/access';
import { createBusiness, getUserRoleForBusiness } from '@/services/accounts/businesses';
import { handleBusinessAccessRevoked } from '@/services/accounts/permissions';
import { tellSessionEnd } from '@/sync/endedSession';
import { getLastPullTime, setLastPullTime } from '@/sync/lastPull';
import { findRecord } from '../../local-service/records';
import { findMainTabs, findSignUp, getStack, startApp } from '../../tests/support/app';
import { createShop, emptyDatabase, hire, type Shop } from '../../tests/support/database';
import { withService } from '../../tests/support/service';

const service = withService({ code: '123456' });

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  launchByNotification(null);
});

describe('a tapped notification', () => {
  const conversation = ['InteractionDetail', { interactionId: 'talk' }];

  test('opens its conversation, also when it has started the app', async () => {
    launchByNotification({ interactionId: 'talk' });
    startApp();
    await waitFor(() => expect(getStack()).toMatchObject([['MainTabs'], conversation]));
    expect(getStack()?.[1]?.[1]).toMatchObject(shop);
  });

  test('opens it once, as a link does its shop, when Android has opened the window anew meanwhile', async () => {
    launchByNotification({ interactionId: 'earlier' });
    startApp();
    await waitFor(() => expect(getStack()).toHaveLength(2));
    screen.unmount();
    startApp();
    await findMainTabs();
    tapNotification({ interactionId: 'talk' });
    await waitFor(() => expect(getStack()).toHaveLength(2));
    openLink('sorimo://boutique/au-port');
    await waitFor(() => expect(getStack()).toHaveLength(3));
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(getStack()).toMatchObject([['MainTabs'], conversation, ['Boutique', { slug: 'au-port' }]]);
  });

  test('is dropped when nobody is signed in', async () => {
    await clearStoredSession();
    launchByNotification({ interactionId: 'talk' });
    startApp();
    await findSignUp();
    act(() => tapNotification({ interactionId: 'talk' }));
    expect(getStack()).toEqual([['EntreeSorimo']]);
  });
});

describe('a removed employee', () => {
  let seller: string;
  beforeEach(async () => {
    seller = await hire(shop, '+22890112244');
    await saveSession('token', '+22890112244');
  });

  const hireElsewhere = async () => {
    const other = await createShop();
    await insertRow(await getDatabase(), 'business_users', {
      id: 'later',
      business_id: other.businessId,
      user_id: seller,
      role: 'SELLER',
      created_at: nowISO(),
      updated_at: nowISO(),
    });
    return other;
  };

  const remove = (data: object = {}) =>
    act(() => receiveNotification({ type: 'EMPLOYEE_REMOVED', businessId: shop.businessId, ...data }));
  const loseOpenShop = async () => {
    startApp();
    await findMainTabs();
    remove();
    await screen.findByText('Accès retiré');
  };
  const notices = () => screen.queryAllByText('Accès retiré').length;

  test('is told, and goes on in the next business', async () => {
    const { business: next } = await createBusiness({ ownerUserId: seller, businessName: 'Au port' });
    startApp();
    await findMainTabs();
    remove({ businessName: 'Chez Awa' });
    await screen.findByText(/^Vous n'avez plus accès à Chez Awa\..* reste sur ce téléphone\.$/);
    expect(await getUserRoleForBusiness(shop.businessId, seller)).toBeNull();
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await waitFor(async () => expect((await loadSession())?.businessId).toBe(next.id));
  });

  test('without another business is led to the phone screen, and told once by pull and notification', async () => {
    startApp();
    await findMainTabs();
    await followAccess(shop.businessId, seller, () => handleBusinessAccessRevoked(shop.businessId, seller));
    await screen.findByText(/accès à Chez Awa\./);
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await waitFor(() => expect(getStack()).toEqual([['Phone']]));
    await waitFor(() => expect(notices()).toBe(0));
    remove({ businessName: 5 });
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(notices()).toBe(0);
  });

  test('who closes the app before reading it is told at the next start, and only then', async () => {
    await loseOpenShop();
    screen.unmount();
    startApp();
    await findSignUp();
    await screen.findByText(/accès à Chez Awa\..* reste sur ce téléphone\.$/);
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await waitFor(() => expect(notices()).toBe(0));
    screen.unmount();
    startApp();
    await findSignUp();
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(notices()).toBe(0);
  });

  test('who hears of the end of another job before reading of the first is told of both', async () => {
    const next = await hireElsewhere();
    await (await getDatabase()).run(`UPDATE businesses SET business_name = 'Au port' WHERE id = ?`, [
      next.businessId,
    ]);
    await loseOpenShop();
    screen.unmount();
    startApp();
    await findMainTabs();
    await screen.findByText(/accès à Chez Awa\./);
    remove({ businessId: next.businessId, businessName: 'Au port' });
    await waitFor(async () => expect(await getUserRoleForBusiness(next.businessId, seller)).toBeNull());
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await screen.findByText(/accès à Au port\./);
    expect(getStack()).toEqual([['MainTabs']]);
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await waitFor(() => expect(getStack()).toEqual([['Phone']]));
  });

  test('whose session ends before the notice is read opens no other business', async () => {
    await createBusiness({ ownerUserId: seller, businessName: 'Au port' });
    await loseOpenShop();
    await tellSessionEnd('token');
    await waitFor(() => expect(getStack()).toEqual([['Phone']]));
    fireEvent.press(screen.getByRole('button', { name: 'OK' }));
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(getStack()).toEqual([['Phone']]);
  });

  test('hears nothing of a business that is not open', async () => {
    const other = await hireElsewhere();
    startApp();
    await findMainTabs();
    const news = jest.fn();
    const stop = onAccessNews(news);
    remove({ businessId: other.businessId });
    // Whatever shows that business hears it all the same.
    await waitFor(() => expect(news).toHaveBeenCalledTimes(1));
    stop();
    expect(await getUserRoleForBusiness(other.businessId, seller)).toBeNull();
    expect(notices()).toBe(0);
  });
});

test('the removal of someone who used this phone before leaves the signed-in person alone', async () => {
  const phoneNumber = '+22890112277';
  await requestOtp(phoneNumber);
  const { user, business } = await completeLocalLogin(
    phoneNumber,
    (await verifyOtp(phoneNumber, '123456')) as SignedIn,
  );
  await waitFor(() => expect(findRecord(service.db, 'BUSINESS', business.id)).not.toBeNull());
  startApp();
  await findMainTabs();
  act(() => receiveNotification({ type: 'EMPLOYEE_REMOVED', businessId: business.id }));
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(await getUserRoleForBusiness(business.id, user.id)).toBe('OWNER');
});

test('widened rights bring the older records', async () => {
  startApp();
  await findMainTabs();
  await setLastPullTime(shop.businessId, '2026-01-01T00:00:00.000Z');
  act(() => receiveNotification({ type: 'PERMISSIONS_UPDATED', businessId: shop.businessId }));
  await waitFor(async () => expect(await getLastPullTime(shop.businessId)).toBeNull());
});

import { fireEvent, screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import { insertRow } from '@/db/writeRow';
import { dayKey } from '@/services/dates';
import { addCalendarEvent, getCalendarEventsForDay } from '@/services/home/calendarEvents';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press, waitUntilGone } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { CalendarScreen } from './CalendarScreen';

withScriptedServer();
const today = dayKey(Date.now());
let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const open = () => openScreen('Calendar', CalendarScreen, { params: shop, session: shop });

test('each hour that is blocked can no longer be booked', async () => {
  open();
  for (const title of ['Marché', 'Repas']) {
    await press('Bloquer un créneau');
    fireEvent.changeText(screen.getByPlaceholderText('Nom ou motif'), title);
    await press('Enregistrer le créneau');
    await screen.findByText(title);
  }
  const slots = await getCalendarEventsForDay(shop.businessId, today);
  expect(slots).toMatchObject([{ isBlocking: true }, { isBlocking: true }]);
});

test('what the business has entered can be removed, a booking only with its customer', async () => {
  const { businessId, userId } = shop;
  await addCalendarEvent(businessId, userId, today, '08:00', '09:00', 'Marché', true);
  const now = new Date().toISOString();
  await insertRow(await getDatabase(), 'business_calendar_events', {
    id: 'booking',
    business_id: businessId,
    event_date: today,
    start_time: '10:00',
    end_time: '11:00',
    title: 'Kofi',
    source_type: 'ORDER',
    created_at: now,
    updated_at: now,
  });
  open();
  await screen.findByText('Kofi');
  expect(screen.queryByRole('button', { name: 'Supprimer Kofi' })).toBeNull();
  await press('Supprimer Marché');
  await waitUntilGone(() => screen.queryByText('Marché'));
  expect(screen.getByText('Kofi')).toBeTruthy();
});

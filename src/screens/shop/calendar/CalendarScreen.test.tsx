/*
 * Drives the calendar screen through its buttons and fields, against a database that is emptied
 * and given a new shop before each test. The first tests block hours and remove a slot. The last
 * group moves the clock past midnight to see which day the screen shows when the app is opened
 * again.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import { insertRow } from '@/db/writeRow';
import { comeBack } from '@/platform/front.node';
import { dayKey } from '@/services/dates';
import { addCalendarEvent, getCalendarEventsForDay } from '@/services/home/calendarEvents';
import { atTime } from '../../../../local-service/demo/otherTime';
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
  // The second round also shows that the form opens again after a save and takes a new title.
  for (const title of ['Marché', 'Repas']) {
    await press('Bloquer un créneau');
    fireEvent.changeText(screen.getByPlaceholderText('Nom ou motif'), title);
    await press('Enregistrer le créneau');
    await screen.findByText(title);
  }
  // Read from the database rather than the screen, because the blocking flag is what has to be
  // stored.
  const slots = await getCalendarEventsForDay(shop.businessId, today);
  expect(slots).toMatchObject([{ isBlocking: true }, { isBlocking: true }]);
});

test('what the business has entered can be removed, a booking only with its customer', async () => {
  const { businessId, userId } = shop;
  await addCalendarEvent(businessId, userId, today, '08:00', '09:00', 'Marché', true);
  const now = new Date().toISOString();
  // Written as a row of its own so that `source_type` can be 'ORDER'; the screen offers removal
  // only for 'MANUAL' slots.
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
  // Looked for only after the booking has appeared, as a missing button would prove nothing while
  // the list is loading.
  expect(screen.queryByRole('button', { name: 'Supprimer Kofi' })).toBeNull();
  await press('Supprimer Marché');
  await waitUntilGone(() => screen.queryByText('Marché'));
  expect(screen.getByText('Kofi')).toBeTruthy();
});

describe('left open over night', () => {
  // Opens the screen at 22:00, does `doFirst`, then returns to the app at 07:00 the next day and
  // waits for the `shown` date. Months count from 0, so 5 is June.
  const openOver = async (doFirst: () => Promise<void>, shown: string) => {
    // A Sunday: the new day is in another week.
    await atTime(new Date(2026, 5, 14, 22), async () => {
      open();
      await screen.findByRole('header', { name: 'Dimanche 14 juin 2026' });
      await doFirst();
    });
    await atTime(new Date(2026, 5, 15, 7), async () => {
      await act(async () => comeBack());
      await screen.findByText(shown);
    });
  };

  test('it shows the new day', async () => {
    await openOver(async () => {}, 'Lundi 15 juin 2026');
    expect(screen.getByRole('button', { name: 'Lundi 15 juin 2026' })).toBeSelected();
  });

  test('it stays on another day that was chosen', async () => {
    // Choosing Saturday means the day on show is no longer today's, so the return must not move
    // it.
    await openOver(() => press('Samedi 13 juin 2026'), 'Samedi 13 juin 2026');
  });

  test('a slot that is being typed keeps its day', async () => {
    // The title alone marks the slot as being typed; nothing is saved before the night passes.
    await openOver(async () => {
      await press('Bloquer un créneau');
      fireEvent.changeText(screen.getByPlaceholderText('Nom ou motif'), 'Marché');
    }, 'Dimanche 14 juin 2026');
  });
});

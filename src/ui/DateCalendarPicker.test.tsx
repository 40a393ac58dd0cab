import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { I18nProvider } from '@/i18n/I18nProvider';
import { DateCalendarPicker } from './DateCalendarPicker';

const onSelectDate = jest.fn();
const onMonthChange = jest.fn();

const renderCalendar = (props: Partial<ComponentProps<typeof DateCalendarPicker>> = {}) =>
  render(
    <I18nProvider>
      <DateCalendarPicker onSelectDate={onSelectDate} onMonthChange={onMonthChange} {...props} />
    </I18nProvider>,
  );

const day = (name: string) => screen.getByRole('button', { name });

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers({ now: new Date(2026, 2, 12, 10, 30) });
});
afterEach(() => jest.useRealTimers());

test('opens on the current month, whatever is selected, with the past closed', () => {
  renderCalendar({ selectedDate: new Date(2026, 4, 3) });
  expect(screen.getByText('Mars 2026')).toBeTruthy();
  fireEvent.press(day('11 mars'));
  expect(onSelectDate).not.toHaveBeenCalled();
  fireEvent.press(day('12 mars'));
  expect(onSelectDate).toHaveBeenCalledWith(new Date(2026, 2, 12));

  fireEvent.press(day('Mois suivant'));
  fireEvent.press(day('Mois suivant'));
  expect(onMonthChange).toHaveBeenLastCalledWith(2026, 4);
  expect(day('3 mai')).toBeSelected();
  expect(day('4 mai')).not.toBeSelected();
});

test('the first day that can be chosen may lie ahead, and the past may be opened', () => {
  const { rerender } = renderCalendar({ minDate: new Date(2026, 2, 15, 18) });
  expect(day('14 mars')).toBeDisabled();
  expect(day('15 mars')).toBeEnabled();
  rerender(
    <I18nProvider>
      <DateCalendarPicker onSelectDate={onSelectDate} allowPastDates />
    </I18nProvider>,
  );
  expect(day('1 mars')).toBeEnabled();
});

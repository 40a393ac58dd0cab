/*
 * Drives a row of two chips the way a user would, finding everything by its accessible label, and
 * checks which callbacks are reached. Before each test the row is rendered anew with shared mocks;
 * a test first sets what `onAdd` returns, then types and confirms. The French labels are those the
 * i18n provider gives here.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { I18nProvider } from '@/i18n/I18nProvider';
import { RenamableChipRow } from './RenamableChipRow';

const actions = { onToggle: jest.fn(), onRename: jest.fn(), onAdd: jest.fn(), onAdded: jest.fn() };
/**
 * The async `act` lets promises started by the press settle before the next line looks at the
 * screen.
 */
const press = (name: string) => act(async () => void fireEvent.press(screen.getByRole('button', { name })));

/**
 * With metrics given up front, the provider renders its children without waiting for a native
 * measurement.
 */
const phone = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 24, left: 0, right: 0, bottom: 0 },
};

beforeEach(() => {
  // Resets return values as well as calls, so a promise or rejection set up in one test does not
  // reach the next.
  jest.resetAllMocks();
  render(
    <SafeAreaProvider initialMetrics={phone}>
      <I18nProvider>
        <RenamableChipRow
          items={['Sac', 'Carton']}
          selectedItems={['Sac']}
          addPlaceholder="Unité"
          {...actions}
        />
      </I18nProvider>
    </SafeAreaProvider>,
  );
});

async function add(text: string) {
  await press('+ Ajouter');
  fireEvent.changeText(screen.getByLabelText('Unité'), text);
  await press('Confirmer');
}

test('adds the trimmed word once, however often it is confirmed', async () => {
  // Holds the save open until the test calls `added`.
  let added = () => {};
  actions.onAdd.mockReturnValue(
    new Promise<void>((resolve) => {
      added = resolve;
    }),
  );
  await add('  Palette ');
  // The first save is still pending, so this press must not reach `onAdd` a second time.
  await press('Confirmer');
  expect(actions.onAdded).not.toHaveBeenCalled();
  await act(async () => added());
  expect(actions.onAdd.mock.calls).toEqual([['Palette']]);
  expect(actions.onAdded).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('button', { name: '+ Ajouter' })).toBeTruthy();
});

test('blanks add nothing', async () => {
  await add('   ');
  expect(actions.onAdd).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: '+ Ajouter' })).toBeTruthy();
});

test('a word that could not be added stays typed, with the reason', async () => {
  actions.onAdd.mockRejectedValue(new Error('Cette unité existe déjà.'));
  await add('Sac');
  // A failed save leaves the input mounted with its text, ready to be corrected.
  expect(screen.getByLabelText('Unité').props.value).toBe('Sac');
  expect(screen.getByText('Cette unité existe déjà.')).toBeTruthy();
  expect(actions.onAdded).not.toHaveBeenCalled();
});

test('a long press renames', async () => {
  fireEvent(screen.getByRole('button', { name: 'Carton' }), 'longPress');
  expect(screen.getByLabelText('Modifier').props.value).toBe('Carton');
  fireEvent.changeText(screen.getByLabelText('Modifier'), 'Boîte');
  await press('Confirmer');
  expect(actions.onRename).toHaveBeenCalledWith('Carton', 'Boîte');
  expect(screen.queryByLabelText('Modifier')).toBeNull();
});

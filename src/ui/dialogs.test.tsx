import { fireEvent, render, screen } from '@testing-library/react-native';
import { Modal } from 'react-native';
import { DuplicatePhoneDialog, IdentifiantCreeDialog } from './dialogs';

const pressBackKey = () => fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose');

test('the back key leaves a double number as its cancel button does', () => {
  const onCancel = jest.fn();
  render(
    <DuplicatePhoneDialog
      visible
      title="Ce numéro existe déjà"
      message="Il appartient à Kossi."
      useLabel="Utiliser"
      cancelLabel="Annuler"
      onUseExisting={jest.fn()}
      onCancel={onCancel}
    />,
  );
  fireEvent.press(screen.getByRole('button', { name: 'Annuler' }));
  pressBackKey();
  expect(onCancel).toHaveBeenCalledTimes(2);
});

test('a new identifier stays on screen until the person goes on', () => {
  const onContinue = jest.fn();
  render(<IdentifiantCreeDialog visible pseudo="awa.mensah" onContinue={onContinue} />);
  pressBackKey();
  expect(onContinue).not.toHaveBeenCalled();
  expect(screen.getByText('awa.mensah')).toBeVisible();
  fireEvent.press(screen.getByRole('button', { name: 'Continuer' }));
  expect(onContinue).toHaveBeenCalled();
});

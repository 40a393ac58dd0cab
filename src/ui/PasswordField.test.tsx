import { fireEvent, render, screen } from '@testing-library/react-native';
import { I18nProvider } from '@/i18n/I18nProvider';
import { PasswordField, usePasswordMask } from './PasswordField';

function NewPassword() {
  const mask = usePasswordMask();
  return (
    <>
      <PasswordField mask={mask} placeholder="Nouveau" />
      <PasswordField mask={mask} placeholder="Encore" />
      <PasswordField label="Actuel" />
    </>
  );
}

test('an eye shows the fields that belong together, and no other', () => {
  render(<NewPassword />, { wrapper: I18nProvider });
  const masked = () =>
    ['Nouveau', 'Encore', 'Actuel'].map((name) => screen.getByLabelText(name).props.secureTextEntry);
  expect(masked()).toEqual([true, true, true]);
  fireEvent.press(screen.getAllByRole('button', { name: 'Afficher le mot de passe' })[1]!);
  expect(masked()).toEqual([false, false, true]);
  fireEvent.press(screen.getAllByRole('button', { name: 'Masquer le mot de passe' })[0]!);
  expect(masked()).toEqual([true, true, true]);
});

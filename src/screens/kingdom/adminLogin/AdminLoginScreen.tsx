/*
 * Signs an administrator in, in one or two steps on the same screen. `signIn` sends the name and
 * password; the reply either carries a token or asks for a code, and then `verify` trades that
 * code for the token. Both ways end in `enter`, which stores the token and moves on to
 * SimulatorPin. The two steps share one `useSubmission`, and so one busy state and one error line.
 */
import { useState } from 'react';
import { adminLogin, adminResend2FA, adminVerify2FA, setAdminToken } from '@/api/admin';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { LinkText } from '@/ui/buttons';
import { PasswordField } from '@/ui/PasswordField';
import { AText } from '@/ui/text';
import { useSubmission } from '@/ui/useSubmission';
import { AdminButton, AdminError, AdminField, AdminPage, answerOf } from '../AdminPage';

/** An administrator signs in: with a name and a password, and a code where the service sends one. */
export function AdminLoginScreen() {
  // Not part of the sign-in: it is only handed on to SimulatorPin.
  const { userId } = useParams<'AdminLogin'>();
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  // Doubles as the switch between the two forms: while it is undefined the name and password show,
  // and once it is set the code field does.
  const [sentCode, setSentCode] = useState<{ pendingToken: string; phone: string }>();
  const [code, setCode] = useState('');

  // The token is stored before the navigation, so it is in place when the next screen opens. It is
  // stored even if this screen has lost the focus; only the navigation is skipped then.
  const enter = (token: string) => {
    setAdminToken(token);
    // Whoever has gone back meanwhile stays there.
    if (navigation.isFocused()) navigation.navigate('SimulatorPin', { userId });
  };

  const signIn = () =>
    submit(async () => {
      // The name is trimmed, but the password goes as typed, since a space may belong to it.
      const reply = answerOf(await adminLogin(username.trim(), password), 'Erreur.');
      const { needs2FA, pendingToken = '', maskedPhone: phone = '', token } = reply;
      // The demand for a code comes first: a reply that holds both it and a token still leads to
      // the code form.
      if (needs2FA) setSentCode({ pendingToken, phone });
      else if (token) enter(token);
    });

  // Takes the sent code as a parameter, so it can only be called where the form has already
  // checked that there is one.
  const verify = ({ pendingToken }: { pendingToken: string }) =>
    submit(async () => {
      // A refused code throws here, so `enter` is not reached. The French words serve only when
      // the service gives none.
      const { token } = answerOf(await adminVerify2FA(pendingToken, code.trim()), 'Code incorrect.');
      enter(token);
    });

  return (
    <AdminPage title="Super Admin" isShort>
      {sentCode ? (
        <>
          <AText style={{ textAlign: 'center' }}>{`Code envoyé au ${sentCode.phone}`}</AText>
          <AdminField
            placeholder="Code reçu par SMS"
            keyboardType="number-pad"
            value={code}
            onChangeText={setCode}
          />
          <AdminError>{error}</AdminError>
          <AdminButton label="Vérifier" busy={busy} onPress={() => verify(sentCode)} />
          <LinkText label="Renvoyer le code" onPress={() => adminResend2FA(sentCode.pendingToken)} />
        </>
      ) : (
        <>
          <AdminField
            placeholder="Identifiant"
            autoCapitalize="none"
            autoCorrect={false}
            value={username}
            onChangeText={setUsername}
          />
          <PasswordField
            placeholder="Mot de passe"
            autoComplete="off"
            value={password}
            onChangeText={setPassword}
          />
          <AdminError>{error}</AdminError>
          <AdminButton label="Se connecter" busy={busy} onPress={signIn} />
        </>
      )}
    </AdminPage>
  );
}

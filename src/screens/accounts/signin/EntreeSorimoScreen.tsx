import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { signupPseudo, splitFullName } from '@/api/auth';
import { loadNewAccount, type NewAccount, saveNewAccount } from '@/api/sessionStorage';
import { useNavigation } from '@/navigation/useNavigation';
import { isPasswordStrongEnough, missingRules, type PasswordRule } from '@/services/accounts/password';
import { SorimoWord } from '@/ui/brand';
import { IdentifiantCreeDialog } from '@/ui/dialogs';
import { Field } from '@/ui/fields';
import { PasswordField, usePasswordMask } from '@/ui/PasswordField';
import { GlassCard } from '@/ui/screen';
import { useNextKey } from '@/ui/useNextKey';
import { completeLoginPseudo } from './completeLogin';
import { Hint, QuestionLink } from './pieces';
import { SignInFrame } from './SignInFrame';
import { useSignIn } from './useSignIn';

const PASSWORD_RULE = 'caracteres, une majuscule, un chiffre et un caractere special.';

const MISSING: Record<PasswordRule, string> = {
  length: '6 lettres ou plus',
  capital: 'une majuscule',
  digit: 'un chiffre',
  sign: 'un signe comme ! ? @ #',
};

/** The rule, and from the first letter on what is still missing of it. */
function helpWith(password: string): string {
  if (!password) return `Au moins 6 ${PASSWORD_RULE}`;
  const missing = missingRules(password).map((rule) => MISSING[rule]);
  return missing.length > 0 ? `Il faut encore : ${missing.join(', ')}` : "C'est bon.";
}

/** Makes an account from a name and a password. Nothing reaches the phone before the identifier has been read. */
export function EntreeSorimoScreen() {
  const navigation = useNavigation();
  const { busy, error, showError, submit, askServer, enter } = useSignIn();
  const [fullName, setFullName] = useState('');
  const [password, setPassword] = useState('');
  const [repeated, setRepeated] = useState('');
  const identifier = useIdentifierDialog();
  const name = fullName.trim();

  const [waiting, setWaiting] = useState<NewAccount | null>(null);

  const open = async (account: NewAccount) => {
    await identifier.show(account.pseudo);
    await enter(await completeLoginPseudo(account.pseudo, { success: true, ...account }, account));
  };

  // The app was closed before the identifier of a new account had been read.
  useEffect(() => {
    void loadNewAccount().then((account) => {
      if (!account) return;
      setWaiting(account);
      submit(() => open(account));
    });
  }, []);

  const create = () =>
    submit(async () => {
      if (waiting && !name) return open(waiting);
      if (password !== repeated) throw new Error('Les deux mots de passe ne correspondent pas.');
      if (!isPasswordStrongEnough(password)) {
        throw new Error(`Le mot de passe doit contenir au moins 6 ${PASSWORD_RULE}`);
      }
      const account = await askServer({
        inputs: [name, password],
        ask: (key) => signupPseudo(name, password, key),
        needs: ['token', 'userId', 'pseudo'],
        refusal: 'Creation du compte impossible. Reessayez.',
      });
      const { pseudo, token, userId, deviceId } = account;
      const created = { pseudo, token, userId, deviceId, ...splitFullName(name) };
      await saveNewAccount(created);
      await open(created);
    });

  const canCreate = name ? name.length >= 2 && password !== '' && repeated !== '' : waiting !== null;
  const next = useNextKey(['name', 'password', 'repeated'], canCreate && create);
  const correct = useEffectEvent(() => next.focus('password'));
  useEffect(() => {
    if (error) correct();
  }, [error]);

  const mask = usePasswordMask();
  // Not over when the field is left: the button would move away from under the finger that leaves it.
  const [isChoosing, setChoosing] = useState(false);
  const newPassword = (set: (text: string) => void) => ({
    mask,
    onChangeText: (text: string) => {
      set(text);
      showError(null);
    },
    onFocus: () => setChoosing(true),
    autoComplete: 'new-password' as const,
  });
  const rule = helpWith(password);
  return (
    <SignInFrame
      head={<SorimoWord size={34} spacing={6} />}
      line="Creez votre compte"
      error={error}
      rule={isChoosing && rule}
      button={{
        label: 'Creer mon compte',
        onPress: create,
        disabled: !canCreate,
        busy: busy && !identifier.dialog.visible,
      }}
      others={
        <QuestionLink
          question="Deja un compte ?"
          answer="Se connecter"
          onPress={() => navigation.navigate('LoginPseudo', undefined, { pop: true })}
        />
      }
    >
      <GlassCard pad={[6, 16, 18, 16]}>
        <Field
          {...next('name')}
          label="Nom complet"
          placeholder="Ex. Awa Mensah"
          value={fullName}
          onChangeText={setFullName}
          onFocus={() => setChoosing(false)}
          autoFocus
          autoCapitalize="words"
          autoComplete="name"
        />
        <PasswordField
          {...next('password')}
          {...newPassword(setPassword)}
          label="Mot de passe"
          placeholder="Mot de passe"
          value={password}
        />
        <PasswordField
          {...next('repeated')}
          {...newPassword(setRepeated)}
          label="Confirmez le mot de passe"
          placeholder="Confirmez le mot de passe"
          value={repeated}
        />
        {!isChoosing && <Hint text={rule} />}
      </GlassCard>
      <Hint
        outside
        text="Aucun numero de telephone n'est demande ici. Votre identifiant est cree a partir de votre nom."
      />
      <IdentifiantCreeDialog {...identifier.dialog} />
    </SignInFrame>
  );
}

/** Shows each new identifier once, and waits until the person goes on. */
function useIdentifierDialog() {
  const [pseudo, setPseudo] = useState('');
  const [visible, setVisible] = useState(false);
  const goOn = useRef<() => void>(null);
  return {
    dialog: {
      visible,
      pseudo,
      onContinue: () => {
        setVisible(false);
        goOn.current?.();
      },
    },
    show: (created: string) => {
      if (created === pseudo) return;
      setPseudo(created);
      setVisible(true);
      return new Promise<void>((resolve) => {
        goOn.current = resolve;
      });
    },
  };
}

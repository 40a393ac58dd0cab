import { useState } from 'react';
import { loginPseudo } from '@/api/auth';
import { useNavigation } from '@/navigation/useNavigation';
import { SorimoWord } from '@/ui/brand';
import { LinkText } from '@/ui/buttons';
import { Field } from '@/ui/fields';
import { GlassCard } from '@/ui/screen';
import { useNextKey } from '@/ui/useNextKey';
import { completeLoginPseudo } from './completeLogin';
import { QuestionLink } from './pieces';
import { SignInFrame } from './SignInFrame';
import { useSignIn } from './useSignIn';

/** Signs in with the identifier that the server made of the person's name. */
export function LoginPseudoScreen() {
  const navigation = useNavigation();
  const { busy, error, submit, askServer, enter } = useSignIn();
  const [typed, setTyped] = useState('');
  const [password, setPassword] = useState('');
  const pseudo = typed.trim().toLowerCase();

  const signIn = () =>
    submit(async () => {
      const account = await askServer({
        inputs: [pseudo, password],
        ask: () => loginPseudo(pseudo, password),
        needs: ['token', 'userId', 'pseudo'],
        refusal: 'Identifiant ou mot de passe incorrect.',
      });
      await enter(await completeLoginPseudo(account.pseudo, account));
    });
  const openPhone = () => navigation.navigate('Phone', undefined, { pop: true });

  const canSignIn = pseudo !== '' && password !== '';
  const next = useNextKey(['pseudo', 'password'], canSignIn && signIn);
  return (
    <SignInFrame
      head={<SorimoWord size={34} spacing={6} />}
      line="Connectez-vous avec votre identifiant"
      error={error}
      links={
        <>
          <LinkText label="Identifiant ou mot de passe oublie ?" onPress={openPhone} />
          <LinkText label="Se connecter avec un numero de telephone" onPress={openPhone} />
        </>
      }
      button={{ label: 'Se connecter', onPress: signIn, disabled: !canSignIn, busy }}
      others={
        <QuestionLink
          question="Pas encore de compte ?"
          answer="Creer un compte"
          onPress={() => navigation.navigate('EntreeSorimo', undefined, { pop: true })}
        />
      }
    >
      <GlassCard pad={[6, 16, 18, 16]}>
        <Field
          {...next('pseudo')}
          label="Identifiant de connexion"
          placeholder="awa.mensah"
          value={typed}
          onChangeText={setTyped}
          autoFocus
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="username"
        />
        <Field
          {...next('password')}
          label="Mot de passe"
          placeholder="Mot de passe"
          value={password}
          onChangeText={setPassword}
          secureTextEntry
          autoComplete="current-password"
        />
      </GlassCard>
    </SignInFrame>
  );
}

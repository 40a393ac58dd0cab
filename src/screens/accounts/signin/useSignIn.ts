import { useRef } from 'react';
import type { AuthResult } from '@/api/auth';
import { useTranslation } from '@/i18n/I18nProvider';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { useSubmission } from '@/ui/useSubmission';
import type { CompletedLogin } from './completeLogin';

type Reply<Needed extends keyof AuthResult> = AuthResult & Required<Pick<AuthResult, Needed>>;

interface SignInRequest<Needed extends keyof AuthResult> {
  /** What was typed. */
  inputs: string[];
  ask: () => Promise<AuthResult>;
  /** A reply that lacks one of these counts as refused. */
  needs: Needed[];
  /** Said when the server gives no reason of its own. */
  refusal: string;
}

/** The main button of a sign-in screen: busy until another screen has opened or the notice says what went wrong. */
export function useSignIn() {
  const submission = useSubmission();
  const accepted = useRef<{ inputs: string; reply: AuthResult }>(null);
  const { setLanguage } = useTranslation();
  const openBusiness = useOpenBusiness();

  /**
   * The server's reply to what was typed. An accepted one is kept while the inputs stay the same: pressing again
   * after a failed completion must not make a second account or send a spent code.
   */
  const askServer = async <Needed extends keyof AuthResult>(request: SignInRequest<Needed>) => {
    const inputs = JSON.stringify(request.inputs);
    if (accepted.current?.inputs !== inputs) {
      const reply = await request.ask();
      if (!reply.success || request.needs.some((field) => !reply[field])) {
        throw new Error(reply.errorMessage ?? request.refusal);
      }
      accepted.current = { inputs, reply };
    }
    return accepted.current.reply as Reply<Needed>;
  };

  const enter = async ({ user, business }: CompletedLogin) => {
    setLanguage(user.preferred_language === 'en' ? 'en' : 'fr');
    await openBusiness(user.id, business);
  };

  return { ...submission, askServer, enter };
}

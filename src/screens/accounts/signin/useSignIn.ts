import { useRef } from 'react';
import type { AuthResult } from '@/api/auth';
import { newIdempotencyKey } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import type { PageWithoutShop } from '@/navigation/params/accounts';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { useSubmission } from '@/ui/useSubmission';
import { useCatchUp } from '../useCatchUp';
import type { CompletedLogin } from './completeLogin';

type Reply<Needed extends keyof AuthResult> = AuthResult & Required<Pick<AuthResult, Needed>>;

interface SignInRequest<Needed extends keyof AuthResult> {
  /** What was typed. */
  inputs: string[];
  ask: (key: string) => Promise<AuthResult>;
  /** A reply that lacks one of these counts as refused. */
  needs: Needed[];
  /** Said when the server gives no reason of its own. */
  refusal: string;
}

/** The main button of a sign-in screen: busy until another screen has opened or the notice says what went wrong. */
export function useSignIn() {
  const submission = useSubmission();
  const attempt = useRef<{ inputs: string; key: string; accepted?: AuthResult }>(null);
  const { setLanguage } = useTranslation();
  const openBusiness = useOpenBusiness();
  const catchUp = useCatchUp();

  /**
   * The server's reply to what was typed. An accepted one is kept while the inputs stay the same, and the key until there
   * is an answer: pressing again after a lost reply or a failed completion must not make a second account, nor call a
   * spent code wrong.
   */
  const askServer = async <Needed extends keyof AuthResult>(request: SignInRequest<Needed>) => {
    const inputs = JSON.stringify(request.inputs);
    if (attempt.current?.inputs !== inputs) attempt.current = { inputs, key: newIdempotencyKey() };
    const { key, accepted } = attempt.current;
    if (accepted) return accepted as Reply<Needed>;
    const reply = await request.ask(key);
    if (!reply.success || request.needs.some((field) => !reply[field])) {
      if (reply.errorCode) attempt.current = null;
      throw new Error(reply.errorMessage ?? request.refusal);
    }
    attempt.current = { inputs, key, accepted: reply };
    return reply as Reply<Needed>;
  };

  const enter = async ({ user, business }: CompletedLogin, wanted?: PageWithoutShop) => {
    setLanguage(user.preferred_language === 'en' ? 'en' : 'fr');
    await openBusiness(user.id, business, wanted);
    if (!business.business_name.trim()) catchUp(user.id, business.id).catch(() => {});
  };

  return { ...submission, askServer, enter };
}

import { useState } from 'react';
import { checkReferralCodeAvailable, createReferralCode, getReferralCode } from '@/api/kingdom';
import { CONNECTION_FAILED } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSubmission } from '@/ui/useSubmission';

type Step = 'sponsor-question' | 'sponsor-input' | 'choose-code';

const LONGEST_CODE = 12;

const readCode = (typed: string): string => typed.trim().toUpperCase();

export function useCodeCreation(onCreated: (code: string) => void) {
  const { t } = useTranslation();
  const { busy, submit } = useSubmission();
  const [step, setStep] = useState<Step>('sponsor-question');
  const [sponsorInput, setSponsorInput] = useState('');
  /** The code that the service knows. */
  const [sponsor, setSponsor] = useState<string | null>(null);
  const [codeInput, setCodeInput] = useState('');
  const [suggestions, setSuggestions] = useState<string[]>([]);
  const [error, setError] = useState<string | null>(null);

  const validateSponsor = async () => {
    setError(null);
    const code = readCode(sponsorInput);
    if (!code) return;
    const { data, offline, errorMessage } = await checkReferralCodeAvailable(code);
    if (data?.available === false) {
      setSponsor(code);
      setStep('choose-code');
    } else if (data?.available && !offline) {
      setError(t('monPedigree.referrerCodeNotFound'));
    } else {
      // Nobody knows yet whether the code exists: without its sponsor the person would never get one.
      setError(errorMessage ?? CONNECTION_FAILED);
    }
  };

  const createCode = async () => {
    setError(null);
    setSuggestions([]);
    const code = readCode(codeInput);
    if (!code) return;
    const { success, errorMessage } = await createReferralCode(code, sponsor ?? undefined);
    // After a failure too the code may be there: only the reply was lost.
    const created = success ? code : (await getReferralCode()).data?.code;
    if (created) return onCreated(created);
    if (!errorMessage?.includes('deja utilise')) {
      setError(errorMessage ?? 'Erreur.');
      return;
    }
    setError(t('monPedigree.codeAlreadyTaken'));
    setSuggestions(await findFreeCodes(code));
  };

  return {
    step,
    sponsor,
    sponsorInput,
    setSponsorInput,
    codeInput,
    setCodeInput,
    suggestions,
    error,
    busy,
    nameSponsor: () => setStep('sponsor-input'),
    goWithoutSponsor: () => {
      setSponsor(null);
      setError(null);
      setStep('choose-code');
    },
    validateSponsor: () => submit(validateSponsor),
    createCode: () => submit(createCode),
    takeSuggestion: (code: string) => {
      setCodeInput(code);
      setSuggestions([]);
      setError(null);
    },
  };
}

/** Variants of a taken code that nobody has. */
async function findFreeCodes(code: string): Promise<string[]> {
  const free: string[] = [];
  for (const variant of ['2', '5', 'X'].map((end) => code + end)) {
    if (variant.length > LONGEST_CODE) continue;
    const { data } = await checkReferralCodeAvailable(variant);
    if (data?.available) free.push(variant);
  }
  return free;
}

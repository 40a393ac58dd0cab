import type { ApiResult } from '@/api/client';
import type { Wish } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime } from '@/services/dates';
import { useAskOnce } from '@/ui/useAskOnce';
import { readReply } from './moneyReply';

export interface MoneyMoved<Data> {
  result: Data;
  /**
   * What to say when this was asked for on an earlier visit, whose reply was lost: only this one has moved, and whoever
   * meant a second one must not take it for done.
   */
  earlier: string | null;
}

/** Moves money once, however often a reply is lost. Throws why there is no answer. */
export function useMoneyMove() {
  const { t, language } = useTranslation();
  const askOnce = useAskOnce();
  return async <Data>(
    wish: Wish,
    send: (key: string) => Promise<ApiResult<Data>>,
    otherwise: string,
  ): Promise<MoneyMoved<Data>> => {
    const reply = await askOnce({ ...wish, needsReply: true }, send);
    const result = readReply(reply, otherwise);
    const date = reply.earlier && formatDateTime(reply.earlier, language);
    return { result, earlier: date ? t('wallet.askedEarlier', { date }) : null };
  };
}

import type { ApiResult } from '@/api/client';
import type { Wish } from '@/api/once';
import { CONNECTION_FAILED } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDateTime } from '@/services/dates';
import { useAskOnce } from '@/ui/useAskOnce';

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

/**
 * What the service has answered to a request that moves money, or throws why there is no answer. Half a reply is none:
 * the money may have moved, and the next attempt brings the whole one.
 */
function readReply<Data>({ success, data, errorMessage }: ApiResult<Data>, otherwise: string): Data {
  if (success && data) return data;
  throw new Error(success ? CONNECTION_FAILED : (errorMessage ?? otherwise));
}

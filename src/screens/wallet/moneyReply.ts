import type { ApiResult } from '@/api/client';
import { CONNECTION_FAILED } from '@/api/replies';

/**
 * What the service has answered to a request that moves money, or throws why there is no answer. Half a reply is none:
 * the money may have moved, and the next attempt brings the whole one.
 */
export function readReply<Data>({ success, data, errorMessage }: ApiResult<Data>, otherwise: string): Data {
  if (success && data) return data;
  throw new Error(success ? CONNECTION_FAILED : (errorMessage ?? otherwise));
}

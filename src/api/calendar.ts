import { type ApiResult, read } from './client';

/** A slot as the service has it: also of phones that this one hasn't heard of yet. */
export interface LiveCalendarEvent {
  id: string;
  eventDate: string;
  startTime: string;
  endTime: string;
  title: string;
  isBlocking: boolean;
  /** `MANUAL` for what somebody has entered on a phone. */
  sourceType?: string;
}

/** `month`: "2026-03". */
export const getBusinessCalendarEventsLive = (
  businessId: string,
  month: string,
): Promise<ApiResult<{ events: LiveCalendarEvent[] }>> =>
  read(`/businesses/${encodeURIComponent(businessId)}/calendar-events?month=${encodeURIComponent(month)}`, [
    'events',
  ]);

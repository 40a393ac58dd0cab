import { fmtF } from '@/ui/format';

/** A figure of a reply. What the reply leaves out is 0; what can't be read at all is no zero. */
export const figureOf = <Reply>(
  reply: Reply | undefined,
  read: (reply: Reply) => number | null | undefined,
  write: (figure: number) => string = fmtF,
): string => (reply ? write(read(reply) ?? 0) : '–');

import type { RoyaumeMember } from '@/api/kingdom';
import type { MemberFilter } from '@/navigation/params/kingdom';

/** Which members a filter keeps: who is new or slows down counts as active too. */
const KEEPS: Record<MemberFilter, (member: RoyaumeMember) => boolean> = {
  ALL: () => true,
  ACTIVE: ({ state }) => state !== 'INACTIVE',
  FOLLOW: ({ state }) => state === 'SLOWING' || state === 'INACTIVE',
  NEW: ({ state }) => state === 'NEW',
};

export const FILTERS = Object.keys(KEEPS) as MemberFilter[];

export const filterMembers = (members: readonly RoyaumeMember[], filter: MemberFilter): RoyaumeMember[] =>
  members.filter(KEEPS[filter]);

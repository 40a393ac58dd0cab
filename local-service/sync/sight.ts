import type { EntityType } from '@/db/syncQueue';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { couldDo } from '../access';
import { listPeopleOn, type SignedInPerson } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';

const BY_OTHERS = `r.body ->> 'created_by_user_id' <> @userId`;

/** Whether the record that a column names is the person's own. */
const isOwn = (type: EntityType, id: string): string =>
  `EXISTS (SELECT 1 FROM records own WHERE own.type = '${type}' AND own.id = ${id}
     AND own.body ->> 'created_by_user_id' = @userId)`;

const OF_OWN_SALE = isOwn('SALE', `r.body ->> 'sale_id'`);

/**
 * What of a shop a person doesn't see for want of each right. It is what a phone removes for want of it, and no more:
 * what others have noted on somebody's own sale is that person's too.
 */
const HIDDEN = {
  CLIENTS_VOIR_TOUS: {
    CUSTOMER: BY_OTHERS,
    CUSTOMER_NOTE: BY_OTHERS,
    CUSTOMER_DEBT: BY_OTHERS,
    ECONOMIC_OBSERVATION: `r.body ->> 'rule_id' = 'RULE_DEBT_DUE'
      AND NOT ${isOwn('CUSTOMER_DEBT', `substr(r.id, length('obs-debtdue-') + 1)`)}`,
    CHANGE_DUE: `${BY_OTHERS} AND NOT ${OF_OWN_SALE}`,
  },
  TRANSACTIONS_VOIR_TOUTES: {
    SALE: BY_OTHERS,
    SALE_ITEM: `NOT ${OF_OWN_SALE}`,
    SALE_PAYMENT: `${BY_OTHERS} AND NOT ${OF_OWN_SALE}`,
    CHANGE_RETURN: `${BY_OTHERS} AND NOT EXISTS (
      SELECT 1 FROM records due WHERE due.type = 'CHANGE_DUE' AND due.id = r.body ->> 'change_due_id'
        AND ${isOwn('SALE', `due.body ->> 'sale_id'`)})`,
    QUOTE: BY_OTHERS,
    QUOTE_ITEM: `NOT ${isOwn('QUOTE', `r.body ->> 'quote_id'`)}`,
    EXPENSE: BY_OTHERS,
    FINANCIAL_MOVEMENT: BY_OTHERS,
    RECEIPT: BY_OTHERS,
  },
} satisfies Partial<Record<PermissionCode, Partial<Record<EntityType, string>>>>;

/** What names a record that a phone still holds goes there with it. */
const IS_HELD = `EXISTS (SELECT 1 FROM json_each(@held)
  WHERE value IN (r.id, r.body ->> 'sale_id', r.body ->> 'quote_id', r.body ->> 'change_due_id'))`;

/**
 * Which records `r` of a business go to a person's phone, as a condition with `@userId` and `@held`: the ids of what others
 * have left unsent there. It leaves as whole rows, and would take back what it has not heard of.
 */
export function seenBy(db: ServiceDatabase, { userId, phone }: SignedInPerson, businessId: string): string {
  const had = (person: string, right: PermissionCode, doneAt: string) =>
    couldDo(db, { businessId, userId: person, needed: [right], doneAt });
  const now = new Date().toISOString();
  const conditions = Object.entries(HIDDEN).flatMap(([code, types]) => {
    const right = code as keyof typeof HIDDEN;
    if (had(userId, right, now)) return [];
    const hidden = Object.entries(types).map(([type, condition]) => `WHEN '${type}' THEN ${condition}`);
    const isHidden = `coalesce(CASE r.type ${hidden.join(' ')} END, false)`;
    const hasSeen = phone ? listPeopleOn(db, phone).some((person) => had(person, right, '')) : false;
    return [hasSeen ? `(NOT ${isHidden} OR ${IS_HELD})` : `NOT ${isHidden}`];
  });
  return ['true', ...conditions].join(' AND ');
}

/*
 * Shows a person those who came in through them, with their sales, their activity and the
 * commissions earned by them, and lets a sponsor let go of a business. Paths about another
 * identity first climb from it to the asking user through checkInKingdom, while listMembers goes
 * the other way and collects everybody below a sponsor. The ids found there go to salesOf, whose
 * result listActive, getMembers and listBranches share, so sales are read once for a whole list.
 * Commissions are those of the asking user, whichever identity is being looked at.
 */
import type {
  disownGodchild,
  getMyPedigree,
  getNetworkPurchases,
  getNetworkStats,
  getPedigreeNode,
  getReferralBalance,
  getRoyaumeBusinessProfile,
  getRoyaumeMembers,
  getRoyaumeOverview,
  PedigreeChild,
  RoyaumeBranch,
  RoyaumeMembers,
} from '@/api/kingdom';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import type { Paths } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { endSponsorship, sponsorOf } from './codes';
import {
  activePeople,
  type Earned,
  isSlowing,
  isThisMonth,
  listEarned,
  NO_SALES,
  refundedTo,
  type Sales,
  salesOf,
  stateOf,
  sum,
} from './figures';

/**
 * One row of the query in listMembers, whose column names have to match these fields.
 */
interface Member {
  id: string;
  sourceType: 'USER' | 'BUSINESS';
  name: string;
  photoUri: string | null;
  joinedAt: string;
  /** The direct referral through whom it came in, or itself. */
  branchId: string;
  /**
   * Counts direct godchildren whose sponsorship still runs, not everybody below them.
   */
  godchildCount: number;
}

/** Whom a person has brought in, directly or with everybody who came in through them, the first to join first. */
function listMembers(db: ServiceDatabase, sponsorId: string, depth: 'direct' | 'all' = 'all'): Member[] {
  return db
    .prepare<object, Member>(
      `WITH RECURSIVE kingdom (id, sourceType, joinedAt, branchId) AS (
         SELECT identity_id, source_type, began_at, identity_id FROM sponsorships
         WHERE sponsor_id = @sponsorId AND ended_at IS NULL
         UNION
         SELECT identity_id, source_type, began_at, branchId FROM kingdom
         JOIN sponsorships ON sponsor_id = id AND ended_at IS NULL
         WHERE @deep
       )
       SELECT kingdom.id, sourceType, joinedAt, branchId,
         coalesce(body ->> 'business_name', trim(body ->> 'first_name' || ' ' || coalesce(body ->> 'last_name', ''))) AS name,
         coalesce(body ->> 'logo_uri', body ->> 'photo_uri') AS photoUri,
         (SELECT count(*) FROM sponsorships WHERE sponsor_id = kingdom.id AND ended_at IS NULL) AS godchildCount
       FROM kingdom JOIN records ON records.type = sourceType AND records.id = kingdom.id
       ORDER BY joinedAt`,
    )
    .all({ sponsorId, deep: Number(depth === 'all') });
}

const idsOf = (members: readonly { id: string; sourceType: string }[], type: Member['sourceType']) =>
  members.filter(({ sourceType }) => sourceType === type).map(({ id }) => id);

/** Nobody learns anything about people and businesses whom they didn't bring in. */
function checkInKingdom(db: ServiceDatabase, userId: string, identityId: string): void {
  // Starts at the identity itself, so people may look at themselves. For a shop that Kofi brought
  // in, the climb for Awa goes shop, Kofi, Awa and stops. For a stranger it runs out of sponsors,
  // and the 404 doesn't tell whether the identity exists.
  let at: string | null = identityId;
  while (at && at !== userId) at = sponsorOf(db, at);
  if (!at) throw refuse(404, 'Introuvable dans votre Royaume.');
}

/** Which members are active: a business by its sales, a person by what came from their phone. */
function listActive(db: ServiceDatabase, members: readonly Member[], sales: Map<string, Sales>): Set<string> {
  const people = activePeople(db);
  // The sales have to cover the businesses among the members, since one without an entry is judged
  // as having sold nothing. A new or slowing business still counts as active.
  const active = members.filter(({ id, sourceType, joinedAt }) =>
    sourceType === 'USER' ? people.has(id) : stateOf(joinedAt, sales.get(id)) !== 'INACTIVE',
  );
  return new Set(active.map(({ id }) => id));
}

/** What came through each person and business, as the buyer or as the shop. */
function earnedByIdentity(earned: readonly Earned[]): (identityId: string) => number {
  const amounts = new Map<string, number>();
  for (const { buyerId, sellerId, amount } of earned) {
    // The Set keeps an amount from counting twice when buyer and seller are the same. Otherwise
    // both get the full amount: a commission of 25 on Kofi's purchase in a shop counts 25 for Kofi
    // and 25 for the shop, so these figures can't be added up to a total.
    for (const id of new Set([buyerId, sellerId])) amounts.set(id, (amounts.get(id) ?? 0) + amount);
  }
  return (identityId) => sum([amounts.get(identityId) ?? 0]);
}

const amountsBy = (earned: readonly Earned[], source: Earned['source']): number =>
  sum(earned.filter((entry) => entry.source === source).map(({ amount }) => amount));

export function addMemberPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof getMyPedigree>('/me/pedigree', ({ userId }) => {
    // Without a sponsor the name is null, and so it is when the sponsor's identity can't be found.
    const sponsorId = sponsorOf(db, userId);
    return {
      sponsorName: sponsorId && (findIdentity(db, sponsorId)?.name ?? null),
      godchildren: listMembers(db, userId, 'direct').map(({ id, name }) => ({ identityId: id, name })),
    };
  });

  signedIn.get<typeof getPedigreeNode>('/identities/:identityId/pedigree-node', ({ userId, param }) => {
    const id = param('identityId');
    // Has to come before the reading: it decides whether this user may see the node at all, and
    // the `!` on the next line counts on an identity that passed.
    checkInKingdom(db, userId, id);
    const identity = findIdentity(db, id)!;
    const business = findRecord(db, 'BUSINESS', id)?.row;
    const children = listMembers(db, id, 'direct');
    // The node goes in together with its children because its own sales are shown too. They are
    // used only if it is a business; for a person salesGenerated is null.
    const sales = salesOf(db, [id, ...idsOf(children, 'BUSINESS')]);
    const active = listActive(db, children, sales);
    // What the asking user earned through the node and its children, not what the node earned for
    // itself.
    const earnedThrough = earnedByIdentity(listEarned(db, userId));
    return {
      displayName: identity.name,
      photoUri: identity.photoUri,
      isActive: business ? (sales.get(id)?.last30Days ?? 0) > 0 : activePeople(db).has(id),
      sourceType: identity.sourceType,
      commissionGenerated: earnedThrough(id),
      salesGenerated: business ? (sales.get(id)?.total ?? 0) : null,
      isCertified: business?.certification_status === 'CERTIFIED',
      children: children.map(
        ({ id: identityId, name, photoUri, sourceType, godchildCount }): PedigreeChild => ({
          identityId,
          name,
          photoUri,
          isActive: active.has(identityId),
          sourceType,
          godchildCount,
          commissionGenerated: earnedThrough(identityId),
        }),
      ),
    };
  });

  signedIn.get<typeof getNetworkStats>('/identities/:identityId/network-stats', ({ userId, param }) => {
    const id = param('identityId');
    checkInKingdom(db, userId, id);
    const members = listMembers(db, id);
    // The node belongs to its own network here, so that its own purchases count, though
    // totalNetworkSize leaves it out.
    const ids = new Set([id, ...members.map((member) => member.id)]);
    // For their own node, users see all that they earned this month, whoever bought. For somebody
    // else's node, the buyer has to be that identity or somebody below it.
    const earned = listEarned(db, userId).filter(
      ({ at, buyerId }) => isThisMonth(at) && (id === userId || ids.has(buyerId)),
    );
    return {
      totalNetworkSize: members.length,
      totalActive: listActive(db, members, salesOf(db, idsOf(members, 'BUSINESS'))).size,
      commissionThisMonth: sum(earned.map(({ amount }) => amount)),
    };
  });

  signedIn.get<typeof getRoyaumeOverview>('/me/royaume/overview', ({ userId }) => {
    const members = listMembers(db, userId);
    const businesses = idsOf(members, 'BUSINESS');
    const sales = salesOf(db, businesses);
    const active = listActive(db, members, sales);
    // Active people are in the same set, so the count goes over the businesses alone. What remains
    // of them is inactive.
    const activeBusinessCount = businesses.filter((id) => active.has(id)).length;
    const earned = listEarned(db, userId);
    const [purchase, program] = [amountsBy(earned, 'PURCHASE'), amountsBy(earned, 'PROGRAM')];
    // networkPurchases adds up what the buyers paid, while commissionsGenerated adds up what this
    // user got from it and from programs. Refunds are in neither.
    return {
      userCount: members.length - businesses.length,
      businessCount: businesses.length,
      activeBusinessCount,
      inactiveBusinessCount: businesses.length - activeBusinessCount,
      salesGenerated: sum([...sales.values()].map(({ total }) => total)),
      networkPurchases: sum(
        earned.filter(({ source }) => source === 'PURCHASE').map((entry) => entry.purchase),
      ),
      commissionsGenerated: { purchase, program, total: sum([purchase, program]) },
    };
  });

  signedIn.get<typeof getRoyaumeMembers>('/me/royaume/members', ({ userId }) => getMembers(db, userId));

  signedIn.get<typeof getRoyaumeBusinessProfile>(
    '/royaume/members/:memberId/business-profile',
    ({ userId, param }) => {
      const id = param('memberId');
      checkInKingdom(db, userId, id);
      // The id of a person passes the check as well, but has no business record and ends in the
      // second 404.
      const business = findRecord(db, 'BUSINESS', id)?.row;
      if (!business) throw refuse(404, 'Commerce introuvable.');
      // A business that hasn't sold anything has no entry and is shown with zeros.
      const { total, count, last30Days, previous30Days } = salesOf(db, [id]).get(id) ?? NO_SALES;
      // The joining date stands in the list of the direct sponsor, who need not be the one asking:
      // for Kofi's shop seen by Awa, it is Kofi's list. A business that passed the check has a
      // sponsor, which the `!` relies on.
      const member = listMembers(db, sponsorOf(db, id)!, 'direct').find((one) => one.id === id)!;
      return {
        businessName: business.business_name,
        businessType: business.business_type,
        city: business.city ?? null,
        logoUri: business.logo_uri ?? null,
        certificationStatus: business.certification_status ?? 'NONE',
        salesGenerated: total,
        salesCount: count,
        salesLast30Days: last30Days,
        salesPrevious30Days: previous30Days,
        commissionForMe: earnedByIdentity(listEarned(db, userId))(id),
        isDirectGodchild: sponsorOf(db, id) === userId,
        joinedRoyaumeAt: member.joinedAt,
        memberSince: business.created_at,
        ownerUserId: business.owner_user_id,
      };
    },
  );

  signedIn.post<typeof disownGodchild>('/royaume/godchildren/:memberId/disown', ({ userId, param }) => {
    const id = param('memberId');
    // Doesn't ask whether the sponsorship still runs, so a repeated request from the former
    // sponsor succeeds instead of ending in a 404. The source type keeps people from being
    // disowned this way.
    const wasSponsor = db
      .prepare(
        `SELECT 1 FROM sponsorships WHERE identity_id = ? AND source_type = 'BUSINESS' AND sponsor_id = ?`,
      )
      .get(id, userId);
    if (!wasSponsor) throw refuse(404, 'Ce commerce n’est pas votre filleul.');
    // Ends it only while the asking user is the sponsor. Without this, a former sponsor could end
    // the sponsorship of whoever came after them.
    if (sponsorOf(db, id) === userId) endSponsorship(db, id);
  });

  signedIn.get<typeof getReferralBalance>('/me/referral-balance', ({ userId }) => {
    const earned = listEarned(db, userId);
    // Both come from the same list of commissions, while refunds are read on their own.
    // accruedBalance is the sum of the three, such as 25 + 0 + 0 = 25.
    const [purchaseBalance, programBalance] = [amountsBy(earned, 'PURCHASE'), amountsBy(earned, 'PROGRAM')];
    const refundBalance = refundedTo(db, userId);
    return {
      accruedBalance: sum([purchaseBalance, programBalance, refundBalance]),
      purchaseBalance,
      programBalance,
      refundBalance,
    };
  });

  // Lists purchases without the commissions from programs. The names are looked up now, so a buyer
  // who can't be found has an empty name and a shop null.
  signedIn.get<typeof getNetworkPurchases>('/me/network-purchases', ({ userId }) => ({
    purchases: listEarned(db, userId)
      .filter(({ source }) => source === 'PURCHASE')
      .map(({ id, buyerId, sellerId, purchase, amount, at }) => ({
        id,
        buyerName: findIdentity(db, buyerId)?.name ?? '',
        businessName: findIdentity(db, sellerId)?.name ?? null,
        transactionAmount: purchase,
        commissionAmount: amount,
        createdAt: at,
      })),
  }));
}

/** The businesses of a kingdom, and the branches through which they came. */
export function getMembers(db: ServiceDatabase, userId: string): RoyaumeMembers {
  const members = listMembers(db, userId);
  // Read once for the states, the totals and the branches. A business without an entry has a total
  // of 0, and its state then depends on when it joined. The createdAt in the answer is that
  // joining date, not the day when the business was set up.
  const sales = salesOf(db, idsOf(members, 'BUSINESS'));
  return {
    businesses: members
      .filter(({ sourceType }) => sourceType === 'BUSINESS')
      .map(({ id, name, joinedAt }) => ({
        businessId: id,
        businessName: name,
        state: stateOf(joinedAt, sales.get(id)),
        salesTotal: sales.get(id)?.total ?? 0,
        createdAt: joinedAt,
      })),
    branches: listBranches(members, sales),
  };
}

/** The people whom somebody brought in, each with the businesses that came in through them; the largest first. */
function listBranches(members: readonly Member[], sales: ReadonlyMap<string, Sales>): RoyaumeBranch[] {
  const businesses = new Map<string, Member[]>();
  // Groups by the direct godchild at the top. A business that was brought in directly is its own
  // branch, so its group belongs to no person and isn't picked up further down.
  for (const member of members.filter(({ sourceType }) => sourceType === 'BUSINESS')) {
    const inBranch = businesses.get(member.branchId) ?? [];
    businesses.set(member.branchId, inBranch);
    inBranch.push(member);
  }
  // Whoever is their own branch was brought in directly. Of these, the people each make a branch,
  // even with no business in it. Sorting keeps the order of joining among branches of the same
  // size.
  return members
    .filter(({ id, branchId, sourceType }) => id === branchId && sourceType === 'USER')
    .map(({ id, name }) => {
      const inBranch = businesses.get(id) ?? [];
      const newBusinessCount = inBranch.filter(({ joinedAt }) => isThisMonth(joinedAt)).length;
      return {
        rootIdentityId: id,
        name,
        businessCount: inBranch.length,
        newBusinessCount,
        trend:
          inBranch.length === 0
            ? 'EMPTY'
            : trendOf(
                inBranch.map((one) => sales.get(one.id)),
                newBusinessCount,
              ),
      };
    })
    .sort((a, b) => b.businessCount - a.businessCount);
}

function trendOf(sales: readonly (Sales | undefined)[], newBusinessCount: number): RoyaumeBranch['trend'] {
  // A copy, because the additions would otherwise change the shared NO_SALES.
  const all = { ...NO_SALES };
  // The sales of the whole branch are judged together, so one shop can make up for another: 100
  // and 1200 after 1000 and 200 make 1300 after 1200, which is progress.
  for (const { last30Days, previous30Days } of sales.filter((one) => one !== undefined)) {
    all.last30Days += last30Days;
    all.previous30Days += previous30Days;
  }
  // The order matters: a business that joined this month makes the branch progress even if nothing
  // was sold yet.
  if (newBusinessCount > 0) return 'PROGRESSING';
  // Tested before slowing down, so that a branch that sold nothing isn't merely called slow.
  if (all.last30Days === 0) return 'INACTIVE';
  if (isSlowing(all)) return 'SLOWING';
  // 1100 after 1000 is progress. 900 after 1000 is stable, as it is lower but not by enough to be
  // slowing.
  return all.last30Days > all.previous30Days ? 'PROGRESSING' : 'STABLE';
}

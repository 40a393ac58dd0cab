import { resolveCountryCode } from '@/api/network';
import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { BusinessRow, BusinessSettingsRow, BusinessUserRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { updateRow } from '@/db/writeRow';
import { currentTimezoneOffsetMinutes } from '@/services/dates';
import { logAction } from './auditLog';

const MAX_BUSINESSES = 10;

export type MemberRole = BusinessUserRow['role'];
export type MemberStatus = BusinessUserRow['status'];

export interface NewBusiness {
  ownerUserId: string;
  businessName?: string;
  businessType?: string;
  defaultCurrency?: string;
}

export interface CreatedBusiness {
  business: Pick<
    BusinessRow,
    | 'id'
    | 'owner_user_id'
    | 'business_name'
    | 'business_type'
    | 'default_currency'
    | 'status'
    | 'origin_tag'
    | 'created_at'
    | 'updated_at'
  >;
  businessUser: BusinessUserRow;
  businessSettings: Omit<BusinessSettingsRow, SettingsFlag> & Record<SettingsFlag, boolean>;
}

type SettingsFlag =
  'allow_custom_sale_price' | 'enable_negative_stock' | 'enable_debts' | 'enable_change_due_tracking';

export async function getBusinessById(id: string): Promise<BusinessRow | null> {
  return (await getDatabase()).first<BusinessRow>('SELECT * FROM businesses WHERE id = ?', [id]);
}

/** The businesses that the user may open, oldest first. */
export async function getBusinessesForUser(userId: string): Promise<(BusinessRow & { role: MemberRole })[]> {
  const db = await getDatabase();
  return db.all<BusinessRow & { role: MemberRole }>(
    `SELECT b.*, m.role FROM businesses b JOIN business_users m ON m.business_id = b.id
     WHERE m.user_id = ? AND m.status = 'ACTIVE' ORDER BY b.created_at`,
    [userId],
  );
}

/** The one that opens by itself: the oldest with a name, as whoever only works for others has one without. */
export async function findBusinessToOpen(
  userId: string,
): Promise<(BusinessRow & { role: MemberRole }) | undefined> {
  const businesses = await getBusinessesForUser(userId);
  return businesses.find((business) => business.business_name.trim()) ?? businesses[0];
}

export async function getBusinessesByOwner(ownerUserId: string): Promise<BusinessRow[]> {
  const db = await getDatabase();
  return db.all<BusinessRow>(
    `SELECT * FROM businesses WHERE owner_user_id = ? AND status <> 'ARCHIVED' ORDER BY created_at`,
    [ownerUserId],
  );
}

export async function canCreateAnotherBusiness(ownerUserId: string): Promise<boolean> {
  return hasRoomForBusiness(await getDatabase(), ownerUserId);
}

async function hasRoomForBusiness(tx: Tx, ownerUserId: string): Promise<boolean> {
  const owned = await tx.first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM businesses WHERE owner_user_id = ? AND status <> 'ARCHIVED'`,
    [ownerUserId],
  );
  return (owned?.count ?? 0) < MAX_BUSINESSES;
}

export async function getUserRoleForBusiness(businessId: string, userId: string): Promise<MemberRole | null> {
  const db = await getDatabase();
  const membership = await db.first<Pick<BusinessUserRow, 'role'>>(
    `SELECT role FROM business_users WHERE business_id = ? AND user_id = ? AND status = 'ACTIVE'`,
    [businessId, userId],
  );
  return membership?.role ?? null;
}

export async function isBusinessOwner(businessId: string, userId: string): Promise<boolean> {
  return (await getUserRoleForBusiness(businessId, userId)) === 'OWNER';
}

/** Makes a business with its owner's membership and its default settings. */
export async function createBusiness(input: NewBusiness): Promise<CreatedBusiness> {
  const created = newBusinessRecords(input);
  const { business, businessUser, businessSettings } = created;
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    if (!(await hasRoomForBusiness(tx, input.ownerUserId))) {
      throw new Error('Limite de 10 commerces atteinte pour ce compte (§3.30.6).');
    }
    await addRecord(tx, business.id, 'BUSINESS', {
      ...business,
      timezone_offset_minutes: currentTimezoneOffsetMinutes(),
      link_expenses_to_cash: 1,
    });
    await addRecord(tx, business.id, 'BUSINESS_USER', businessUser);
    await addRecord(tx, business.id, 'BUSINESS_SETTINGS', {
      ...businessSettings,
      allow_custom_sale_price: 1,
      enable_negative_stock: 1,
      enable_debts: 1,
      enable_change_due_tracking: 1,
    });
    await logAction(tx, {
      businessId: business.id,
      userId: input.ownerUserId,
      entityType: 'BUSINESS',
      entityId: business.id,
      actionType: 'CREATE',
      newData: business,
    });
  });
  return created;
}

function newBusinessRecords(input: NewBusiness): CreatedBusiness {
  const now = nowISO();
  const times = { created_at: now, updated_at: now };
  const business: CreatedBusiness['business'] = {
    id: generateId(),
    owner_user_id: input.ownerUserId,
    business_name: input.businessName ?? '',
    business_type: input.businessType ?? 'Commerce',
    default_currency: input.defaultCurrency ?? 'XOF',
    status: 'ACTIVE',
    origin_tag: 'organic',
    ...times,
  };
  return {
    business,
    businessUser: {
      id: generateId(),
      business_id: business.id,
      user_id: input.ownerUserId,
      role: 'OWNER',
      status: 'ACTIVE',
      ...times,
    },
    businessSettings: {
      id: generateId(),
      business_id: business.id,
      default_currency: business.default_currency,
      default_language: 'fr',
      allow_custom_sale_price: true,
      enable_negative_stock: true,
      low_stock_threshold: 5,
      enable_debts: true,
      enable_change_due_tracking: true,
      receipt_footer_message: 'Reçu généré avec SORIMO. Gérez votre commerce ici : [LIEN_OFFICIEL_SORIMO]',
      ...times,
    },
  };
}

/** Changes that the activity log doesn't show. */
async function updateBusiness(businessId: string, changes: Partial<BusinessRow>): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, businessId, 'BUSINESS', businessId, { ...changes, updated_at: nowISO() }),
  );
}

/** Changes that the activity log shows; `shown` holds the columns it compares. */
async function updateBusinessLogged(
  businessId: string,
  userId: string,
  changes: Partial<BusinessRow>,
  shown = changes,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const previous = await tx.first<BusinessRow>('SELECT * FROM businesses WHERE id = ?', [businessId]);
    if (!previous) throw new Error('Commerce introuvable.');
    await changeRecord(tx, businessId, 'BUSINESS', businessId, { updated_at: nowISO(), ...changes });
    await logAction(tx, {
      businessId,
      userId,
      entityType: 'BUSINESS',
      entityId: businessId,
      actionType: 'UPDATE',
      previousData: previous,
      newData: { ...previous, ...shown },
    });
  });
}

export const updateBusinessName = (businessId: string, userId: string, name: string): Promise<void> =>
  updateBusinessLogged(businessId, userId, { business_name: name });

export const updateBusinessLogo = (
  businessId: string,
  userId: string,
  logoUri: string | null,
): Promise<void> => updateBusinessLogged(businessId, userId, { logo_uri: logoUri });

export async function requestCertificationLocally(
  businessId: string,
  userId: string,
  charterVersion: string,
): Promise<void> {
  const now = nowISO();
  const shown = {
    certification_status: 'PENDING',
    charter_version: charterVersion,
    charter_accepted_at: now,
  };
  const changes = { ...shown, certification_requested_at: now, updated_at: now };
  await updateBusinessLogged(businessId, userId, changes, shown);
}

const PROFILE_COLUMNS = {
  phoneNumber: 'phone_number',
  address: 'address',
  city: 'city',
  customReceiptMessage: 'custom_receipt_message',
  openingTime: 'opening_time',
  closingTime: 'closing_time',
  openDays: 'open_days',
  weeklyHours: 'weekly_hours',
  boutiqueDescription: 'boutique_description',
  activitySpecialty: 'activity_specialty',
  extraPhoneNumbers: 'extra_phone_numbers',
} as const;

const SHOP_COLUMNS = {
  facebookUrl: 'facebook_url',
  instagramUrl: 'instagram_url',
  tiktokUrl: 'tiktok_url',
  whatsappUrl: 'whatsapp_url',
  telegramUrl: 'telegram_url',
  visage: 'visage',
} as const;

type OptionalText<Fields> = { [Field in keyof Fields]?: string | null };

/** An absent field keeps its value, a null one clears it; type and currency can't be cleared. */
export type BusinessProfile = OptionalText<typeof PROFILE_COLUMNS & typeof SHOP_COLUMNS> & {
  businessName?: string;
  businessType?: string | null;
  defaultCurrency?: string | null;
};

export async function updateBusinessProfile(
  businessId: string,
  userId: string,
  fields: BusinessProfile,
): Promise<void> {
  const shown: Partial<BusinessRow> = {
    ...(fields.businessName !== undefined && { business_name: fields.businessName }),
    ...givenColumns(PROFILE_COLUMNS, fields),
    updated_at: nowISO(),
  };
  if (fields.businessType != null) shown.business_type = fields.businessType;
  if (fields.defaultCurrency != null) shown.default_currency = fields.defaultCurrency;
  await updateBusinessLogged(businessId, userId, { ...shown, ...givenColumns(SHOP_COLUMNS, fields) }, shown);
}

function givenColumns<Map extends Record<string, string>>(
  columns: Map,
  fields: OptionalText<Map>,
): Partial<BusinessRow> {
  const given: Record<string, string | null> = {};
  for (const [field, column] of Object.entries(columns)) {
    const value = fields[field];
    if (value !== undefined) given[column] = value;
  }
  return given;
}

export async function updateBusinessLocation(
  businessId: string,
  latitude: number,
  longitude: number,
): Promise<void> {
  await updateBusiness(businessId, { latitude, longitude });
  findCountry(businessId, latitude, longitude).catch(() => {});
}

async function findCountry(businessId: string, latitude: number, longitude: number): Promise<void> {
  const found = await resolveCountryCode(latitude, longitude);
  if (found.data?.countryCode) await updateBusiness(businessId, { country_code: found.data.countryCode });
}

export const setMobileModeEnabled = (businessId: string, enabled: boolean): Promise<void> =>
  updateBusiness(businessId, { mobile_mode_enabled: Number(enabled) });

export const setMobileAvailability = (businessId: string, available: boolean): Promise<void> =>
  updateBusiness(businessId, { mobile_availability: Number(available) });

export const updateMobilePosition = (
  businessId: string,
  latitude: number,
  longitude: number,
): Promise<void> =>
  updateBusiness(businessId, {
    mobile_latitude: latitude,
    mobile_longitude: longitude,
    mobile_position_updated_at: nowISO(),
  });

/** Call it for a business that the user owns, once it has been pulled: an old row would count as new. */
export async function refreshBusinessTimezone(businessId: string): Promise<void> {
  const offset = currentTimezoneOffsetMinutes();
  const business = await getBusinessById(businessId);
  if (!business || business.timezone_offset_minutes === offset) return;
  await updateBusiness(businessId, { timezone_offset_minutes: offset });
}

/**
 * Notes what the server has already done with the online shop: nothing to send. The row keeps its time, or a phone whose
 * clock is ahead would take no later change from other phones.
 */
export async function setBoutiqueStatus(
  businessId: string,
  active: boolean,
  slug: string | null,
): Promise<void> {
  const db = await getDatabase();
  await updateRow(db, 'businesses', businessId, {
    boutique_active: Number(active),
    boutique_slug: slug,
  });
}

/**
 * Copies a membership that the server reported. Its times are the database's own: a pulled row replaces it. One that
 * says the same stays as it was pulled, so that a phone with a wrong clock takes later changes.
 */
export async function upsertBusinessUserMembership(
  id: string,
  businessId: string,
  userId: string,
  role: MemberRole,
  status: MemberStatus,
): Promise<void> {
  const db = await getDatabase();
  await db.run(
    `INSERT INTO business_users (id, business_id, user_id, role, status, created_at, updated_at)
     VALUES (?, ?, ?, ?, ?, datetime('now'), datetime('now'))
     ON CONFLICT (business_id, user_id)
     DO UPDATE SET role = excluded.role, status = excluded.status, updated_at = excluded.updated_at
     WHERE business_users.role <> excluded.role OR business_users.status <> excluded.status`,
    [id, businessId, userId, role, status],
  );
}

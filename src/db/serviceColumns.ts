/**
 * Columns that the service alone decides. What a phone sends in them is out of date at best; what the service says in
 * them counts, however new the phone takes its row to be.
 */
export const SERVICE_COLUMNS = {
  USER: ['password_hash', 'expo_push_token', 'payout_phone_number', 'payout_network'],
  BUSINESS: [
    'referred_by_code_id',
    'online_order_count',
    'referencing_active',
    'identity_id',
    'certification_reviewed_at',
    'certification_reviewed_by',
    'certification_rejection_reason',
    'boutique_active',
    'boutique_slug',
  ],
  QUOTE: ['lifecycle_status', 'converted_sale_id', 'cloned_from_quote_id', 'customer_identity_id'],
} as const;

/** What a person has chosen on this phone, for this phone: whom they act for there is nobody else's to say. */
export const PHONE_COLUMNS = ['active_reseau_identity_id', 'simulator_last_settings'] as const;

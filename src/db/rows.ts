// Written by `npm run rows` from the database's layout. Don't edit.

export interface ArticleBatchProductionRow {
  id: string;
  article_id: string;
  business_id: string;
  total_cost: number;
  quantity_produced: number;
  produced_at: string;
}

export interface ArticleBesoinRow {
  id: string;
  article_id: string;
  business_id: string;
  name: string;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
}

export interface ArticleCategoryRow {
  id: string;
  business_id: string;
  name: string;
  status: 'ACTIVE' | 'ARCHIVED';
  created_at: string;
  updated_at: string;
}

export interface ArticleChargeAllocationRow {
  id: string;
  article_id: string;
  business_id: string;
  charge_label: string;
  allocation_method: 'PER_UNIT_SOLD' | 'PER_BATCH' | 'MANUAL_AMOUNT';
  allocated_amount: number;
  created_at: string;
  quantity: number | null;
  unit_of_measure: string | null;
  status: string;
  superseded_by: string | null;
  updated_at: string | null;
}

export interface ArticleComponentRow {
  id: string;
  article_id: string;
  component_id: string;
  quantity_per_unit: number;
  created_at: string;
  updated_at: string;
}

export interface ArticleCustomFieldRow {
  id: string;
  article_id: string;
  business_id: string;
  label: string;
  display_order: number;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
}

export interface ArticleExternalContentRow {
  id: string;
  article_id: string;
  business_id: string;
  url: string;
  content_type: string;
  provider: string;
  title: string | null;
  thumbnail_uri: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
}

export interface ArticleHistoryRow {
  id: string;
  article_id: string;
  business_id: string;
  name: string;
  selling_price: number;
  description: string | null;
  unit_of_measure: string | null;
  low_stock_threshold: number | null;
  requires_date: number | null;
  requires_time: number | null;
  requires_gps: number | null;
  requires_people_count: number | null;
  requires_duration: number | null;
  requires_comment: number | null;
  available_colors: string | null;
  available_sizes: string | null;
  category_id: string | null;
  changed_by_user_id: string | null;
  changed_at: string;
  created_at: string;
}

export interface ArticleRealLossObservationRow {
  id: string;
  article_id: string;
  business_id: string;
  quantity_obtained: number;
  quantity_really_used: number;
  loss_category: 'TRANSFORMATION' | 'STOCKAGE' | 'COMMERCIALE' | 'EXCEPTIONNELLE' | null;
  observed_at: string;
}

export interface ArticleServiceTargetRow {
  id: string;
  article_id: string;
  business_id: string;
  target_monthly_income: number;
  estimated_monthly_count: number;
  updated_at: string;
}

export interface ArticleSupplierLinkRow {
  id: string;
  article_id: string | null;
  quote_item_id: string | null;
  business_id: string;
  besoin_id: string | null;
  supplier_business_id: string;
  supplier_article_id: string | null;
  supplier_article_label: string | null;
  packaging_ratio: number | null;
  packaging_unit_label: string | null;
  availability: 'OUI' | 'NON' | 'INCONNU';
  availability_checked_at: string | null;
  commission_program_id: string | null;
  commission_link_token: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
}

export interface ArticleUnitCostRow {
  article_id: string;
  business_id: string;
  unit_cost_value: number;
  precision_level: 'INITIAL' | 'REFINED' | 'DETAILED' | 'ENRICHED' | 'OBSERVED' | 'CONFIRMED';
  updated_at: string;
  last_quantity_obtained: number | null;
}

export interface ArticleUnitCostHistoryRow {
  id: string;
  article_id: string;
  old_value: number | null;
  new_value: number;
  reason_code:
    | 'INITIAL_ESTIMATE'
    | 'INGREDIENT_PRICE_CHANGE'
    | 'NEW_QUANTITY'
    | 'NEW_LOSS_OBSERVED'
    | 'CHARGE_ADDED'
    | 'NEW_METHOD'
    | 'MANUAL_CORRECTION'
    | 'REAPPRO_DELIVERY';
  reason_detail: string | null;
  recorded_at: string;
}

export interface ArticleYieldObservationRow {
  id: string;
  article_id: string;
  component_id: string;
  quantity_bought: number;
  quantity_usable: number;
  quantity_lost: number;
  observed_at: string;
  loss_category: 'TRANSFORMATION' | 'STOCKAGE' | 'COMMERCIALE' | 'EXCEPTIONNELLE';
}

export interface ArticleRow {
  id: string;
  business_id: string;
  category_id: string | null;
  article_type: 'PRODUCT' | 'SERVICE';
  name: string;
  selling_price: number;
  description: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  unit_of_measure: string;
  low_stock_threshold: number | null;
  boutique_visible: number;
  photo_uri: string | null;
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
  requires_date: number;
  requires_time: number;
  requires_gps: number;
  requires_people_count: number;
  requires_duration: number;
  requires_comment: number;
  available_colors: string | null;
  available_sizes: string | null;
  price_loss_acknowledged: number;
  price_loss_acknowledged_reason: string | null;
  price_loss_acknowledged_price: number | null;
  reservation_price: number | null;
  cancellation_refund_percentage: number | null;
  cancellation_delay_hours: number | null;
  service_duration_minutes: number | null;
  deposit_startup_enabled: number;
}

export interface AuditLogRow {
  id: string;
  business_id: string | null;
  user_id: string;
  entity_type: string;
  entity_id: string;
  action_type: string;
  previous_data: string | null;
  new_data: string | null;
  action_date: string;
  device_id: string | null;
  created_at: string;
  action_result: 'SUCCESS' | 'FAILED';
  chain_sequence: number | null;
  chain_hash: string | null;
}

export interface BusinessCalendarEventRow {
  id: string;
  business_id: string;
  event_date: string;
  start_time: string;
  end_time: string;
  title: string;
  source_type: string;
  source_order_id: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
  is_blocking: number;
}

export interface BusinessPermissionsCacheRow {
  business_id: string;
  user_id: string;
  is_owner: 0 | 1;
  permissions: string;
  updated_at: string;
}

export interface BusinessSettingsRow {
  id: string;
  business_id: string;
  default_currency: string;
  default_language: string;
  allow_custom_sale_price: 0 | 1;
  enable_negative_stock: 0 | 1;
  low_stock_threshold: number;
  enable_debts: 0 | 1;
  enable_change_due_tracking: 0 | 1;
  receipt_footer_message: string;
  created_at: string;
  updated_at: string;
}

export interface BusinessTrustLevelSnapshotRow {
  id: string;
  business_id: string;
  level: number;
  signals: string;
  computed_at: string;
}

export interface BusinessUserRow {
  id: string;
  business_id: string;
  user_id: string;
  role: 'OWNER' | 'MANAGER' | 'SELLER' | 'CASHIER' | 'ACCOUNTANT' | 'DELIVERY';
  status: 'ACTIVE' | 'INACTIVE';
  created_at: string;
  updated_at: string;
}

export interface BusinessRow {
  id: string;
  owner_user_id: string;
  business_name: string;
  business_type: string;
  country_code: string | null;
  default_currency: string;
  phone_number: string | null;
  address: string | null;
  city: string | null;
  logo_uri: string | null;
  custom_receipt_message: string | null;
  timezone_offset_minutes: number | null;
  opening_time: string | null;
  closing_time: string | null;
  open_days: string | null;
  latitude: number | null;
  longitude: number | null;
  boutique_active: number;
  boutique_slug: string | null;
  boutique_description: string | null;
  status: 'ACTIVE' | 'ARCHIVED' | 'SUSPENDED';
  created_at: string;
  updated_at: string;
  origin_tag: string | null;
  link_expenses_to_cash: number;
  referred_by_code_id: string | null;
  online_order_count: number;
  referencing_active: number;
  identity_id: string | null;
  activity_specialty: string | null;
  facebook_url: string | null;
  instagram_url: string | null;
  tiktok_url: string | null;
  whatsapp_url: string | null;
  telegram_url: string | null;
  certification_status: string;
  certification_requested_at: string | null;
  certification_reviewed_at: string | null;
  certification_rejection_reason: string | null;
  certification_reviewed_by: string | null;
  mobile_mode_enabled: number;
  mobile_availability: number;
  mobile_latitude: number | null;
  mobile_longitude: number | null;
  mobile_position_updated_at: string | null;
  weekly_hours: string | null;
  charter_version: string | null;
  charter_accepted_at: string | null;
  visage: string | null;
  extra_phone_numbers: string | null;
}

export interface ChangeDueRow {
  id: string;
  business_id: string;
  customer_id: string | null;
  sale_id: string;
  amount_due: number;
  amount_returned: number;
  remaining_due: number;
  status: 'OPEN' | 'PARTIALLY_RETURNED' | 'RETURNED' | 'CANCELLED';
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
}

export interface ChangeReturnRow {
  id: string;
  business_id: string;
  change_due_id: string;
  amount: number;
  return_date: string;
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
}

export interface ComponentCostHistoryRow {
  id: string;
  component_id: string;
  unit_cost: number;
  effective_from: string;
  source: 'MANUAL' | 'PURCHASE';
  confidence: 'LOW' | 'MEDIUM' | 'HIGH';
  created_at: string;
}

export interface CustomerDebtRow {
  id: string;
  business_id: string;
  customer_id: string;
  sale_id: string;
  original_amount: number;
  remaining_amount: number;
  debt_status: 'OPEN' | 'PARTIALLY_PAID' | 'PAID' | 'CANCELLED';
  due_date: string | null;
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
}

export interface CustomerNoteRow {
  id: string;
  business_id: string;
  customer_id: string;
  title: string;
  category: string | null;
  content: string;
  color: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
}

export interface CustomerRow {
  id: string;
  customer_reference: string;
  business_id: string;
  full_name: string;
  phone_number: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
}

export interface EconomicComponentRow {
  id: string;
  business_id: string;
  name: string;
  unit_of_measure: string;
  status: 'ACTIVE' | 'ARCHIVED';
  created_at: string;
  updated_at: string;
}

export interface EconomicObservationRow {
  id: string;
  business_id: string;
  source_engine: string;
  rule_id: string;
  rule_version: number;
  observation_type: 'FACT' | 'ANOMALY' | 'OPPORTUNITY' | 'RISK' | 'FORECAST';
  severity: number;
  confidence: 'LOW' | 'MEDIUM' | 'HIGH';
  target: string | null;
  payload: string | null;
  explanation_chain: string | null;
  status: 'ACTIVE' | 'RESOLVED' | 'ACKNOWLEDGED';
  first_observed_at: string;
  last_confirmed_at: string;
  resolved_at: string | null;
  is_new: 0 | 1;
}

export interface EconomicSimulationRow {
  id: string;
  business_id: string;
  article_id: string | null;
  label: string | null;
  input_overrides: string;
  computed_result: string;
  created_at: string;
}

export interface EngineSettingsCacheRow {
  key: string;
  value: number;
  updated_at: string;
}

export interface EstimatorAccuracyLogRow {
  id: string;
  business_id: string;
  estimator_id: string;
  predicted_value: number;
  observed_value: number | null;
  deviation: number | null;
  recorded_at: string;
}

export interface ExpenseCategoryRow {
  id: string;
  business_id: string;
  name: string;
  default_code: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_at: string;
  updated_at: string;
  source: 'NETWORK' | 'USER';
}

export interface ExpenseRow {
  id: string;
  business_id: string;
  category_id: string | null;
  expense_date: string;
  amount: number;
  description: string;
  expense_status: 'ACTIVE' | 'CANCELLED';
  receipt_reference: string | null;
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
  network_interaction_id: string | null;
  network_order_id: string | null;
}

export interface FavoriteRow {
  id: string;
  owner_id: string;
  owner_type: 'USER' | 'BUSINESS';
  entity_type: 'ARTICLE' | 'BUSINESS';
  entity_id: string;
  status: 'ACTIVE' | 'CANCELLED';
  created_at: string;
  updated_at: string;
}

export interface FinancialMovementRow {
  id: string;
  business_id: string;
  movement_date: string;
  movement_type:
    | 'SALE_PAYMENT'
    | 'DEBT_PAYMENT'
    | 'EXPENSE'
    | 'CHANGE_RETURN'
    | 'SALE_CANCELLATION'
    | 'EXPENSE_CANCELLATION'
    | 'CORRECTION';
  direction: 'IN' | 'OUT';
  amount: number;
  source_entity_type: 'SALE_PAYMENT' | 'DEBT_PAYMENT' | 'EXPENSE' | 'CHANGE_RETURN' | 'MANUAL_CORRECTION';
  source_entity_id: string;
  movement_status: 'ACTIVE' | 'CANCELLED';
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
}

export interface NotificationRow {
  id: string;
  user_id: string;
  business_id: string | null;
  notification_type:
    | 'LOW_STOCK'
    | 'DEBT_REMINDER'
    | 'CHANGE_DUE_REMINDER'
    | 'SYSTEM'
    | 'SYNC_ERROR'
    | 'BUSINESS_TIP';
  title: string;
  message: string;
  is_read: 0 | 1;
  read_at: string | null;
  created_at: string;
}

export interface OpportunityRow {
  id: string;
  business_id: string;
  type: 'EVENT' | 'PROMOTION' | 'SPECIAL_SALE' | 'APPOINTMENT' | 'OPPORTUNITY' | 'OTHER';
  title: string;
  description: string | null;
  date_start: string | null;
  date_end: string | null;
  time_start: string | null;
  time_end: string | null;
  location_type: 'MY_BUSINESS' | 'OTHER';
  location_name: string | null;
  location_address: string | null;
  latitude: number | null;
  longitude: number | null;
  price_type: 'FREE' | 'PAID';
  price_amount: number | null;
  action_type: 'VOIR' | 'COMMANDER' | 'DEMANDER' | 'CONTACTER';
  linked_article_id: string | null;
  image_uri: string | null;
  status: 'UPCOMING' | 'ACTIVE' | 'ENDED' | 'EXHAUSTED' | 'CANCELLED';
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
}

export interface OpportunityItemRow {
  id: string;
  opportunity_id: string;
  article_id: string;
  article_name: string;
  price_amount: number;
  quantity: number | null;
  image_uri: string | null;
  created_at: string;
  updated_at: string;
  status: string;
  original_price: number | null;
}

export interface QuoteItemRow {
  id: string;
  quote_id: string;
  article_id: string | null;
  article_name: string;
  article_type: 'PRODUCT' | 'SERVICE' | 'RESOURCE';
  quantity: number;
  unit_price: number;
  discount: number;
  line_total: number;
  created_at: string;
  supersedes_item_id: string | null;
  is_cancelled: number;
}

export interface QuoteRow {
  id: string;
  business_id: string;
  quote_number: string;
  customer_id: string | null;
  customer_name: string | null;
  customer_phone: string | null;
  quote_date: string;
  valid_until: string | null;
  status: 'DRAFT' | 'SENT' | 'ACCEPTED' | 'REFUSED' | 'EXPIRED';
  subtotal: number;
  discount_total: number;
  total_amount: number;
  comment: string | null;
  terms: string | null;
  converted_sale_id: string | null;
  linked_article_id: string | null;
  visibility: 'PRIVATE' | 'LINKED' | 'PUBLISHED';
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
  lifecycle_status: 'OPEN' | 'LOCKED';
  cloned_from_quote_id: string | null;
  customer_identity_id: string | null;
  supersedes_quote_id: string | null;
}

export interface ReapproOrderRow {
  id: string;
  business_id: string;
  article_id: string;
  supplier_link_id: string | null;
  network_interaction_id: string | null;
  network_order_id: string | null;
  expected_quantity: number;
  unit_label: string | null;
  unit_price: number | null;
  stock_update_status: 'EN_ATTENTE' | 'RAPPELE' | 'MIS_A_JOUR' | 'IGNORE';
  expense_id: string | null;
  status: 'ACTIVE' | 'ARCHIVED';
  created_by_user_id: string | null;
  created_at: string;
  updated_at: string;
  besoin_id: string | null;
  delivered_quantity: number | null;
}

export interface ReceiptRow {
  id: string;
  business_id: string;
  receipt_type: 'SALE' | 'DEBT_PAYMENT' | 'CHANGE_RETURN';
  source_entity_id: string;
  receipt_number: string;
  generated_at: string;
  created_by_user_id: string;
}

export interface ReminderRow {
  id: string;
  business_id: string;
  customer_debt_id: string;
  reminder_date: string;
  status: 'PENDING' | 'SENT' | 'CANCELLED';
  created_at: string;
}

export interface ReservationContractRow {
  id: string;
  order_id: string;
  version: number;
  refund_percentage: number;
  delay_hours: number;
  accepted_at: string;
  superseded_at: string | null;
}

export interface SaleItemRow {
  id: string;
  sale_id: string;
  article_id: string;
  article_name: string;
  article_type: 'PRODUCT' | 'SERVICE';
  quantity: number;
  unit_price: number;
  line_total: number;
  created_at: string;
}

export interface SalePaymentRow {
  id: string;
  business_id: string;
  sale_id: string;
  amount: number;
  payment_method: 'CASH' | 'MOBILE_MONEY' | 'BANK_TRANSFER' | 'OTHER' | 'SORIMO_ONLINE';
  payment_date: string;
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
}

export interface SaleRow {
  id: string;
  business_id: string;
  sale_number: string;
  customer_id: string | null;
  sale_date: string;
  total_amount: number;
  paid_amount: number;
  remaining_amount: number;
  payment_status: 'PAID' | 'PARTIALLY_PAID' | 'UNPAID';
  sale_status: 'ACTIVE' | 'CANCELLED';
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
  updated_at: string;
  source_message_id: string | null;
  order_id: string | null;
}

export interface SchemaMetaRow {
  key: string;
  value: string;
}

export interface StockMovementRow {
  id: string;
  business_id: string;
  article_id: string;
  movement_date: string;
  movement_type: 'INITIAL_STOCK' | 'SALE' | 'RESTOCK' | 'CORRECTION' | 'SALE_CANCELLATION';
  direction: 'IN' | 'OUT';
  quantity: number;
  source_entity_type: 'ARTICLE' | 'SALE_ITEM' | 'RESTOCK' | 'STOCK_CORRECTION';
  source_entity_id: string;
  movement_status: 'ACTIVE' | 'CANCELLED';
  notes: string | null;
  created_by_user_id: string;
  created_at: string;
}

export interface SyncQueueRow {
  id: string;
  business_id: string;
  entity_type: string;
  entity_id: string;
  operation_type: 'CREATE' | 'UPDATE' | 'CANCEL' | 'ARCHIVE';
  sync_status: 'PENDING' | 'PROCESSING' | 'COMPLETED' | 'FAILED';
  retry_count: number;
  last_attempt_at: string | null;
  error_message: string | null;
  created_at: string;
  updated_at: string;
}

export interface UserDeviceRow {
  id: string;
  user_id: string;
  device_identifier: string;
  device_name: string | null;
  device_brand: string | null;
  device_model: string | null;
  platform: 'ANDROID' | 'IOS' | 'WEB';
  app_version: string;
  last_seen_at: string;
  status: 'ACTIVE' | 'REVOKED';
  created_at: string;
  updated_at: string;
}

export interface UserRow {
  id: string;
  first_name: string;
  last_name: string | null;
  phone_number: string;
  email: string | null;
  city: string | null;
  photo_uri: string | null;
  phone_verified: number;
  preferred_language: string;
  status: 'ACTIVE' | 'SUSPENDED' | 'DELETED';
  pseudo: string | null;
  identity_verified: number;
  created_at: string;
  updated_at: string;
  active_reseau_identity_id: string | null;
  simulator_last_settings: string | null;
  origin_tag: string | null;
  latitude: number | null;
  longitude: number | null;
  expo_push_token: string | null;
  password_hash: string | null;
  payout_phone_number: string | null;
  payout_network: string | null;
}

/** The row of each table. */
export interface Tables {
  article_batch_productions: ArticleBatchProductionRow;
  article_besoins: ArticleBesoinRow;
  article_categories: ArticleCategoryRow;
  article_charge_allocations: ArticleChargeAllocationRow;
  article_components: ArticleComponentRow;
  article_custom_fields: ArticleCustomFieldRow;
  article_external_contents: ArticleExternalContentRow;
  article_history: ArticleHistoryRow;
  article_real_loss_observations: ArticleRealLossObservationRow;
  article_service_targets: ArticleServiceTargetRow;
  article_supplier_links: ArticleSupplierLinkRow;
  article_unit_cost: ArticleUnitCostRow;
  article_unit_cost_history: ArticleUnitCostHistoryRow;
  article_yield_observations: ArticleYieldObservationRow;
  articles: ArticleRow;
  audit_log: AuditLogRow;
  business_calendar_events: BusinessCalendarEventRow;
  business_permissions_cache: BusinessPermissionsCacheRow;
  business_settings: BusinessSettingsRow;
  business_trust_level_snapshots: BusinessTrustLevelSnapshotRow;
  business_users: BusinessUserRow;
  businesses: BusinessRow;
  change_dues: ChangeDueRow;
  change_returns: ChangeReturnRow;
  component_cost_history: ComponentCostHistoryRow;
  customer_debts: CustomerDebtRow;
  customer_notes: CustomerNoteRow;
  customers: CustomerRow;
  economic_components: EconomicComponentRow;
  economic_observations: EconomicObservationRow;
  economic_simulations: EconomicSimulationRow;
  engine_settings_cache: EngineSettingsCacheRow;
  estimator_accuracy_log: EstimatorAccuracyLogRow;
  expense_categories: ExpenseCategoryRow;
  expenses: ExpenseRow;
  favorites: FavoriteRow;
  financial_movements: FinancialMovementRow;
  notifications: NotificationRow;
  opportunities: OpportunityRow;
  opportunity_items: OpportunityItemRow;
  quote_items: QuoteItemRow;
  quotes: QuoteRow;
  reappro_orders: ReapproOrderRow;
  receipts: ReceiptRow;
  reminders: ReminderRow;
  reservation_contracts: ReservationContractRow;
  sale_items: SaleItemRow;
  sale_payments: SalePaymentRow;
  sales: SaleRow;
  schema_meta: SchemaMetaRow;
  stock_movements: StockMovementRow;
  sync_queue: SyncQueueRow;
  user_devices: UserDeviceRow;
  users: UserRow;
}

/** The columns of each table that name a user, foreign key or not. */
export const USER_COLUMNS: Partial<Record<keyof Tables, readonly string[]>> = {
  article_besoins: ['created_by_user_id'],
  article_custom_fields: ['created_by_user_id'],
  article_external_contents: ['created_by_user_id'],
  article_history: ['changed_by_user_id'],
  article_supplier_links: ['created_by_user_id'],
  articles: ['created_by_user_id'],
  audit_log: ['user_id'],
  business_calendar_events: ['created_by_user_id'],
  business_permissions_cache: ['user_id'],
  business_users: ['user_id'],
  businesses: ['owner_user_id'],
  change_dues: ['created_by_user_id'],
  change_returns: ['created_by_user_id'],
  customer_debts: ['created_by_user_id'],
  customer_notes: ['created_by_user_id'],
  customers: ['created_by_user_id'],
  expenses: ['created_by_user_id'],
  financial_movements: ['created_by_user_id'],
  notifications: ['user_id'],
  opportunities: ['created_by_user_id'],
  quotes: ['created_by_user_id'],
  reappro_orders: ['created_by_user_id'],
  receipts: ['created_by_user_id'],
  sale_payments: ['created_by_user_id'],
  sales: ['created_by_user_id'],
  stock_movements: ['created_by_user_id'],
  user_devices: ['user_id'],
};

/** Those that hold numbers; all others hold text. */
export const NUMBER_COLUMNS: Partial<Record<keyof Tables, readonly string[]>> = {
  article_batch_productions: ['total_cost', 'quantity_produced'],
  article_charge_allocations: ['allocated_amount', 'quantity'],
  article_components: ['quantity_per_unit'],
  article_custom_fields: ['display_order'],
  article_history: [
    'selling_price',
    'low_stock_threshold',
    'requires_date',
    'requires_time',
    'requires_gps',
    'requires_people_count',
    'requires_duration',
    'requires_comment',
  ],
  article_real_loss_observations: ['quantity_obtained', 'quantity_really_used'],
  article_service_targets: ['target_monthly_income', 'estimated_monthly_count'],
  article_supplier_links: ['packaging_ratio'],
  article_unit_cost: ['unit_cost_value', 'last_quantity_obtained'],
  article_unit_cost_history: ['old_value', 'new_value'],
  article_yield_observations: ['quantity_bought', 'quantity_usable', 'quantity_lost'],
  articles: [
    'selling_price',
    'low_stock_threshold',
    'boutique_visible',
    'requires_date',
    'requires_time',
    'requires_gps',
    'requires_people_count',
    'requires_duration',
    'requires_comment',
    'price_loss_acknowledged',
    'price_loss_acknowledged_price',
    'reservation_price',
    'cancellation_refund_percentage',
    'cancellation_delay_hours',
    'service_duration_minutes',
    'deposit_startup_enabled',
  ],
  audit_log: ['chain_sequence'],
  business_calendar_events: ['is_blocking'],
  business_permissions_cache: ['is_owner'],
  business_settings: [
    'allow_custom_sale_price',
    'enable_negative_stock',
    'low_stock_threshold',
    'enable_debts',
    'enable_change_due_tracking',
  ],
  business_trust_level_snapshots: ['level'],
  businesses: [
    'timezone_offset_minutes',
    'latitude',
    'longitude',
    'boutique_active',
    'link_expenses_to_cash',
    'online_order_count',
    'referencing_active',
    'mobile_mode_enabled',
    'mobile_availability',
    'mobile_latitude',
    'mobile_longitude',
  ],
  change_dues: ['amount_due', 'amount_returned', 'remaining_due'],
  change_returns: ['amount'],
  component_cost_history: ['unit_cost'],
  customer_debts: ['original_amount', 'remaining_amount'],
  economic_observations: ['rule_version', 'severity', 'is_new'],
  engine_settings_cache: ['value'],
  estimator_accuracy_log: ['predicted_value', 'observed_value', 'deviation'],
  expenses: ['amount'],
  financial_movements: ['amount'],
  notifications: ['is_read'],
  opportunities: ['latitude', 'longitude', 'price_amount'],
  opportunity_items: ['price_amount', 'quantity', 'original_price'],
  quote_items: ['quantity', 'unit_price', 'discount', 'line_total', 'is_cancelled'],
  quotes: ['subtotal', 'discount_total', 'total_amount'],
  reappro_orders: ['expected_quantity', 'unit_price', 'delivered_quantity'],
  reservation_contracts: ['version', 'refund_percentage', 'delay_hours'],
  sale_items: ['quantity', 'unit_price', 'line_total'],
  sale_payments: ['amount'],
  sales: ['total_amount', 'paid_amount', 'remaining_amount'],
  stock_movements: ['quantity'],
  sync_queue: ['retry_count'],
  users: ['phone_verified', 'identity_verified', 'latitude', 'longitude'],
};

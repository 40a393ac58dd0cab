/*
 * Lists, version by version, the SQL that takes an older database through schema versions 2 to 48.
 * A step is either a plain statement or comes from `addColumns` and `rebuild`, which write the SQL
 * for new columns and for a table whose definition changes as a whole. Later entries build on
 * earlier ones, so their order counts: 40 adds a column to the table that 39 creates, 44 extends
 * one from 41, and 45 and 47 extend tables from 44. Even a table that is dropped again keeps its
 * entry: 28 creates `activity_log` and 29 removes it.
 */
import { addColumns, type Migration, rebuild } from './steps';

/**
 * The keys are data, not labels: version 7 looks for them in `expense_categories.name`, so
 * translating or respelling one here would leave its rows without a code. A row named 'Eau' whose
 * `default_code` is still null gets 'WATER'; one that was renamed to something else matches
 * nothing and stays null, and one that has a code keeps it. No business is named in the condition,
 * so the rows of all businesses are filled at once. Name and code go into the SQL between single
 * quotes as they stand, which works because none of them contains an apostrophe.
 */
const DEFAULT_EXPENSE_CODES = {
  'Achat de marchandises': 'GOODS_PURCHASE',
  Transport: 'TRANSPORT',
  Électricité: 'ELECTRICITY',
  Eau: 'WATER',
  Internet: 'INTERNET',
  Loyer: 'RENT',
  Salaire: 'SALARY',
  Entretien: 'MAINTENANCE',
  Divers: 'MISC',
};

/**
 * Within an entry the steps depend on their order too: version 7 adds `default_code` before its
 * updates fill it, and versions 3 and 4 create their indexes after `rebuild`, since an index goes
 * with the table it was made on. SQLite adds a NOT NULL column only with a default other than
 * null, and rows already there take that default: after 14 each existing user has `phone_verified`
 * 1. Version 36 sets `link_expenses_to_cash` to 1 in the rows of that moment, while the column
 * default from 24 stays 0. The unique index of 22 can be made only if no pair of business and user
 * occurs twice.
 */
export const MIGRATIONS_2_TO_48: Migration[] = [
  { version: 2, steps: addColumns('articles', 'description TEXT') },
  {
    version: 3,
    steps: [
      rebuild(
        'expenses',
        `
          id TEXT PRIMARY KEY NOT NULL,
          business_id TEXT NOT NULL REFERENCES businesses(id),
          category_id TEXT REFERENCES expense_categories(id),
          expense_date TEXT NOT NULL,
          amount REAL NOT NULL CHECK (amount > 0),
          description TEXT NOT NULL,
          expense_status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (expense_status IN ('ACTIVE', 'CANCELLED')),
          receipt_reference TEXT,
          notes TEXT,
          created_by_user_id TEXT NOT NULL REFERENCES users(id),
          created_at TEXT NOT NULL,
          updated_at TEXT NOT NULL
        `,
      ),
      'CREATE INDEX IF NOT EXISTS idx_expenses_business ON expenses(business_id)',
      'CREATE INDEX IF NOT EXISTS idx_expenses_category ON expenses(category_id)',
    ],
  },
  {
    version: 4,
    steps: [
      ...addColumns('articles', 'low_stock_threshold REAL'),
      rebuild(
        'stock_movements',
        `
          id TEXT PRIMARY KEY NOT NULL,
          business_id TEXT NOT NULL REFERENCES businesses(id),
          article_id TEXT NOT NULL REFERENCES articles(id),
          movement_date TEXT NOT NULL,
          movement_type TEXT NOT NULL CHECK (movement_type IN ('INITIAL_STOCK', 'SALE', 'RESTOCK', 'CORRECTION', 'SALE_CANCELLATION')),
          direction TEXT NOT NULL CHECK (direction IN ('IN', 'OUT')),
          quantity REAL NOT NULL CHECK (quantity >= 0),
          source_entity_type TEXT NOT NULL CHECK (source_entity_type IN ('ARTICLE', 'SALE_ITEM', 'RESTOCK', 'STOCK_CORRECTION')),
          source_entity_id TEXT NOT NULL,
          movement_status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (movement_status IN ('ACTIVE', 'CANCELLED')),
          notes TEXT,
          created_by_user_id TEXT NOT NULL REFERENCES users(id),
          created_at TEXT NOT NULL
        `,
      ),
      'CREATE INDEX IF NOT EXISTS idx_stock_movements_business ON stock_movements(business_id)',
      'CREATE INDEX IF NOT EXISTS idx_stock_movements_article ON stock_movements(article_id)',
      'CREATE INDEX IF NOT EXISTS idx_stock_movements_source ON stock_movements(source_entity_type, source_entity_id)',
    ],
  },
  { version: 5, steps: addColumns('businesses', 'phone_number TEXT', 'address TEXT', 'city TEXT') },
  { version: 6, steps: addColumns('businesses', 'logo_uri TEXT') },
  {
    version: 7,
    steps: [
      ...addColumns('expense_categories', 'default_code TEXT'),
      ...Object.entries(DEFAULT_EXPENSE_CODES).map(
        ([name, code]) =>
          `UPDATE expense_categories SET default_code = '${code}' WHERE default_code IS NULL AND name = '${name}'`,
      ),
    ],
  },
  { version: 8, steps: addColumns('businesses', 'custom_receipt_message TEXT') },
  {
    version: 9,
    steps: [
      `CREATE TABLE IF NOT EXISTS quotes (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        quote_number TEXT NOT NULL,
        customer_id TEXT REFERENCES customers(id),
        customer_name TEXT,
        customer_phone TEXT,
        quote_date TEXT NOT NULL,
        valid_until TEXT,
        status TEXT NOT NULL DEFAULT 'DRAFT' CHECK (status IN ('DRAFT', 'SENT', 'ACCEPTED', 'REFUSED', 'EXPIRED')),
        subtotal REAL NOT NULL DEFAULT 0,
        discount_total REAL NOT NULL DEFAULT 0,
        total_amount REAL NOT NULL DEFAULT 0,
        comment TEXT,
        terms TEXT,
        converted_sale_id TEXT REFERENCES sales(id),
        created_by_user_id TEXT NOT NULL REFERENCES users(id),
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      `CREATE TABLE IF NOT EXISTS quote_items (
        id TEXT PRIMARY KEY NOT NULL,
        quote_id TEXT NOT NULL REFERENCES quotes(id),
        article_id TEXT NOT NULL REFERENCES articles(id),
        article_name TEXT NOT NULL,
        article_type TEXT NOT NULL CHECK (article_type IN ('PRODUCT', 'SERVICE')),
        quantity REAL NOT NULL CHECK (quantity > 0),
        unit_price REAL NOT NULL,
        discount REAL NOT NULL DEFAULT 0,
        line_total REAL NOT NULL,
        created_at TEXT NOT NULL
      )`,
    ],
  },
  { version: 10, steps: addColumns('user_devices', 'device_brand TEXT', 'device_model TEXT') },
  { version: 11, steps: addColumns('businesses', 'timezone_offset_minutes INTEGER') },
  {
    version: 12,
    steps: addColumns('businesses', 'opening_time TEXT', 'closing_time TEXT', 'open_days TEXT'),
  },
  { version: 13, steps: addColumns('users', 'city TEXT') },
  { version: 14, steps: addColumns('users', 'phone_verified INTEGER NOT NULL DEFAULT 1') },
  { version: 15, steps: addColumns('businesses', 'latitude REAL', 'longitude REAL') },
  {
    version: 16,
    steps: [
      ...addColumns('businesses', 'boutique_active INTEGER NOT NULL DEFAULT 0', 'boutique_slug TEXT'),
      ...addColumns('articles', 'boutique_visible INTEGER NOT NULL DEFAULT 1'),
    ],
  },
  { version: 17, steps: addColumns('businesses', 'boutique_description TEXT') },
  { version: 18, steps: addColumns('articles', 'photo_uri TEXT') },
  { version: 19, steps: addColumns('users', 'active_reseau_identity_id TEXT') },
  { version: 20, steps: addColumns('users', 'simulator_last_settings TEXT') },
  {
    version: 21,
    steps: [...addColumns('businesses', 'origin_tag TEXT'), ...addColumns('users', 'origin_tag TEXT')],
  },
  {
    version: 22,
    steps: [
      'CREATE UNIQUE INDEX IF NOT EXISTS idx_business_users_unique ON business_users(business_id, user_id)',
    ],
  },
  { version: 23, steps: addColumns('users', 'latitude REAL', 'longitude REAL') },
  { version: 24, steps: addColumns('businesses', 'link_expenses_to_cash INTEGER NOT NULL DEFAULT 0') },
  {
    version: 25,
    steps: addColumns(
      'businesses',
      'referred_by_code_id TEXT',
      'online_order_count INTEGER NOT NULL DEFAULT 0',
      'referencing_active INTEGER NOT NULL DEFAULT 0',
    ),
  },
  { version: 26, steps: addColumns('businesses', 'identity_id TEXT') },
  { version: 27, steps: addColumns('sales', 'source_message_id TEXT') },
  {
    version: 28,
    steps: [
      `CREATE TABLE IF NOT EXISTS activity_log (
        id TEXT PRIMARY KEY,
        business_id TEXT NOT NULL,
        user_id TEXT NOT NULL,
        actor_name TEXT NOT NULL,
        action_type TEXT NOT NULL,
        description TEXT NOT NULL,
        created_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_activity_log_business ON activity_log(business_id, created_at DESC)',
    ],
  },
  { version: 29, steps: ['DROP TABLE IF EXISTS activity_log'] },
  { version: 30, steps: addColumns('businesses', 'activity_specialty TEXT') },
  { version: 31, steps: addColumns('audit_log', 'chain_sequence INTEGER', 'chain_hash TEXT') },
  { version: 32, steps: addColumns('users', 'expo_push_token TEXT') },
  {
    version: 33,
    steps: addColumns(
      'articles',
      'requires_date INTEGER NOT NULL DEFAULT 0',
      'requires_time INTEGER NOT NULL DEFAULT 0',
      'requires_gps INTEGER NOT NULL DEFAULT 0',
      'requires_people_count INTEGER NOT NULL DEFAULT 0',
      'requires_duration INTEGER NOT NULL DEFAULT 0',
      'requires_comment INTEGER NOT NULL DEFAULT 0',
    ),
  },
  { version: 34, steps: addColumns('articles', 'available_colors TEXT', 'available_sizes TEXT') },
  {
    version: 35,
    steps: addColumns(
      'businesses',
      'facebook_url TEXT',
      'instagram_url TEXT',
      'tiktok_url TEXT',
      'whatsapp_url TEXT',
      'telegram_url TEXT',
    ),
  },
  { version: 36, steps: ['UPDATE businesses SET link_expenses_to_cash = 1'] },
  { version: 37, steps: addColumns('users', 'password_hash TEXT') },
  {
    version: 38,
    steps: addColumns(
      'businesses',
      "certification_status TEXT NOT NULL DEFAULT 'NONE'",
      'certification_requested_at TEXT',
      'certification_reviewed_at TEXT',
      'certification_rejection_reason TEXT',
    ),
  },
  {
    version: 39,
    steps: [
      `CREATE TABLE IF NOT EXISTS economic_observations (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        source_engine TEXT NOT NULL,
        rule_id TEXT NOT NULL,
        rule_version INTEGER NOT NULL DEFAULT 1,
        observation_type TEXT NOT NULL CHECK (observation_type IN ('FACT', 'ANOMALY', 'OPPORTUNITY', 'RISK', 'FORECAST')),
        severity INTEGER NOT NULL DEFAULT 0 CHECK (severity BETWEEN 0 AND 100),
        confidence TEXT NOT NULL DEFAULT 'MEDIUM' CHECK (confidence IN ('LOW', 'MEDIUM', 'HIGH')),
        target TEXT,
        payload TEXT,
        explanation_chain TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'RESOLVED', 'ACKNOWLEDGED')),
        first_observed_at TEXT NOT NULL,
        last_confirmed_at TEXT NOT NULL,
        resolved_at TEXT
      )`,
      'CREATE INDEX IF NOT EXISTS idx_economic_observations_business_status ON economic_observations(business_id, status)',
    ],
  },
  {
    version: 40,
    steps: addColumns('economic_observations', 'is_new INTEGER NOT NULL DEFAULT 1 CHECK (is_new IN (0, 1))'),
  },
  {
    version: 41,
    steps: [
      `CREATE TABLE IF NOT EXISTS economic_components (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        name TEXT NOT NULL,
        unit_of_measure TEXT NOT NULL DEFAULT 'UNIT',
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      `CREATE TABLE IF NOT EXISTS component_cost_history (
        id TEXT PRIMARY KEY NOT NULL,
        component_id TEXT NOT NULL REFERENCES economic_components(id),
        unit_cost REAL NOT NULL,
        effective_from TEXT NOT NULL,
        source TEXT NOT NULL DEFAULT 'MANUAL' CHECK (source IN ('MANUAL', 'PURCHASE')),
        confidence TEXT NOT NULL DEFAULT 'MEDIUM' CHECK (confidence IN ('LOW', 'MEDIUM', 'HIGH')),
        created_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_component_cost_history_component ON component_cost_history(component_id, effective_from)',
      `CREATE TABLE IF NOT EXISTS article_components (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        component_id TEXT NOT NULL REFERENCES economic_components(id),
        quantity_per_unit REAL NOT NULL,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_components_article ON article_components(article_id)',
      `CREATE TABLE IF NOT EXISTS article_yield_observations (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        component_id TEXT NOT NULL REFERENCES economic_components(id),
        quantity_bought REAL NOT NULL,
        quantity_usable REAL NOT NULL,
        quantity_lost REAL NOT NULL DEFAULT 0,
        observed_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_yield_article ON article_yield_observations(article_id)',
      `CREATE TABLE IF NOT EXISTS economic_simulations (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        article_id TEXT REFERENCES articles(id),
        label TEXT,
        input_overrides TEXT NOT NULL,
        computed_result TEXT NOT NULL,
        created_at TEXT NOT NULL
      )`,
      `CREATE TABLE IF NOT EXISTS estimator_accuracy_log (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        estimator_id TEXT NOT NULL,
        predicted_value REAL NOT NULL,
        observed_value REAL,
        deviation REAL,
        recorded_at TEXT NOT NULL
      )`,
    ],
  },
  {
    version: 42,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_batch_productions (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        total_cost REAL NOT NULL,
        quantity_produced REAL NOT NULL,
        produced_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_batch_productions_article ON article_batch_productions(article_id, produced_at)',
    ],
  },
  {
    version: 43,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_service_targets (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL UNIQUE REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        target_monthly_income REAL NOT NULL,
        estimated_monthly_count REAL NOT NULL,
        updated_at TEXT NOT NULL
      )`,
    ],
  },
  {
    version: 44,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_unit_cost (
        article_id TEXT PRIMARY KEY NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        unit_cost_value REAL NOT NULL,
        precision_level TEXT NOT NULL DEFAULT 'INITIAL' CHECK (precision_level IN ('INITIAL', 'REFINED', 'DETAILED', 'ENRICHED', 'OBSERVED', 'CONFIRMED')),
        updated_at TEXT NOT NULL
      )`,
      `CREATE TABLE IF NOT EXISTS article_unit_cost_history (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        old_value REAL,
        new_value REAL NOT NULL,
        reason_code TEXT NOT NULL CHECK (reason_code IN ('INITIAL_ESTIMATE', 'INGREDIENT_PRICE_CHANGE', 'NEW_QUANTITY', 'NEW_LOSS_OBSERVED', 'CHARGE_ADDED', 'NEW_METHOD', 'MANUAL_CORRECTION')),
        reason_detail TEXT,
        recorded_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_unit_cost_history_article ON article_unit_cost_history(article_id, recorded_at)',
      ...addColumns(
        'article_yield_observations',
        "loss_category TEXT NOT NULL DEFAULT 'TRANSFORMATION' CHECK (loss_category IN ('TRANSFORMATION', 'STOCKAGE', 'COMMERCIALE', 'EXCEPTIONNELLE'))",
      ),
      `CREATE TABLE IF NOT EXISTS article_charge_allocations (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        charge_label TEXT NOT NULL,
        allocation_method TEXT NOT NULL CHECK (allocation_method IN ('PER_UNIT_SOLD', 'PER_BATCH', 'MANUAL_AMOUNT')),
        allocated_amount REAL NOT NULL,
        created_at TEXT NOT NULL
      )`,
    ],
  },
  { version: 45, steps: addColumns('article_charge_allocations', 'quantity REAL', 'unit_of_measure TEXT') },
  {
    version: 46,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_real_loss_observations (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        quantity_obtained REAL NOT NULL,
        quantity_really_used REAL NOT NULL,
        loss_category TEXT CHECK (loss_category IN ('TRANSFORMATION', 'STOCKAGE', 'COMMERCIALE', 'EXCEPTIONNELLE')),
        observed_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_real_loss_article ON article_real_loss_observations(article_id, observed_at)',
    ],
  },
  { version: 47, steps: addColumns('article_unit_cost', 'last_quantity_obtained REAL') },
  { version: 48, steps: addColumns('businesses', 'certification_reviewed_by TEXT') },
];

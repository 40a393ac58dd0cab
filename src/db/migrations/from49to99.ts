import { addColumns, dropColumn, finishRebuild, type Migration, rebuild } from './steps';

export const MIGRATIONS_49_TO_99: Migration[] = [
  {
    version: 49,
    steps: [
      `CREATE TABLE IF NOT EXISTS opportunities (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        type TEXT NOT NULL CHECK (type IN ('EVENT', 'PROMOTION', 'SPECIAL_SALE', 'APPOINTMENT', 'OPPORTUNITY', 'OTHER')),
        title TEXT NOT NULL,
        description TEXT,
        date_start TEXT,
        date_end TEXT,
        time_start TEXT,
        time_end TEXT,
        location_type TEXT NOT NULL DEFAULT 'MY_BUSINESS' CHECK (location_type IN ('MY_BUSINESS', 'OTHER')),
        location_name TEXT,
        location_address TEXT,
        latitude REAL,
        longitude REAL,
        price_type TEXT NOT NULL DEFAULT 'FREE' CHECK (price_type IN ('FREE', 'PAID')),
        price_amount REAL,
        action_type TEXT NOT NULL CHECK (action_type IN ('VOIR', 'COMMANDER', 'DEMANDER', 'CONTACTER')),
        linked_article_id TEXT REFERENCES articles(id),
        image_uri TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('UPCOMING', 'ACTIVE', 'ENDED', 'EXHAUSTED', 'CANCELLED')),
        created_by_user_id TEXT NOT NULL REFERENCES users(id),
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_opportunities_business ON opportunities(business_id, status)',
    ],
  },
  {
    version: 50,
    steps: [
      `CREATE TABLE IF NOT EXISTS opportunity_items (
        id TEXT PRIMARY KEY NOT NULL,
        opportunity_id TEXT NOT NULL REFERENCES opportunities(id),
        article_id TEXT NOT NULL REFERENCES articles(id),
        article_name TEXT NOT NULL,
        price_amount REAL NOT NULL,
        quantity REAL,
        image_uri TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_opportunity_items_opportunity ON opportunity_items(opportunity_id)',
    ],
  },
  { version: 51, steps: addColumns('opportunity_items', "status TEXT NOT NULL DEFAULT 'ACTIVE'") },
  { version: 52, steps: addColumns('opportunity_items', 'original_price REAL') },
  {
    version: 53,
    steps: addColumns(
      'businesses',
      'mobile_mode_enabled INTEGER NOT NULL DEFAULT 0',
      'mobile_availability INTEGER NOT NULL DEFAULT 0',
      'mobile_latitude REAL',
      'mobile_longitude REAL',
      'mobile_position_updated_at TEXT',
    ),
  },
  {
    version: 54,
    steps: [
      `CREATE TABLE IF NOT EXISTS favorites (
        id TEXT PRIMARY KEY NOT NULL,
        owner_id TEXT NOT NULL,
        owner_type TEXT NOT NULL DEFAULT 'USER' CHECK (owner_type IN ('USER', 'BUSINESS')),
        entity_type TEXT NOT NULL CHECK (entity_type IN ('ARTICLE', 'BUSINESS')),
        entity_id TEXT NOT NULL,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'CANCELLED')),
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL,
        UNIQUE (owner_id, owner_type, entity_type, entity_id)
      )`,
      'CREATE INDEX IF NOT EXISTS idx_favorites_owner ON favorites(owner_id, owner_type, status)',
    ],
  },
  {
    version: 55,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_service_settings (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL UNIQUE,
        business_id TEXT NOT NULL,
        duration_minutes REAL,
        hourly_rate REAL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_service_settings_article ON article_service_settings(article_id)',
    ],
  },
  {
    version: 56,
    steps: [
      rebuild(
        'business_users',
        `
          id TEXT PRIMARY KEY NOT NULL,
          business_id TEXT NOT NULL REFERENCES businesses(id),
          user_id TEXT NOT NULL REFERENCES users(id),
          role TEXT NOT NULL DEFAULT 'OWNER' CHECK (role IN ('OWNER', 'MANAGER', 'SELLER', 'CASHIER', 'ACCOUNTANT', 'DELIVERY')),
          status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'INACTIVE')),
          created_at TEXT NOT NULL,
          updated_at TEXT NOT NULL
        `,
      ),
      'CREATE INDEX IF NOT EXISTS idx_business_users_business ON business_users(business_id)',
      'CREATE INDEX IF NOT EXISTS idx_business_users_user ON business_users(user_id)',
      'CREATE UNIQUE INDEX IF NOT EXISTS idx_business_users_unique ON business_users(business_id, user_id)',
    ],
  },
  { version: 57, steps: addColumns('users', 'payout_phone_number TEXT', 'payout_network TEXT') },
  {
    version: 58,
    steps: [
      ...addColumns('sales', 'order_id TEXT'),
      rebuild(
        'sale_payments',
        `
          id TEXT PRIMARY KEY NOT NULL,
          business_id TEXT NOT NULL REFERENCES businesses(id),
          sale_id TEXT NOT NULL REFERENCES sales(id),
          amount REAL NOT NULL CHECK (amount > 0),
          payment_method TEXT NOT NULL CHECK (payment_method IN ('CASH', 'MOBILE_MONEY', 'BANK_TRANSFER', 'OTHER', 'SORIMO_ONLINE')),
          payment_date TEXT NOT NULL,
          notes TEXT,
          created_by_user_id TEXT NOT NULL REFERENCES users(id),
          created_at TEXT NOT NULL
        `,
      ),
    ],
  },
  {
    version: 59,
    steps: [
      `CREATE TABLE IF NOT EXISTS customer_notes (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        customer_id TEXT NOT NULL REFERENCES customers(id),
        title TEXT NOT NULL,
        category TEXT,
        content TEXT NOT NULL,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT NOT NULL REFERENCES users(id),
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_customer_notes_customer ON customer_notes(customer_id)',
    ],
  },
  { version: 60, steps: addColumns('users', 'photo_uri TEXT') },
  {
    version: 61,
    steps: addColumns(
      'articles',
      'price_loss_acknowledged INTEGER NOT NULL DEFAULT 0',
      'price_loss_acknowledged_reason TEXT',
      'price_loss_acknowledged_price REAL',
    ),
  },
  {
    version: 62,
    steps: [
      ...addColumns(
        'article_charge_allocations',
        "status TEXT NOT NULL DEFAULT 'ACTIVE'",
        'superseded_by TEXT',
        'updated_at TEXT',
      ),
      'UPDATE article_charge_allocations SET updated_at = created_at WHERE updated_at IS NULL',
    ],
  },
  {
    version: 63,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_history (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        name TEXT NOT NULL,
        selling_price REAL NOT NULL,
        description TEXT,
        unit_of_measure TEXT,
        low_stock_threshold REAL,
        requires_date INTEGER,
        requires_time INTEGER,
        requires_gps INTEGER,
        requires_people_count INTEGER,
        requires_duration INTEGER,
        requires_comment INTEGER,
        available_colors TEXT,
        available_sizes TEXT,
        category_id TEXT,
        changed_by_user_id TEXT,
        changed_at TEXT NOT NULL,
        created_at TEXT NOT NULL
      )`,
    ],
  },
  {
    version: 64,
    steps: [
      `CREATE TABLE IF NOT EXISTS business_trust_level_snapshots (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        level INTEGER NOT NULL,
        signals TEXT NOT NULL,
        computed_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_trust_snapshots_business ON business_trust_level_snapshots(business_id, computed_at)',
    ],
  },
  {
    version: 65,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_external_contents (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        url TEXT NOT NULL,
        content_type TEXT NOT NULL,
        provider TEXT NOT NULL,
        title TEXT,
        thumbnail_uri TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_external_contents_article ON article_external_contents(article_id, status)',
    ],
  },
  {
    version: 66,
    steps: [
      `CREATE TABLE IF NOT EXISTS business_calendar_events (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        event_date TEXT NOT NULL,
        start_time TEXT NOT NULL,
        end_time TEXT NOT NULL,
        title TEXT NOT NULL,
        source_type TEXT NOT NULL DEFAULT 'MANUAL',
        source_order_id TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_business_calendar_events_business_date ON business_calendar_events(business_id, event_date, status)',
    ],
  },
  { version: 67, steps: addColumns('business_calendar_events', 'is_blocking INTEGER NOT NULL DEFAULT 0') },
  { version: 68, steps: addColumns('articles', 'reservation_price REAL') },
  {
    version: 69,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_custom_fields (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        label TEXT NOT NULL,
        display_order INTEGER NOT NULL DEFAULT 0,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_custom_fields_article ON article_custom_fields(article_id, status, display_order)',
    ],
  },
  {
    version: 70,
    steps: [
      ...addColumns('articles', 'cancellation_refund_percentage REAL', 'cancellation_delay_hours REAL'),
      `CREATE TABLE IF NOT EXISTS reservation_contracts (
        id TEXT PRIMARY KEY NOT NULL,
        order_id TEXT NOT NULL REFERENCES orders(id),
        version INTEGER NOT NULL DEFAULT 1,
        refund_percentage REAL NOT NULL,
        delay_hours REAL NOT NULL,
        accepted_at TEXT NOT NULL,
        superseded_at TEXT
      )`,
      'CREATE INDEX IF NOT EXISTS idx_reservation_contracts_order ON reservation_contracts(order_id)',
    ],
  },
  { version: 71, steps: addColumns('articles', 'service_duration_minutes REAL') },
  { version: 72, steps: addColumns('businesses', 'weekly_hours TEXT') },
  { version: 73, steps: addColumns('businesses', 'charter_version TEXT', 'charter_accepted_at TEXT') },
  { version: 74, steps: addColumns('businesses', 'visage TEXT') },
  { version: 75, steps: addColumns('businesses', 'extra_phone_numbers TEXT') },
  {
    version: 76,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_supplier_links (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        supplier_business_id TEXT NOT NULL REFERENCES businesses(id),
        supplier_article_id TEXT,
        supplier_article_label TEXT,
        packaging_ratio INTEGER,
        packaging_unit_label TEXT,
        availability TEXT NOT NULL DEFAULT 'INCONNU' CHECK (availability IN ('OUI', 'NON', 'INCONNU')),
        availability_checked_at TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_article ON article_supplier_links(article_id, status)',
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_business ON article_supplier_links(business_id, status)',
      `CREATE TABLE IF NOT EXISTS reappro_orders (
        id TEXT PRIMARY KEY NOT NULL,
        business_id TEXT NOT NULL REFERENCES businesses(id),
        article_id TEXT NOT NULL REFERENCES articles(id),
        supplier_link_id TEXT REFERENCES article_supplier_links(id),
        network_interaction_id TEXT,
        network_order_id TEXT,
        expected_quantity REAL NOT NULL,
        unit_label TEXT,
        unit_price REAL,
        stock_update_status TEXT NOT NULL DEFAULT 'EN_ATTENTE' CHECK (stock_update_status IN ('EN_ATTENTE', 'RAPPELE', 'MIS_A_JOUR', 'IGNORE')),
        expense_id TEXT,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_reappro_orders_business ON reappro_orders(business_id, stock_update_status, status)',
      'CREATE INDEX IF NOT EXISTS idx_reappro_orders_article ON reappro_orders(article_id, status)',
    ],
  },
  { version: 77, steps: addColumns('businesses', 'country_code TEXT') },
  {
    version: 79,
    steps: [
      rebuild(
        'article_unit_cost_history',
        `
          id TEXT PRIMARY KEY NOT NULL,
          article_id TEXT NOT NULL REFERENCES articles(id),
          old_value REAL,
          new_value REAL NOT NULL,
          reason_code TEXT NOT NULL CHECK (reason_code IN ('INITIAL_ESTIMATE', 'INGREDIENT_PRICE_CHANGE', 'NEW_QUANTITY', 'NEW_LOSS_OBSERVED', 'CHARGE_ADDED', 'NEW_METHOD', 'MANUAL_CORRECTION', 'REAPPRO_DELIVERY')),
          reason_detail TEXT,
          recorded_at TEXT NOT NULL
        `,
      ),
      'CREATE INDEX IF NOT EXISTS idx_unit_cost_history_article ON article_unit_cost_history(article_id, recorded_at)',
    ],
  },
  {
    version: 80,
    steps: [
      `CREATE TABLE IF NOT EXISTS article_besoins (
        id TEXT PRIMARY KEY NOT NULL,
        article_id TEXT NOT NULL REFERENCES articles(id),
        business_id TEXT NOT NULL REFERENCES businesses(id),
        name TEXT NOT NULL,
        status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
        created_by_user_id TEXT,
        created_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      )`,
      'CREATE INDEX IF NOT EXISTS idx_article_besoins_article ON article_besoins(article_id, status)',
      finishRebuild('article_supplier_links'),
      ...addColumns('article_supplier_links', 'besoin_id TEXT REFERENCES article_besoins(id)'),
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_besoin ON article_supplier_links(besoin_id, status)',
      ...addColumns('reappro_orders', 'besoin_id TEXT REFERENCES article_besoins(id)'),
    ],
  },
  {
    version: 81,
    steps: [
      ...addColumns(
        'quotes',
        'linked_article_id TEXT REFERENCES articles(id)',
        "visibility TEXT NOT NULL DEFAULT 'PRIVATE' CHECK (visibility IN ('PRIVATE', 'LINKED', 'PUBLISHED'))",
      ),
      'CREATE INDEX IF NOT EXISTS idx_quotes_linked_article ON quotes(linked_article_id)',
    ],
  },
  { version: 82, steps: ["UPDATE quotes SET visibility = 'PRIVATE' WHERE visibility = 'LINKED'"] },
  {
    version: 83,
    steps: [
      rebuild(
        'quote_items',
        `
          id TEXT PRIMARY KEY NOT NULL,
          quote_id TEXT NOT NULL REFERENCES quotes(id),
          article_id TEXT REFERENCES articles(id),
          article_name TEXT NOT NULL,
          article_type TEXT NOT NULL CHECK (article_type IN ('PRODUCT', 'SERVICE', 'RESOURCE')),
          quantity REAL NOT NULL CHECK (quantity > 0),
          unit_price REAL NOT NULL,
          discount REAL NOT NULL DEFAULT 0,
          line_total REAL NOT NULL,
          created_at TEXT NOT NULL
        `,
      ),
      rebuild(
        'article_supplier_links',
        `
          id TEXT PRIMARY KEY NOT NULL,
          article_id TEXT REFERENCES articles(id),
          quote_item_id TEXT REFERENCES quote_items(id),
          business_id TEXT NOT NULL REFERENCES businesses(id),
          besoin_id TEXT,
          supplier_business_id TEXT NOT NULL REFERENCES businesses(id),
          supplier_article_id TEXT,
          supplier_article_label TEXT,
          packaging_ratio INTEGER,
          packaging_unit_label TEXT,
          availability TEXT NOT NULL DEFAULT 'INCONNU' CHECK (availability IN ('OUI', 'NON', 'INCONNU')),
          availability_checked_at TEXT,
          commission_program_id TEXT,
          commission_link_token TEXT,
          status TEXT NOT NULL DEFAULT 'ACTIVE' CHECK (status IN ('ACTIVE', 'ARCHIVED')),
          created_by_user_id TEXT,
          created_at TEXT NOT NULL,
          updated_at TEXT NOT NULL,
          CHECK ((article_id IS NULL) <> (quote_item_id IS NULL))
        `,
      ),
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_article ON article_supplier_links(article_id, status)',
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_business ON article_supplier_links(business_id, status)',
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_besoin ON article_supplier_links(besoin_id, status)',
      'CREATE INDEX IF NOT EXISTS idx_article_supplier_links_quote_item ON article_supplier_links(quote_item_id, status)',
    ],
  },
  {
    version: 84,
    steps: [
      ...addColumns('quote_items', 'supersedes_item_id TEXT REFERENCES quote_items(id)'),
      'CREATE INDEX IF NOT EXISTS idx_quote_items_supersedes ON quote_items(supersedes_item_id)',
    ],
  },
  {
    version: 85,
    steps: [
      ...addColumns('quote_items', 'is_cancelled INTEGER NOT NULL DEFAULT 0'),
      'CREATE INDEX IF NOT EXISTS idx_quote_items_cancelled ON quote_items(quote_id, is_cancelled)',
    ],
  },
  {
    version: 86,
    steps: [
      ...addColumns(
        'quotes',
        "lifecycle_status TEXT NOT NULL DEFAULT 'OPEN' CHECK (lifecycle_status IN ('OPEN', 'LOCKED'))",
        'supersedes_quote_id TEXT REFERENCES quotes(id)',
      ),
      'CREATE INDEX IF NOT EXISTS idx_quotes_supersedes ON quotes(supersedes_quote_id)',
    ],
  },
  { version: 87, steps: addColumns('articles', 'deposit_startup_enabled INTEGER NOT NULL DEFAULT 0') },
  { version: 88, steps: addColumns('quotes', 'cloned_from_quote_id TEXT REFERENCES quotes(id)') },
  { version: 89, steps: addColumns('quotes', 'customer_identity_id TEXT') },
  { version: 91, steps: addColumns('reappro_orders', 'delivered_quantity REAL') },
  {
    version: 92,
    steps: [
      `CREATE TABLE IF NOT EXISTS engine_settings_cache (
        key TEXT PRIMARY KEY NOT NULL,
        value REAL NOT NULL,
        updated_at TEXT NOT NULL
      )`,
    ],
  },
  { version: 93, steps: ['DROP TABLE IF EXISTS article_service_settings'] },
  {
    version: 94,
    steps: addColumns(
      'expense_categories',
      "source TEXT NOT NULL DEFAULT 'USER' CHECK (source IN ('NETWORK', 'USER'))",
    ),
  },
  { version: 95, steps: addColumns('expenses', 'network_interaction_id TEXT', 'network_order_id TEXT') },
  { version: 96, steps: addColumns('customer_notes', 'color TEXT') },
  { version: 97, steps: [dropColumn('customers', 'notes')] },
  { version: 98, steps: addColumns('users', 'pseudo TEXT', 'identity_verified INTEGER NOT NULL DEFAULT 0') },
  {
    version: 99,
    steps: [
      "UPDATE users SET password_hash = 'SET_LOCALLY' WHERE pseudo IS NOT NULL AND password_hash IS NULL",
    ],
  },
];

/*
 * Ties each screen name to the parameters it is opened with and to what the app shows for it.
 * `RootParams` is the source of the names: `RouteName` is its keys, and both the sign-in list and
 * the `routes` table are typed with it, so the compiler rejects an unknown name in either and a
 * forgotten one in `routes`. The types vanish when the app runs; what stays is the list and the
 * table. A table entry is either a function that loads the component or a pair of titles, so
 * whoever reads it has to tell the two apart first.
 */
import type { NavigatorScreenParams } from '@react-navigation/native';
import type { ComponentType } from 'react';
import type { CustomerIdParams, PaymentParams, ReceiptParams, VenteParams } from './saleParams';

// Every full screen of the app, in one table. To add a screen, write its parameters in `RootParams` and
// replace its title in `routes` with `() => require('@/screens/<area>/VenteScreen').VenteScreen`: its code is
// then loaded when it is first opened. Screens open each other with `useNavigation` of `./useNavigation`.

/** What a screen that is still loosely typed may be opened with. */
type AnyParams = Record<string, unknown> | undefined;

/** One article, the business that sells it and the user who acts. */
type ArticleParams = { businessId: string; userId: string; articleId: string };

/** The parameters of each tab of `MainTabs`. */
export type MainTabParams = {
  /**
   * `undefined` means that the tab takes no parameters, so passing some is a type error.
   */
  Accueil: undefined;
  Messagerie: undefined;
  Dashboard: undefined;
  /**
   * Both the object and its field may be left out, so the tab has to cope with no parameters at
   * all as well as with an object without a filter. The filter is a plain string here: the
   * compiler does not check its value.
   */
  Clients: { initialFilter?: string } | undefined;
  More: undefined;
};

/** The parameters of each route. */
export type RootParams = {
  Bootstrap: undefined;
  /**
   * May be opened with nothing, but an object must carry the dial code. `CountryPicker` takes no
   * parameters of its own, and this is the one route whose type names a dial code.
   */
  Phone: { selectedCountryDialCode: string } | undefined;
  CountryPicker: undefined;
  /**
   * The number is required, here and for `PasswordLogin`: neither can be opened without saying
   * which phone number it is about.
   */
  Otp: { phoneNumber: string };
  PasswordLogin: { phoneNumber: string };
  EntreeSorimo: undefined;
  LoginPseudo: undefined;
  /**
   * `NavigatorScreenParams` lets a caller name the tab to land on together with its parameters,
   * checked against `MainTabParams`: `{ screen: 'Clients', params: { initialFilter: 'x' } }`
   * compiles, while the same params with `screen: 'More'` do not. Because of `undefined`, the tabs
   * can also be opened without naming one.
   */
  MainTabs: NavigatorScreenParams<MainTabParams> | undefined;
  /**
   * This route and the three after it take their types from `./saleParams`, so a change of a field
   * there is checked wherever one of these screens is opened.
   */
  Vente: VenteParams;
  Payment: PaymentParams;
  CustomerId: CustomerIdParams;
  Receipt: ReceiptParams;
  /**
   * With `AnyParams` the compiler accepts any object, or none, from the caller. The values are
   * `unknown`, so the screen has to check each one before it uses it. Giving the route a precise
   * type moves that check to the callers, and those that pass too little then stop compiling.
   */
  LeaveReview: AnyParams;
  BoutiqueManage: AnyParams;
  VisageBoutique: AnyParams;
  ClientDetail: AnyParams;
  ClientNotes: AnyParams;
  SaleDetail: AnyParams;
  /**
   * The four article routes share one type, so a field added to `ArticleParams` becomes required
   * in every call that opens any of them.
   */
  Article: ArticleParams;
  ArticleBatch: ArticleParams;
  StockCard: ArticleParams;
  ReapproEntry: ArticleParams;
  AdviceCenter: AnyParams;
  BusinessProfile: {
    businessId: string;
    userId: string;
    /**
     * Optional, so a caller may give only the two ids; the screen then receives `undefined` and
     * has to choose its own mode. A word outside these four does not compile.
     */
    initialMode?: 'VIEW' | 'EDIT' | 'SWITCHER' | 'CREATE';
  };
  Certification: AnyParams;
  OpportunityTypeSelect: AnyParams;
  ReferenceEvent: AnyParams;
  ReferencePromotion: AnyParams;
  ReferenceSpecialSale: AnyParams;
  ReferenceAppointment: AnyParams;
  ReferenceOpportunity: AnyParams;
  ReferenceOther: AnyParams;
  OpportunityHistory: AnyParams;
  OpportunityDetail: AnyParams;
  OpportunityPreview: AnyParams;
  Settings: AnyParams;
  Appearance: AnyParams;
  Charte: AnyParams;
  SalesHistory: AnyParams;
  ExpenseHistory: AnyParams;
  ActivityLog: AnyParams;
  Debts: AnyParams;
  Catalogue: AnyParams;
  Stock: AnyParams;
  DebtDetail: AnyParams;
  DebtReceipt: AnyParams;
  ChangeDueDetail: AnyParams;
  ChangeReturnReceipt: AnyParams;
  ExpenseDetail: AnyParams;
  Quotes: AnyParams;
  QuoteForm: AnyParams;
  QuoteResourceLink: AnyParams;
  QuoteDetail: AnyParams;
  ReseauAccueil: AnyParams;
  ReseauTabs: AnyParams;
  MesCapacites: AnyParams;
  CapaciteDetail: AnyParams;
  OpportuniteDetail: AnyParams;
  /**
   * Typed precisely although `routes` has only a title for it: calls that open it are already
   * checked for the three ids.
   */
  InteractionDetail: { interactionId: string; businessId: string; userId: string };
  ProcessusDetail: AnyParams;
  ProfilPublic: AnyParams;
  RoyaumeBusinessProfile: AnyParams;
  ExternalContentBrowser: AnyParams;
  QuotePdfViewer: AnyParams;
  Calendar: AnyParams;
  Complaint: AnyParams;
  CoffreHistory: AnyParams;
  Portefeuille: AnyParams;
  AjouterArgent: AnyParams;
  RetirerArgent: AnyParams;
  RetirerSolde: AnyParams;
  StartupBudgets: AnyParams;
  StartupBudgetAchat: AnyParams;
  CodeSecret: AnyParams;
  HistoriquePm: AnyParams;
  OperationPm: AnyParams;
  ProtectionPm: AnyParams;
  VirementCommerce: AnyParams;
  MyComplaints: AnyParams;
  MesOpportunites: AnyParams;
  /**
   * The slug alone identifies the shop to open; no business or user id comes with it.
   */
  Boutique: { slug: string };
  Commander: AnyParams;
  DemanderCheckout: AnyParams;
  AdminLogin: AnyParams;
  SimulatorPin: AnyParams;
  ReferralSimulator: AnyParams;
  LocationPicker: AnyParams;
  InviteEmployee: AnyParams;
  InviteEmployeeForm: AnyParams;
  CommissionProgramManage: AnyParams;
  MesProgrammes: AnyParams;
  MesCommissions: AnyParams;
  MonPedigree: AnyParams;
  Royaume: AnyParams;
  RoyaumeMesCommerces: AnyParams;
  AchatsReseau: AnyParams;
  BusinessBalance: AnyParams;
  ShareToConversation: AnyParams;
  ContactProfile: AnyParams;
  OrderStatus: AnyParams;
  ShareLocation: AnyParams;
  PayoutInfo: AnyParams;
  ReviewsManagement: AnyParams;
  ContactsSorimo: AnyParams;
  DecouverteCarte: AnyParams;
  Livraison: AnyParams;
  PendingInvitations: AnyParams;
  EmployeeCv: AnyParams;
  EmployeeProfile: AnyParams;
  EditEmployeeRole: AnyParams;
  SalaireJuste: AnyParams;
};

/**
 * Follows `RootParams` by itself. A new key there makes `routes` fail to compile until it has an
 * entry, but nothing reports a name that is absent from `SIGN_IN_ROUTES`, since that is an
 * ordinary array.
 */
export type RouteName = keyof RootParams;

/** The screens of someone who is not signed in. */
export const SIGN_IN_ROUTES: RouteName[] = [
  'EntreeSorimo',
  'LoginPseudo',
  'Phone',
  'CountryPicker',
  'Otp',
  'PasswordLogin',
];

/** Loads a built screen's component; a screen that is not built yet has only its title. */
type Route = (() => ComponentType) | { fr: string; en: string };

/**
 * `Record` demands exactly one entry for each route name. It does not compare an entry with the
 * parameters of its route: a loader for the wrong screen still compiles.
 */
export const routes: Record<RouteName, Route> = {
  // The `require` sits inside a function so that building this table loads no screen. Its path
  // must be a literal string, because the React Native bundler resolves it when the app is built.
  // The result is untyped, so a misspelt component name after the dot compiles and yields
  // `undefined` when the loader is called. Modules are cached: a second call gives the same
  // component, which React needs in order to keep a mounted screen and its state.
  Bootstrap: () => require('@/screens/signin/BootstrapScreen').BootstrapScreen,
  Phone: () => require('@/screens/signin/PhoneScreen').PhoneScreen,
  CountryPicker: () => require('@/screens/signin/CountryPickerScreen').CountryPickerScreen,
  Otp: () => require('@/screens/signin/OtpScreen').OtpScreen,
  PasswordLogin: () => require('@/screens/signin/PasswordLoginScreen').PasswordLoginScreen,
  EntreeSorimo: () => require('@/screens/signin/EntreeSorimoScreen').EntreeSorimoScreen,
  LoginPseudo: () => require('@/screens/signin/LoginPseudoScreen').LoginPseudoScreen,
  // The tab container lies beside this table, not under `@/screens`, hence the relative path. It
  // is loaded on demand like the screens.
  MainTabs: () => require('./MainTabs').MainTabs,
  // The component comes from a named export, so the name after the dot must match the export in
  // the module, not the route key: here the key is `Vente` and the export `VenteScreen`.
  Vente: () => require('@/screens/sales/VenteScreen').VenteScreen,
  Payment: () => require('@/screens/sales/PaymentScreen').PaymentScreen,
  CustomerId: () => require('@/screens/sales/CustomerIdScreen').CustomerIdScreen,
  Receipt: () => require('@/screens/sales/ReceiptScreen').ReceiptScreen,
  LeaveReview: { fr: 'Laisser un avis', en: 'Leave a review' },
  BoutiqueManage: { fr: 'Ma boutique en ligne', en: 'My online shop' },
  VisageBoutique: { fr: 'Visage de la boutique', en: 'Look of the shop' },
  ClientDetail: { fr: 'Client', en: 'Customer' },
  ClientNotes: { fr: 'Notes du client', en: 'Customer notes' },
  SaleDetail: { fr: 'Détail de la vente', en: 'Sale details' },
  // Of the four routes that take `ArticleParams`, this one and `StockCard` have a component;
  // `ArticleBatch` and `ReapproEntry` have a title in French and English.
  Article: () => require('@/screens/catalogue/ArticleScreen').ArticleScreen,
  ArticleBatch: { fr: 'Plusieurs articles', en: 'Several articles' },
  StockCard: () => require('@/screens/catalogue/StockCardScreen').StockCardScreen,
  ReapproEntry: { fr: 'Réapprovisionnement', en: 'Restocking' },
  AdviceCenter: { fr: 'Conseils', en: 'Advice' },
  // The key stays the same when a title gives way to a loader, so calls that open the screen need
  // no change.
  BusinessProfile: () => require('@/screens/profile/BusinessProfileScreen').BusinessProfileScreen,
  Certification: { fr: 'Certification', en: 'Certification' },
  OpportunityTypeSelect: { fr: 'Publier une offre', en: 'Publish an offer' },
  ReferenceEvent: { fr: 'Événement', en: 'Event' },
  ReferencePromotion: { fr: 'Promotion', en: 'Promotion' },
  ReferenceSpecialSale: { fr: 'Vente spéciale', en: 'Special sale' },
  ReferenceAppointment: { fr: 'Rendez-vous', en: 'Appointment' },
  ReferenceOpportunity: { fr: 'Opportunité', en: 'Opportunity' },
  ReferenceOther: { fr: 'Autre offre', en: 'Other offer' },
  OpportunityHistory: { fr: 'Mes offres publiées', en: 'My published offers' },
  OpportunityDetail: { fr: "Détail de l'offre", en: 'Offer details' },
  OpportunityPreview: { fr: "Aperçu de l'offre", en: 'Offer preview' },
  Settings: { fr: 'Paramètres', en: 'Settings' },
  Appearance: { fr: 'Apparence', en: 'Appearance' },
  Charte: { fr: 'Charte du commerce sain', en: 'Healthy business charter' },
  SalesHistory: { fr: 'Historique des ventes', en: 'Sales history' },
  ExpenseHistory: { fr: 'Dépenses', en: 'Expenses' },
  ActivityLog: { fr: "Journal d'activité", en: 'Activity log' },
  Debts: { fr: 'Dettes', en: 'Debts' },
  // Opened with `AnyParams`, as is `Stock` below: having a component does not mean that the
  // parameters are typed.
  Catalogue: () => require('@/screens/catalogue/CatalogueScreen').CatalogueScreen,
  Stock: () => require('@/screens/catalogue/StockScreen').StockScreen,
  DebtDetail: { fr: 'Détail de la dette', en: 'Debt details' },
  DebtReceipt: { fr: 'Reçu de paiement', en: 'Payment receipt' },
  ChangeDueDetail: { fr: 'Monnaie à rendre', en: 'Change due' },
  ChangeReturnReceipt: { fr: 'Reçu de monnaie rendue', en: 'Change return receipt' },
  ExpenseDetail: { fr: 'Détail de la dépense', en: 'Expense details' },
  Quotes: { fr: 'Devis', en: 'Quotes' },
  QuoteForm: { fr: 'Devis', en: 'Quote' },
  QuoteResourceLink: { fr: 'Ressource du réseau', en: 'Network resource' },
  QuoteDetail: { fr: 'Détail du devis', en: 'Quote details' },
  ReseauAccueil: { fr: 'Réseau', en: 'Network' },
  ReseauTabs: { fr: 'Réseau', en: 'Network' },
  MesCapacites: { fr: 'Mes capacités', en: 'My capacities' },
  CapaciteDetail: { fr: 'Capacité', en: 'Capacity' },
  OpportuniteDetail: { fr: 'Opportunité', en: 'Opportunity' },
  InteractionDetail: { fr: 'Conversation', en: 'Conversation' },
  ProcessusDetail: { fr: 'Processus', en: 'Process' },
  ProfilPublic: { fr: 'Profil public', en: 'Public profile' },
  RoyaumeBusinessProfile: { fr: 'Commerce du royaume', en: 'Kingdom business' },
  ExternalContentBrowser: { fr: 'Contenu en ligne', en: 'Online content' },
  QuotePdfViewer: { fr: 'Devis', en: 'Quote' },
  Calendar: { fr: 'Calendrier', en: 'Calendar' },
  Complaint: { fr: 'Réclamation', en: 'Complaint' },
  CoffreHistory: { fr: 'Historique du coffre', en: 'Safe history' },
  Portefeuille: { fr: 'Portefeuille', en: 'Wallet' },
  AjouterArgent: { fr: "Ajouter de l'argent", en: 'Add money' },
  RetirerArgent: { fr: "Retirer de l'argent", en: 'Withdraw money' },
  RetirerSolde: { fr: 'Retirer le solde', en: 'Withdraw the balance' },
  StartupBudgets: { fr: 'Budgets de démarrage', en: 'Startup budgets' },
  StartupBudgetAchat: { fr: 'Achat du budget', en: 'Buy the budget' },
  CodeSecret: { fr: 'Code secret', en: 'Secret code' },
  HistoriquePm: { fr: 'Historique du portefeuille', en: 'Wallet history' },
  OperationPm: { fr: 'Opération', en: 'Operation' },
  ProtectionPm: { fr: 'Protection du portefeuille', en: 'Wallet protection' },
  VirementCommerce: { fr: 'Virement au commerce', en: 'Transfer to the business' },
  MyComplaints: { fr: 'Mes réclamations', en: 'My complaints' },
  MesOpportunites: { fr: 'Mes opportunités', en: 'My opportunities' },
  Boutique: { fr: 'Boutique', en: 'Shop' },
  Commander: { fr: 'Commander', en: 'Order' },
  DemanderCheckout: { fr: 'Demande de service', en: 'Service request' },
  AdminLogin: { fr: 'Administration', en: 'Administration' },
  SimulatorPin: { fr: 'Simulateur', en: 'Simulator' },
  ReferralSimulator: { fr: 'Simulateur de parrainage', en: 'Referral simulator' },
  LocationPicker: { fr: 'Choisir le lieu', en: 'Choose the place' },
  InviteEmployee: { fr: 'Inviter un employé', en: 'Invite an employee' },
  InviteEmployeeForm: { fr: 'Inviter un employé', en: 'Invite an employee' },
  CommissionProgramManage: { fr: 'Programme de commission', en: 'Commission program' },
  MesProgrammes: { fr: 'Mes programmes', en: 'My programs' },
  MesCommissions: { fr: 'Mes commissions', en: 'My commissions' },
  MonPedigree: { fr: 'Mon pedigree', en: 'My pedigree' },
  Royaume: { fr: 'Royaume', en: 'Kingdom' },
  RoyaumeMesCommerces: { fr: 'Mes commerces', en: 'My businesses' },
  AchatsReseau: { fr: 'Achats sur le réseau', en: 'Network purchases' },
  BusinessBalance: { fr: 'Solde du commerce', en: 'Business balance' },
  ShareToConversation: { fr: 'Partager dans une conversation', en: 'Share into a conversation' },
  ContactProfile: { fr: 'Contact', en: 'Contact' },
  OrderStatus: { fr: 'Suivi de la commande', en: 'Order status' },
  ShareLocation: { fr: 'Partager un lieu', en: 'Share a place' },
  PayoutInfo: { fr: 'Numéro de versement', en: 'Payout number' },
  ReviewsManagement: { fr: 'Avis des clients', en: 'Customer reviews' },
  ContactsSorimo: { fr: 'Contacts SORIMO', en: 'SORIMO contacts' },
  DecouverteCarte: { fr: 'Découverte', en: 'Discovery' },
  Livraison: { fr: 'Livraison', en: 'Delivery' },
  PendingInvitations: { fr: 'Invitations en attente', en: 'Pending invitations' },
  EmployeeCv: { fr: "CV de l'employé", en: 'Employee CV' },
  EmployeeProfile: { fr: "Profil de l'employé", en: 'Employee profile' },
  EditEmployeeRole: { fr: "Rôle de l'employé", en: 'Employee role' },
  SalaireJuste: { fr: 'Salaire juste', en: 'Fair wage' },
};

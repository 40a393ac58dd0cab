/*
 * Joins the network features into one Family object: their tables, their paths and their demo.
 * Conversations, complaints, contacts and the economy register their own paths, while the small
 * lookups are written out here: people by phone, countries, places, search, businesses, favourites
 * and supplier offers. The demo steps build on each other and have to keep their order.
 */
import type {
  discoverBusinesses,
  getFavorites,
  getSupplierArticleOffer,
  searchNetwork,
} from '@/api/discovery';
import type {
  lookupIdentityByPhone,
  resolveCountryCode,
  searchPlaces as searchPlacesByName,
} from '@/api/network';
import { findAccount, getUserRow } from '../accounts/accounts';
import type { Family } from '../family';
import { changeRecord, findRecord, type RowOf } from '../records';
import { readPrices } from '../shop/publicShop';
import { findShownArticle, getStock } from './businesses';
import { mapBusinesses } from './businessMap';
import { createCapacityTables } from './capacities';
import { addComplaintPaths, createComplaintTable } from './complaints';
import { addContactPaths } from './contacts';
import { addConversationDemo } from './conversationDemo';
import { addConversationPaths } from './conversationPaths';
import { createConversationTable } from './conversations';
import { findCountry } from './countries';
import { addEconomyDemo } from './economyDemo';
import { addEconomyPaths } from './economyPaths';
import { listFavorites } from './favorites';
import { checkOwnIdentity } from './identities';
import { createMessageTables } from './messages';
import { addNeighbourhood, DEMO_PLACE } from './neighbourhood';
import { createOpportunityTables } from './opportunities';
import { searchPlaces } from './places';
import { playNeighbours } from './playNeighbours';
import { type Search, search } from './search';
import { createWriterTable } from './writers';

/** Who is around, what they sell, and how to reach them. */
export const network: Family = {
  createTables(db) {
    createConversationTable(db);
    createMessageTables(db);
    createWriterTable(db);
    createComplaintTable(db);
    createCapacityTables(db);
    createOpportunityTables(db);
  },
  addPaths(paths, db) {
    addConversationPaths(paths, db);
    addComplaintPaths(paths, db);
    addContactPaths(paths, db);
    addEconomyPaths(paths, db);
    const { signedIn } = paths;
    signedIn.get<typeof lookupIdentityByPhone>('/network/identities/lookup-by-phone', ({ userId, query }) => {
      // An unknown number and an account without a user row get the same reply, found: false.
      const account = findAccount(db, 'phone_number', query('phone'));
      const user = account && getUserRow(db, account.user_id, userId);
      if (!user) return { found: false };
      // Missing parts are dropped before joining, so a person with only a first name gets no
      // trailing space. If both are missing, the empty result becomes null.
      const name = [user.first_name, user.last_name].filter(Boolean).join(' ') || null;
      return { found: true, id: account.user_id, name, photoUri: user.photo_uri ?? null };
    });

    signedIn.post<typeof resolveCountryCode>('/geocode/country', ({ body: { latitude, longitude } }) => ({
      countryCode: findCountry(latitude, longitude),
    }));

    signedIn.get<typeof searchPlacesByName>('/geocode/search', ({ query }) => {
      // The test is on the text of the query, so '0' counts as a given latitude. Without a
      // latitude the search gets null instead of a position.
      const near = query('lat') && { latitude: Number(query('lat')), longitude: Number(query('lon')) };
      return { results: searchPlaces(query('q'), near || null) };
    });

    signedIn.post<typeof searchNetwork>('/search', ({ body }) => search(db, body as Search));

    signedIn.get<typeof discoverBusinesses>('/businesses/discover', ({ query }) => ({
      businesses: mapBusinesses(db, query),
    }));

    signedIn.get<typeof getFavorites>('/favorites', ({ userId, query, origin }) => {
      // Must come before the list is read, because listFavorites takes the owner's id as it is. A
      // user may ask for themself and for the businesses listed as theirs.
      checkOwnIdentity(db, userId, query('ownerId'));
      return listFavorites(db, query('ownerId'), origin);
    });

    signedIn.get<typeof getSupplierArticleOffer>(
      '/businesses/:id/supplier-articles/:articleId/offer',
      ({ param }) => {
        const article = findShownArticle(db, param('id'), param('articleId'));
        // Read before the article is tested, as both replies carry the currency. An unknown
        // business gives null.
        const currency = findRecord(db, 'BUSINESS', param('id'))?.row.default_currency ?? null;
        if (!article) {
          // An empty article turns every requirement into false, so this reply has the same fields
          // as the one for a found article.
          return { found: false, sellingPrice: null, currency, availability: null, ...requirementsOf({}) };
        }
        // An article without a known stock counts as one piece and stays available. A stock of 3
        // is available too; 0 or -2 is sold out.
        const isSoldOut = (getStock(db, article) ?? 1) <= 0;
        return {
          found: true,
          sellingPrice: readPrices(db, param('id'))(article),
          currency,
          availability: isSoldOut ? 'RUPTURE' : 'DISPONIBLE',
          ...requirementsOf(article),
        };
      },
    );
  },

  addDemo(db, shop) {
    const { businessId } = shop;
    // Gives the demo shop its place and opens its online shop under a fixed slug.
    changeRecord(db, 'BUSINESS', businessId, {
      ...DEMO_PLACE,
      country_code: 'TG',
      boutique_active: 1,
      boutique_slug: 'boutique-awa',
    });
    // The neighbours come before the economy demo, which looks up two of them by name and throws
    // if they are missing.
    addNeighbourhood(db);
    addConversationDemo(db, shop);
    addEconomyDemo(db, shop);
  },

  playDemo: playNeighbours,
};

/** What has to be said with an order of the article. */
const requirementsOf = (article: Partial<RowOf<'ARTICLE'>>) => ({
  requiresDate: Boolean(article.requires_date),
  requiresTime: Boolean(article.requires_time),
  requiresPeopleCount: Boolean(article.requires_people_count),
  requiresDuration: Boolean(article.requires_duration),
  requiresGps: Boolean(article.requires_gps),
});

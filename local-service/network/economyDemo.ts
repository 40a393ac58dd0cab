/*
 * Fills the demo with capacities, needs and one opportunity carried through to a process, using
 * the ordinary functions of the network. Order matters: the delivery must be published and the
 * restaurant's need added before the search runs, because the steps after it build on what the
 * shop owner then has in her list. The plumber need is added after that search, so nothing here
 * looks for its match.
 */
import type { ServiceDatabase } from '../database';
import type { DemoShop } from '../family';
import { findRecord, listRecords } from '../records';
import {
  addCapacity,
  addPublication,
  changeCapacity,
  movePublication,
  setCapacityArticles,
} from './capacities';
import { findOrStartConversation } from './conversations';
import { neighbourId } from './neighbourhood';
import {
  addNeed,
  findOpportunities,
  listOpportunities,
  moveOpportunity,
  startProcess,
} from './opportunities';

/** The owner of the demo shop also delivers and sews; a neighbour needs the one, and she needs a plumber. */
export function addEconomyDemo(db: ServiceDatabase, { businessId, userId }: DemoShop): void {
  // The neighbour must exist already, which is why the neighbourhood is added before this demo; an
  // unknown name throws here.
  const ownerOf = (name: string) => findRecord(db, 'BUSINESS', neighbourId(name))!.row.owner_user_id;
  const publish = (ownerId: string, name: string, description: string) => {
    const added = addCapacity(db, { ownerId, name, description });
    const capacity = changeCapacity(db, added, { status: 'AVAILABLE', availability: 'AVAILABLE' });
    movePublication(db, addPublication(db, capacity), 'PUBLISHED');
    return capacity;
  };

  const delivery = publish(userId, 'Livraison à moto', 'Colis et courses dans tout Lomé, le jour même.');
  // Two articles at most; a shop with fewer simply links fewer.
  const articles = listRecords(db, 'ARTICLE', businessId).slice(0, 2);
  setCapacityArticles(
    db,
    delivery,
    articles.map(({ id }) => id),
  );
  addCapacity(db, { ownerId: userId, name: 'Couture' });
  publish(ownerOf('Plomberie Express'), 'Plomberie', 'Fuites, robinets et sanitaires.');

  const restaurant = ownerOf('Maquis La Terrasse');
  addNeed(db, {
    identityId: restaurant,
    description: 'Quelqu’un pour la livraison de nos repas, midi et soir, autour du maquis.',
  });
  findOpportunities(db);
  const [opportunity] = listOpportunities(db, userId);
  // Without an opportunity there is nothing to reveal, discuss or engage in.
  if (!opportunity) return;
  const revealed = moveOpportunity(db, opportunity, userId, 'REVEALED');
  // The conversation needs the opportunity's id, and the process below needs the conversation's,
  // so neither step can move up.
  const { id } = findOrStartConversation(db, { from: restaurant, to: userId, opportunityId: revealed.id });
  startProcess(db, [revealed], [id], 'ENGAGEMENT');

  addNeed(db, {
    identityId: userId,
    description: 'Je cherche un plombier pour une fuite sous l’évier de la boutique.',
  });
}

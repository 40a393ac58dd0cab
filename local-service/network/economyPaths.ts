/*
 * Registers the paths for capacities, publications, opportunities, needs and processes, all for
 * signed-in users. A handler typically opens the record in the caller's name, passes it to the
 * function that reads or changes it, and turns the result into the reply with one of the
 * converters. Nothing is kept here between calls: the handlers share only the database. Moving a
 * publication has a wider effect than the other changes, since it also starts a new search for
 * opportunities.
 */
import type {
  changeEconomicCapabilityState,
  changeEconomicPublicationState,
  createEconomicCapability,
  createEconomicPublication,
  declareEconomicCapabilityAvailability,
  getCapabilityArticles,
  getCapabilityEconomicPublications,
  getEconomicCapability,
  getEconomicPublication,
  getIdentityEconomicCapabilities,
  publishEconomicPublication,
  removeEconomicPublication,
  setCapabilityArticles,
  updateEconomicCapability,
  updateEconomicCapabilityAvailability,
} from '@/api/capacities';
import type { createEconomicInteraction } from '@/api/conversations';
import type {
  changeEconomicOpportunityState,
  changeEconomicProcessState,
  createEconomicProcess,
  getEconomicNeed,
  getEconomicOpportunity,
  getEconomicProcess,
  getMyEconomicOpportunities,
  getOpportunityEconomicInteractions,
} from '@/api/economy';
import type { ServiceDatabase } from '../database';
import type { Paths, PersonalCall } from '../paths';
import { refuse } from '../refusals';
import {
  addCapacity,
  addPublication,
  type Capacity,
  changeCapacity,
  getCapacity,
  getPublication,
  isPublished,
  listCapacities,
  listCapacityArticles,
  listPublications,
  listPublishedCapacities,
  moveCapacity,
  movePublication,
  openOwnCapacity,
  readName,
  setCapacityArticles,
  toCapability,
  toPublication,
} from './capacities';
import {
  findOrStartConversation,
  listConversationsAbout,
  openConversation,
  toInteraction,
} from './conversations';
import {
  explore,
  findOpportunities,
  getNeed,
  listOpportunities,
  moveOpportunity,
  moveProcess,
  openOpportunity,
  openProcess,
  startProcess,
  toOpportunity,
  toProcess,
} from './opportunities';

/** What people can do for each other: they declare and publish it, and what fits a need brings them together. */
export function addEconomyPaths(paths: Paths, db: ServiceDatabase): void {
  addCapacityPaths(paths, db);
  addPublicationPaths(paths, db);
  addOpportunityPaths(paths, db);
  addProcessPaths(paths, db);
}

/** What is published is for everybody, anything else for its owner and for whom it was found. */
function openCapacity(db: ServiceDatabase, userId: string, id: string): Capacity {
  const capacity = getCapacity(db, id);
  // A function rather than a value, so that the two lists are read only when the cheaper tests
  // below have not settled the matter. An opportunity names a publication, not a capacity, hence
  // the detour through the publications' ids.
  const isFound = () => {
    const publicationIds = listPublications(db, id).map((publication) => publication.id);
    return listOpportunities(db, userId).some((each) => publicationIds.includes(each.publication_id));
  };
  // Refused only if all three fail. The owner stops at the first test; a stranger who asks for an
  // unpublished capacity gets through only with an opportunity that names one of its publications.
  if (capacity.owner_id !== userId && !isPublished(db, capacity) && !isFound()) {
    throw refuse(403, "Cette capacité n'est pas publiée.");
  }
  return capacity;
}

function addCapacityPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  const openOwn = ({ userId, param }: PersonalCall) => openOwnCapacity(db, userId, param('id'));

  signedIn.post<typeof createEconomicCapability>('/network/capacities', ({ userId, body }) => {
    // A description that is not a string is left out altogether, so the capacity is added as if
    // none had been sent.
    const { description } = body;
    const capacity = { ownerId: userId, name: readName(body.name) };
    return toCapability(
      addCapacity(db, typeof description === 'string' ? { ...capacity, description } : capacity),
    );
  });

  signedIn.get<typeof getEconomicCapability>('/network/capacities/:id', ({ userId, param }) =>
    toCapability(openCapacity(db, userId, param('id'))),
  );

  signedIn.patch<typeof updateEconomicCapability>('/network/capacities/:id', (call) => {
    // Both fields are written on every call: a body without a description stores an empty one, and
    // the number 42 is stored as '42'.
    const changes = { name: readName(call.body.name), description: String(call.body.description ?? '') };
    return toCapability(changeCapacity(db, openOwn(call), changes));
  });

  signedIn.patch<typeof changeEconomicCapabilityState>('/network/capacities/:id/state', (call) =>
    toCapability(moveCapacity(db, openOwn(call), call.body.targetState)),
  );

  // Serves both methods of the path below, so that declaring and updating follow the same rule.
  // The body can hold anything, and only the two known values get past the test.
  const setAvailability = (call: PersonalCall) => {
    const { availability } = call.body;
    if (availability !== 'AVAILABLE' && availability !== 'UNAVAILABLE')
      throw refuse(400, 'Disponibilité inconnue.');
    return toCapability(changeCapacity(db, openOwn(call), { availability }));
  };
  const availabilityPath = '/network/capacities/:id/availability';
  signedIn.post<typeof declareEconomicCapabilityAvailability>(availabilityPath, setAvailability);
  signedIn.patch<typeof updateEconomicCapabilityAvailability>(availabilityPath, setAvailability);

  signedIn.get<typeof getCapabilityArticles>('/network/capacities/:id/articles', ({ userId, param }) => ({
    articles: listCapacityArticles(db, openCapacity(db, userId, param('id'))),
  }));

  signedIn.put<typeof setCapabilityArticles>('/network/capacities/:id/articles', (call) => {
    setCapacityArticles(db, openOwn(call), call.body.articleIds);
  });

  signedIn.get<typeof getIdentityEconomicCapabilities>(
    '/network/identities/:id/capacities',
    ({ userId, param }) => {
      // Only the caller's own user id gives the full list. Any other id, even that of a business
      // where the caller works, gives what is published.
      const list = param('id') === userId ? listCapacities : listPublishedCapacities;
      return list(db, param('id')).map(toCapability);
    },
  );
}

function addPublicationPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  // A publication is opened through its capacity: whoever may change the capacity may change the
  // publication. Both are returned because the reply is built from the two together.
  const openOwn = ({ userId, param }: PersonalCall) => {
    const publication = getPublication(db, param('id'));
    return { publication, capacity: openOwnCapacity(db, userId, publication.capacity_id) };
  };
  // The wanted state is unknown because one of the three paths takes it straight from the body,
  // while the other two pass a fixed one.
  const move = (call: PersonalCall, wanted: unknown) => {
    const { publication, capacity } = openOwn(call);
    const moved = movePublication(db, publication, wanted);
    // Has to follow the move, so that the search meets the publication in its new state. It runs
    // after a withdrawal as well as after a publishing.
    findOpportunities(db);
    return toPublication(moved, capacity);
  };

  signedIn.post<typeof createEconomicPublication>('/network/publications', ({ userId, body }) => {
    const capacity = openOwnCapacity(db, userId, String(body.capacityId));
    return toPublication(addPublication(db, capacity), capacity);
  });

  signedIn.get<typeof getEconomicPublication>('/network/publications/:id', ({ userId, param }) => {
    const publication = getPublication(db, param('id'));
    // Opened like the capacity itself, so others than the owner can read a publication too. The
    // list of a capacity's publications further down is stricter and asks for the owner.
    return toPublication(publication, openCapacity(db, userId, publication.capacity_id));
  });

  signedIn.post<typeof publishEconomicPublication>('/network/publications/:id/publish', (call) =>
    move(call, 'PUBLISHED'),
  );
  signedIn.post<typeof removeEconomicPublication>('/network/publications/:id/remove', (call) =>
    move(call, 'WITHDRAWN'),
  );
  signedIn.patch<typeof changeEconomicPublicationState>('/network/publications/:id/state', (call) =>
    move(call, call.body.targetState),
  );

  signedIn.get<typeof getCapabilityEconomicPublications>(
    '/network/capacities/:id/publications',
    ({ userId, param }) => {
      const capacity = openOwnCapacity(db, userId, param('id'));
      return listPublications(db, capacity.id).map((publication) => toPublication(publication, capacity));
    },
  );
}

function addOpportunityPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  const open = ({ userId, param }: PersonalCall) => openOpportunity(db, userId, param('id'));

  // The filter comes after the conversion because it compares the status as this user is shown it.
  // With ?state=REVEALED only those remain; without a state, or with an empty one, the whole list
  // does.
  signedIn.get<typeof getMyEconomicOpportunities>('/network/opportunities', ({ userId, query }) =>
    listOpportunities(db, userId)
      .map((opportunity) => toOpportunity(opportunity, userId))
      .filter(({ status }) => !query('state') || status === query('state')),
  );

  signedIn.get<typeof getEconomicOpportunity>('/network/opportunities/:id', (call) =>
    toOpportunity(open(call), call.userId),
  );

  signedIn.patch<typeof changeEconomicOpportunityState>('/network/opportunities/:id/state', (call) =>
    toOpportunity(moveOpportunity(db, open(call), call.userId, call.body.targetState), call.userId),
  );

  // Opening the opportunity first ties the reading of its conversations to the right to see the
  // opportunity.
  signedIn.get<typeof getOpportunityEconomicInteractions>('/network/opportunities/:id/interactions', (call) =>
    listConversationsAbout(db, open(call).id).map(toInteraction),
  );

  signedIn.post<typeof createEconomicInteraction>('/network/interactions', ({ userId, body }) => {
    const opportunity = openOpportunity(db, userId, body.opportunityId);
    const { seeker_id, provider_id } = opportunity;
    // The other party follows from the opportunity, not from the body: a seeker reaches the
    // provider, and anyone else who could open it reaches the seeker.
    const to = userId === seeker_id ? provider_id : seeker_id;
    // Participants may be left out, since the default then fills in the other party. With [to] the
    // request passes; with ['x'] it fails on the first name, and with [to, 'y'] on the surplus
    // one.
    const [wanted = to, ...more] = Array.isArray(body.participantIds) ? body.participantIds : [];
    if (wanted !== to || more.length > 0) {
      throw refuse(403, 'Cette opportunité ne concerne pas la personne que vous voulez inviter.');
    }
    // Comes after the test above, so a refused invitation leaves the opportunity as it was.
    explore(db, opportunity, userId);
    return toInteraction(findOrStartConversation(db, { from: userId, to, opportunityId: opportunity.id }));
  });

  signedIn.get<typeof getEconomicNeed>('/network/needs/:id', ({ userId, param }) => {
    const { id, description, identity_id: identityId } = getNeed(db, param('id'));
    // A need can also be read by somebody who has an opportunity that came from it, as a provider
    // must know what is asked for.
    const concerns = listOpportunities(db, userId).some((each) => each.need_id === id);
    if (identityId !== userId && !concerns) throw refuse(403, 'Ce besoin ne vous concerne pas.');
    return { id, description, identityId };
  });
}

function addProcessPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  // Anything but a list counts as an empty one, and each entry becomes a string: [7, 'a'] gives
  // ['7', 'a'].
  const idsOf = (list: unknown): string[] => (Array.isArray(list) ? list.map(String) : []);

  signedIn.post<typeof createEconomicProcess>('/network/processes', ({ userId, body }) => {
    // Each opportunity and conversation is opened in the caller's name before the process starts,
    // so a refusal for any one of them ends the request with nothing started.
    const opportunities = idsOf(body.opportunityIds).map((id) => openOpportunity(db, userId, id));
    const talks = idsOf(body.interactionIds).map((id) => openConversation(db, userId, id).conversation.id);
    return toProcess(startProcess(db, opportunities, talks, body.processFamily));
  });

  signedIn.get<typeof getEconomicProcess>('/network/processes/:id', ({ userId, param }) =>
    toProcess(openProcess(db, userId, param('id')).process),
  );

  // The move takes everything openProcess returns, whereas the path above needs only the process
  // in it.
  signedIn.patch<typeof changeEconomicProcessState>('/network/processes/:id/state', (call) =>
    toProcess(moveProcess(db, openProcess(db, call.userId, call.param('id')), call.body.targetState)),
  );
}

import type { Area } from '../area';
import { changedApart } from '../ownColumns';

const told = changedApart({
  type: 'BUSINESS',
  list: async ({ app, businessId }) => [await app.getBusinessById(businessId)],
  columns: {
    city: ({ app, businessId, userId }, _, city) => app.updateBusinessProfile(businessId, userId, { city }),
    address: ({ app, businessId, userId }, _, address) =>
      app.updateBusinessProfile(businessId, userId, { address }),
    boutique_description: ({ app, businessId, userId }, _, boutiqueDescription) =>
      app.updateBusinessProfile(businessId, userId, { boutiqueDescription }),
  },
});

export const profile: Area = {
  findFaults: told.findFaults,
  deeds: {
    'tell more about the shop': [2, told.change],
    'rename the shop': [
      1,
      ({ app, userId, businessId }, random) =>
        app.updateBusinessName(businessId, userId, `Chez ${random.upTo(1000)}`),
    ],
  },
};

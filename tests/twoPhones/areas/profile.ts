import type { Area, Deed } from '../area';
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
    custom_receipt_message: ({ app, businessId, userId }, _, customReceiptMessage) =>
      app.updateBusinessProfile(businessId, userId, { customReceiptMessage }),
    logo_uri: ({ app, businessId, userId }, _, logo) => app.updateBusinessLogo(businessId, userId, logo),
  },
});

const moveShop: Deed = async ({ app, businessId }, random) => {
  const move = random.chance(0.5) ? app.updateMobilePosition : app.updateBusinessLocation;
  await move(businessId, random.upTo(9), random.upTo(9));
};

const tellOfOneself: Deed = async ({ app, userId }, random) => {
  const value = `${random.upTo(9)}`;
  await random.pick([
    () => app.updateUserCity(userId, `Ville ${value}`),
    () => app.updateUserFullName(userId, `Nom ${value}`, 'Mensah'),
    () => app.updateUserLanguage(userId, random.pick(['fr', 'en'])!),
    () => app.updateUserPhoto(userId, `photo ${value}`),
  ])!();
};

export const profile: Area = {
  findFaults: told.findFaults,
  deeds: {
    'tell more about the shop': [2, told.change, 'PARAMETRES_GERER'],
    'move the shop': [1, moveShop, 'PARAMETRES_GERER'],
    'tell of oneself': [1, tellOfOneself],
    'rename the shop': [
      1,
      ({ app, userId, businessId }, random) =>
        app.updateBusinessName(businessId, userId, `Chez ${random.upTo(1000)}`),
      'PARAMETRES_GERER',
    ],
  },
};

import type { Area } from '../area';

export const loadProfile = () => ({
  ...(require('@/services/accounts/businesses') as typeof import('@/services/accounts/businesses')),
});

export const profile: Area = {
  deeds: {
    'rename the shop': [
      1,
      ({ app, userId, businessId }, random) =>
        app.updateBusinessName(businessId, userId, `Chez ${random.upTo(1000)}`),
    ],
  },
};

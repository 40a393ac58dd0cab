import type { Area, Deed } from '../area';

export const loadShop = () =>
  require('@/services/shop/favorites') as typeof import('@/services/shop/favorites');

/** Few things to mark, so that two phones of one person mark the same. */
const setHeart: Deed = ({ app, userId }, random) =>
  random.chance(0.3)
    ? app.toggleFavorite(userId, 'USER', 'BUSINESS', 'wholesaler')
    : app.toggleFavorite(userId, 'USER', 'ARTICLE', random.pick(['rice', 'oil', 'sugar'])!);

export const shop: Area = { deeds: { 'set or take back a heart': [2, setHeart] } };

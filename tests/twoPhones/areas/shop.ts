import { neighbourId } from '../../../local-service/network/neighbourhood';
import type { Area, Deed } from '../area';

const SELLER = 'Grossiste Akossombo';
/** Few things to mark, so that two phones of one person mark the same. */
const GOODS = ['Riz parfumé 25 kg', 'Huile végétale 5 L', 'Sucre en poudre 50 kg'];

const setHeart: Deed = ({ app, userId }, random) =>
  random.chance(0.3)
    ? app.toggleFavorite(userId, 'USER', 'BUSINESS', neighbourId(SELLER))
    : app.toggleFavorite(userId, 'USER', 'ARTICLE', neighbourId(SELLER, random.pick(GOODS)!));

export const shop: Area = { deeds: { 'set or take back a heart': [2, setHeart] } };

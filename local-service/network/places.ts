/*
 * Finds places in a fixed list by the words of their labels, whatever the accents, the case or the
 * kind of apostrophe.
 */
import type { PlaceSearchResult } from '@/api/network';
import { distanceKm, type Place } from './businesses';

const PLACES: [label: string, latitude: number, longitude: number][] = [
  ['Grand Marché de Lomé, Togo', 6.1256, 1.2254],
  ['Marché d’Adidogomé, Lomé, Togo', 6.1852, 1.1571],
  ['Marché d’Agoè-Assiyéyé, Lomé, Togo', 6.2301, 1.2087],
  ['Université de Lomé, Togo', 6.1733, 1.2137],
  ['Aéroport Gnassingbé Eyadéma, Lomé, Togo', 6.1656, 1.2545],
  ['Port autonome de Lomé, Togo', 6.1378, 1.2833],
  ['Gare routière d’Agbalépédogan, Lomé, Togo', 6.1861, 1.2032],
  ['Tsévié, Togo', 6.4261, 1.2133],
  ['Kpalimé, Togo', 6.9, 0.6333],
  ['Atakpamé, Togo', 7.5333, 1.1333],
  ['Sokodé, Togo', 8.9833, 1.1333],
  ['Kara, Togo', 9.5511, 1.1861],
  ['Marché Dantokpa, Cotonou, Bénin', 6.3733, 2.4342],
  ['Ganhi, Cotonou, Bénin', 6.3553, 2.4335],
  ['Cadjèhoun, Cotonou, Bénin', 6.3553, 2.3922],
  ['Porto-Novo, Bénin', 6.4969, 2.6289],
  ['Marché de Makola, Accra, Ghana', 5.5466, -0.2078],
  ['Treichville, Abidjan, Côte d’Ivoire', 5.3036, -4.0083],
];

/**
 * NFD splits "é" into a letter and a combining accent, which can then be removed: "Kpalimé"
 * becomes "kpalime". Without that step the accent would stay part of the letter.
 */
const fold = (text: string): string =>
  text
    .normalize('NFD')
    .toLowerCase()
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('’', "'");

/** The places whose name has every word, the nearest first when it is known near what. */
export function searchPlaces(text: string, near: Place | null): PlaceSearchResult[] {
  // Blank text gives no words, and then each place fits and the whole list comes back.
  const words = fold(text).split(/\s+/).filter(Boolean);
  const found = PLACES.filter(([label]) => words.every((word) => fold(label).includes(word))).map(
    ([label, latitude, longitude]) => ({ label, latitude, longitude }),
  );
  // Sorting changes the new array made by map, so PLACES keeps its order, which is also the order
  // of the reply without near.
  return near ? found.sort((a, b) => distanceKm(near, a) - distanceKm(near, b)) : found;
}

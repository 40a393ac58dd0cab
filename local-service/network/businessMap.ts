/*
 * Finds the businesses inside a rectangle of latitude and longitude and gives back just the fields
 * that a map needs. The four edges arrive as text, are checked together and are then compared as
 * numbers with each placed business.
 */
import type { DiscoveredBusiness } from '@/api/discovery';
import type { ServiceDatabase } from '../database';
import type { Call } from '../paths';
import { refuse } from '../refusals';
import { listPlacedBusinesses } from './businesses';

/**
 * The order counts: the numbers are taken apart by position below.
 */
const EDGES = ['minLat', 'maxLat', 'minLng', 'maxLng'];

/** Who is in the part of the world that the query names by its edges; without them, everybody on the map. */
export function mapBusinesses(db: ServiceDatabase, query: Call['query']): DiscoveredBusiness[] {
  const given = EDGES.map(query);
  const everywhere = given.every((edge) => edge === '');
  const [minLat, maxLat, minLng, maxLng] = given.map(Number) as [number, number, number, number];
  // All four edges or none: minLat=6 alone is refused, and so is minLat=abc. The empty edge needs
  // its own test because Number('') is 0, which is finite.
  if (!everywhere && given.some((edge) => edge === '' || !Number.isFinite(Number(edge)))) {
    throw refuse(400, 'Zone incomplète.');
  }
  // Without edges all four numbers are 0, so everywhere has to be asked before any comparison. A
  // business exactly on an edge is inside.
  return listPlacedBusinesses(db)
    .filter(
      ({ latitude, longitude }) =>
        everywhere ||
        (latitude >= minLat && latitude <= maxLat && longitude >= minLng && longitude <= maxLng),
    )
    .map((business) => ({
      id: business.id,
      business_name: business.business_name,
      business_type: business.business_type,
      latitude: business.latitude,
      longitude: business.longitude,
      boutique_slug: business.boutique_slug ?? null,
      badges: {
        certified: business.certification_status === 'CERTIFIED',
        boutiqueActive: Boolean(business.boutique_active),
      },
    }));
}

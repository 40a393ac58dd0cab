/** The sectors that the editor offers; older records hold others. */
export const SECTORS = [
  { type: 'Commerce', label: 'businessProfile.sectorTrade' },
  { type: 'Restaurant', label: 'businessProfile.sectorRestaurant' },
  { type: 'Services', label: 'businessProfile.sectorServices' },
] as const;

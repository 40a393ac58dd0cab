/** The service that gives the maps their streets and names. A build setting; without it they stay empty. */
const address = process.env.EXPO_PUBLIC_MAP_URL;

export const mapStyleAddress = address ? `${address}/styles/liberty` : null;

/** What is drawn without streets and names: markers and taps need a style too. */
export const emptyMapStyle = (background: string) => ({
  version: 8 as const,
  sources: {},
  layers: [{ id: 'background', type: 'background' as const, paint: { 'background-color': background } }],
});

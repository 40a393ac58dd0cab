// What follows from the version and from the settings of a build; the rest is in app.json.
module.exports = ({ config }) => {
  const { EXPO_PUBLIC_SHOP_URL: shops, GOOGLE_SERVICES_FILE: googleServicesFile } = process.env;
  const android = { ...config.android, versionCode: versionCodeOf(config.version) };
  if (googleServicesFile) android.googleServicesFile = googleServicesFile;
  if (shops) android.intentFilters = [shopLinks(shops)];
  return { ...config, android };
};

/** The store takes an update only if this number has grown; 2,100,000,000 is the highest. */
function versionCodeOf(version) {
  const [, major, minor, patch] = /^(\d{1,3})\.(\d{1,3})\.(\d{1,3})$/.exec(version) ?? [];
  if (!major) throw new Error(`The store can't put the version "${version}" in order: it takes 1.2.3.`);
  return Number(major) * 1_000_000 + Number(minor) * 1000 + Number(patch);
}

/** Links to the public shops open the app. */
function shopLinks(shops) {
  const { protocol, hostname } = new URL(shops);
  const data = [{ scheme: protocol.slice(0, -1), host: hostname, pathPrefix: '/boutique' }];
  return { action: 'VIEW', autoVerify: true, data, category: ['BROWSABLE', 'DEFAULT'] };
}

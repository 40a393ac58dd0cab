// Links to the public shops open the app: their host is a build setting, the rest is in app.json.
module.exports = ({ config }) => {
  const shops = process.env.EXPO_PUBLIC_SHOP_URL;
  if (!shops) return config;
  const { protocol, hostname } = new URL(shops);
  const data = [{ scheme: protocol.slice(0, -1), host: hostname, pathPrefix: '/boutique' }];
  const shopLinks = { action: 'VIEW', autoVerify: true, data, category: ['BROWSABLE', 'DEFAULT'] };
  return { ...config, android: { ...config.android, intentFilters: [shopLinks] } };
};

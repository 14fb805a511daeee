const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// @nats-io/obj names node:crypto without using it in a browser or on a phone.
config.resolver.resolveRequest = (context, name, platform) =>
  name === 'node:crypto' ? { type: 'empty' } : context.resolveRequest(context, name, platform);

// The decoder with which browsers read codes is served with the app.
config.resolver.assetExts.push('wasm');

// A module runs when it is first used, not at the start: the first picture needs few of them.
const { getTransformOptions } = config.transformer;
config.transformer.getTransformOptions = async (...given) => {
  const options = await getTransformOptions(...given);
  return { ...options, transform: { ...options.transform, inlineRequires: true } };
};

// A build has its settings written into the scripts: with other settings, those in the cache are wrong.
if (process.env.NODE_ENV === 'production') {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  config.cacheVersion = JSON.stringify(settings.sort());
}

module.exports = config;

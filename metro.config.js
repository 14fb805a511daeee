const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// @nats-io/obj names node:crypto without using it in a browser or on a phone.
config.resolver.resolveRequest = (context, name, platform) =>
  name === 'node:crypto' ? { type: 'empty' } : context.resolveRequest(context, name, platform);

module.exports = config;

const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Escaped letters would make the Vietnamese texts half as long again.
config.transformer.minifierConfig.output.ascii_only = false;

module.exports = config;

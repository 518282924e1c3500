module.exports = (api) => {
  const forBrowsers = api.caller((caller) => caller?.platform === 'web');
  if (!forBrowsers) return { presets: ['babel-preset-expo'] };
  return {
    presets: [['babel-preset-expo', { worklets: false }]],
    // Without the source texts of animations, which only a phone's second thread reads.
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  };
};

/** The test runner has no chunks: what the app loads late is there at once, as on phones. */
function importsAtOnce({ template }) {
  const required = template.expression('Promise.resolve().then(() => require(FILE))');
  return {
    visitor: {
      Import({ parentPath }) {
        parentPath.replaceWith(required({ FILE: parentPath.node.arguments[0] }));
      },
    },
  };
}

/** The bundler has the preset do this to the app's own code; the test runner has no word for it. */
const compiled = { exclude: /node_modules/, plugins: [['babel-plugin-react-compiler', { target: '19' }]] };

module.exports = (api) => {
  const forBrowsers = api.caller((caller) => caller?.platform === 'web');
  const forTests = api.env('test');
  if (forTests) return { presets: ['babel-preset-expo'], plugins: [importsAtOnce], overrides: [compiled] };
  if (!forBrowsers) return { presets: ['babel-preset-expo'] };
  return {
    presets: [['babel-preset-expo', { worklets: false }]],
    // Without the source texts of animations, which only a phone's second thread reads.
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  };
};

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

/** Korean words stay whole at the end of a line, which an iPhone grants only to texts that ask for it. */
function wholeKoreanWords({ types }) {
  const askFor = {
    JSXOpeningElement({ node }) {
      const { name } = node.name.property ?? node.name; // An animated one, too.
      if (name !== 'Text') return;
      const prop = types.jsxIdentifier('lineBreakStrategyIOS');
      node.attributes.unshift(types.jsxAttribute(prop, types.stringLiteral('hangul-word')));
    },
  };
  // At once: the React compiler gives some components another name.
  return { visitor: { Program: (program) => program.traverse(askFor) } };
}

/** The bundler has the preset do this to the app's own code; the test runner has no word for it. */
const compiled = { exclude: /node_modules/, plugins: [['babel-plugin-react-compiler', { target: '19' }]] };

module.exports = (api) => {
  const platform = api.caller((caller) => caller?.platform);
  const forTests = api.env('test');
  if (forTests) return { presets: ['babel-preset-expo'], plugins: [importsAtOnce], overrides: [compiled] };
  if (platform === 'ios') return { presets: ['babel-preset-expo'], plugins: [wholeKoreanWords] };
  if (platform !== 'web') return { presets: ['babel-preset-expo'] };
  return {
    presets: [['babel-preset-expo', { worklets: false }]],
    // Without the source texts of animations, which only a phone's second thread reads.
    plugins: [['react-native-worklets/plugin', { omitNativeOnlyData: true }]],
  };
};

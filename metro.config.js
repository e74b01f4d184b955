const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// Modules run when they are first used: the texts of other languages and the screens of other features
// cost nothing at the start.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});
// The reader of QR codes in the browser.
config.resolver.assetExts.push('wasm');
// GALLERY=1 builds the page that shows every part of the screens in place of the app (gallery/).
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(
    context,
    process.env.GALLERY && name === './src/App' ? './gallery/App' : name,
    platform,
  );
module.exports = config;

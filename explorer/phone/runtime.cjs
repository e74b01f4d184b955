const { default: Runtime } = require('jest-runtime');

// Lets the explorer close the app and open it again: `jest.resetModules` only forgets what belongs to the running app.
// Packages and the simulated house stay, so that a start takes a tenth of the time.

/** Files of the app, and packages that remember its timers, requests and screens */
const OF_APP =
  /(?<!node_modules.*)\/src\/|\/explorer\/app\.ts|\/node_modules\/(@tanstack|react-test-renderer|scheduler)\//;
/** What the phone has stored */
const OF_PHONE = /\/src\/platform\/(files|permissions|storage|syncStore|vault)\b/;

module.exports = class extends Runtime {
  resetModules() {
    for (const registry of [this._moduleRegistry, this._mockRegistry])
      for (const path of registry.keys())
        if (OF_APP.test(path) && !OF_PHONE.test(path)) registry.delete(path);
  }
};

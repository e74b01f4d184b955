const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env.js');

/**
 * Clears all timers at the end of a test file. Their callbacks would fail, because the file's modules are unloaded by
 * then.
 */
module.exports = class extends ReactNativeEnvironment {
  async setup() {
    await super.setup();
    this.timers = new Set();
    for (const name of ['setTimeout', 'setInterval']) {
      const start = this.global[name];
      this.global[name] = (...args) => {
        const timer = start(...args);
        this.timers.add(timer);
        return timer;
      };
    }
  }

  async teardown() {
    for (const timer of this.timers) clearTimeout(timer);
    await super.teardown();
  }
};

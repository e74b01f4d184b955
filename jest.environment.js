const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env.js');

/** When a test file has ended, so have its timers: what they would start no longer finds its modules. */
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

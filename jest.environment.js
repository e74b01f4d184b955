const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env.js');

/**
 * Clears all timers at the end of a test file. Their callbacks would fail, because the file's modules are unloaded by
 * then. A test file that starts with a comment such as `@timeZone Europe/Berlin` runs in this time zone.
 */
module.exports = class extends ReactNativeEnvironment {
  constructor(config, context) {
    super(config, context);
    this.timeZone = context.docblockPragmas.timeZone;
    this.usualTimeZone = process.env.TZ;
  }

  async setup() {
    await super.setup();
    if (this.timeZone) process.env.TZ = this.timeZone;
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
    if (this.usualTimeZone === undefined) delete process.env.TZ;
    else process.env.TZ = this.usualTimeZone;
    await super.teardown();
  }
};

const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env.js');

/**
 * Clears all timers at the end of a test file. Their callbacks would fail, because the file's modules are unloaded by
 * then. A test file that starts with a comment such as `@timeZone Europe/Berlin` runs in this time zone. As on phones,
 * `performance.now` never goes back, although tests replace the timers.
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
    const { fakeTimersModern: fakes, global } = this;
    const [useFakeTimers, useRealTimers] = [fakes.useFakeTimers, fakes.useRealTimers];
    const setClock = (time, read) => {
      const start = time - read();
      global.performance.now = () => start + read();
    };
    fakes.useFakeTimers = (config) => {
      const time = global.performance.now();
      useFakeTimers.call(fakes, config);
      setClock(time, global.performance.now);
    };
    fakes.useRealTimers = () => {
      const time = global.performance.now();
      useRealTimers.call(fakes);
      setClock(time, () => performance.now());
    };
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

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
    this.latestTime = 0;
    const { fakeTimersModern: fakes, global } = this;
    const realClock = global.performance.now.bind(global.performance);
    const [useFakeTimers, useRealTimers] = [fakes.useFakeTimers, fakes.useRealTimers];
    fakes.useFakeTimers = (config) => {
      useFakeTimers.call(fakes, config);
      this.followClock(global.performance.now);
    };
    fakes.useRealTimers = () => {
      useRealTimers.call(fakes);
      this.followClock(realClock);
    };
    this.followClock(realClock);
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

  /** Call this whenever the timers were replaced. `read`: the clock behind them */
  followClock(read) {
    const start = Math.max(0, this.latestTime - read());
    this.global.performance.now = () => {
      this.latestTime = read() + start;
      return this.latestTime;
    };
  }

  async teardown() {
    for (const timer of this.timers) clearTimeout(timer);
    if (this.usualTimeZone === undefined) delete process.env.TZ;
    else process.env.TZ = this.usualTimeZone;
    await super.teardown();
  }
};

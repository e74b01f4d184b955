// Jest looks up every module again when it is required, and React Native does so whenever a component uses it.
const native = require('react-native');
for (const [name, { get }] of Object.entries(Object.getOwnPropertyDescriptors(native)))
  if (get)
    Object.defineProperty(native, name, {
      configurable: true,
      get() {
        const value = get.call(native);
        Object.defineProperty(native, name, { value });
        return value;
      },
    });

// Node's own classes are much faster than those that Expo adds for phones.
const { URL, URLSearchParams } = require('node:url');
const { TextDecoder } = require('node:util');
for (const [name, value] of Object.entries({ URL, URLSearchParams, TextDecoder }))
  Object.defineProperty(globalThis, name, { configurable: true, writable: true, value });

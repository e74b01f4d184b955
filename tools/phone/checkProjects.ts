// node --import tsx tools/phone/checkProjects.ts FOLDER: checks settings of the generated native projects without which
// the app would not build, not start, or be rejected by the stores.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const [, , folder = ''] = process.argv;
const read = (file: string) => readFileSync(join(folder, file), 'utf8');
const faults: string[] = [];

/** Texts that a file must contain exactly once, and what they do. */
const required: Record<string, Record<string, string>> = {
  'android/build.gradle': {
    "'react-native-wifi-reborn':": 'the Wi-Fi package uses the SDK version of the app',
    "'react-native-zeroconf':": 'the package that finds gateways compiles',
  },
  'android/app/build.gradle': {
    'storeFile file(SOVELAN_KEYSTORE)': 'releases can be signed',
    "signingConfig signingConfigs.findByName('release')": 'releases are signed',
  },
  'android/app/src/main/AndroidManifest.xml': {
    'android.window.PROPERTY_COMPAT_ALLOW_RESTRICTED_RESIZABILITY': 'tablets keep the orientation',
    'android:name=".IconDefault"': 'the launcher shows the app',
  },
  'ios/Sovelan/Info.plist': {
    '<string>EXExpoAppSceneDelegate</string>': 'the app starts if it was built with Xcode 27',
  },
  'ios/Sovelan/AppDelegate.swift': {
    'ExpoReactNativeFactoryProvider {': 'the app starts if it was built with Xcode 27',
  },
  'ios/Sovelan/Supporting/en.lproj/InfoPlist.strings': {
    CFBundleDisplayName: 'English phones show English texts',
  },
};
for (const [file, texts] of Object.entries(required)) {
  const content = read(file);
  for (const [text, effect] of Object.entries(texts))
    if (content.split(text).length !== 2)
      faults.push(`${file} must contain ${text} exactly once, so that ${effect}`);
}

/** Compares a list with what the stores know about the app. */
function compare(what: string, found: Iterable<string>, expected: readonly string[]) {
  const names = new Set(found);
  for (const name of names) if (!expected.includes(name)) faults.push(`New ${what}: ${name}`);
  for (const name of expected) if (!names.has(name)) faults.push(`Missing ${what}: ${name}`);
}

const permissions = [
  ...read('android/app/src/main/AndroidManifest.xml').matchAll(
    /<uses-permission android:name="android\.permission\.(\w+)"(?![^>]*"remove")/g,
  ),
];
compare(
  'permission',
  permissions.map(([, name = '']) => name),
  [
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'BLUETOOTH',
    'BLUETOOTH_ADMIN',
    'BLUETOOTH_CONNECT',
    'BLUETOOTH_SCAN',
    'CAMERA',
    'CHANGE_WIFI_MULTICAST_STATE',
    'INTERNET',
    'READ_CONTACTS',
    'READ_EXTERNAL_STORAGE',
    'READ_MEDIA_IMAGES',
    'READ_MEDIA_VISUAL_USER_SELECTED',
    'RECORD_AUDIO',
    'USE_BIOMETRIC',
    'USE_FINGERPRINT',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ],
);

const keysOf = (file: string) => [...read(file).matchAll(/<key>([\w.-]+)<\/key>/g)];
compare(
  'entitlement',
  keysOf('ios/Sovelan/Sovelan.entitlements').map(([, name = '']) => name),
  [
    'aps-environment',
    'com.apple.developer.associated-domains',
    'com.apple.developer.networking.HotspotConfiguration',
    'com.apple.developer.networking.wifi-info',
  ],
);
compare(
  'text for a permission dialog',
  keysOf('ios/Sovelan/Info.plist').flatMap(([, name = '']) =>
    name.endsWith('UsageDescription') ? name.replace(/^NS|UsageDescription$/g, '') : [],
  ),
  [
    'BluetoothAlways',
    'Camera',
    'Contacts',
    'FaceID',
    'LocalNetwork',
    'LocationWhenInUse',
    'Microphone',
    'PhotoLibrary',
    'PhotoLibraryAdd',
    'SpeechRecognition',
  ],
);

for (const fault of faults) console.log(fault);
process.exit(faults.length ? 1 : 0);

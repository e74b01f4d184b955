const { ios } = require('./app.json').expo;

// Push messages come over expo-notifications on Android, where a second receiver would take them away, and over
// these two on iPhones. Without the maker's file for them they cannot even be built.
const platforms = { android: null, ...(!ios.googleServicesFile && { ios: null }) };
module.exports = {
  dependencies: {
    '@react-native-firebase/app': { platforms },
    '@react-native-firebase/messaging': { platforms },
  },
};

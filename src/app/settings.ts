import { buildSettings } from '../platform/buildSettings';

/**
 * What a build can set: addresses, keys, tokens. The phone build takes other values from
 * EXPO_PUBLIC_SETTINGS (JSON), the browser from the page that serves it. Nothing here changes while the
 * app runs.
 */
const defaults = {
  /** the maker's API: main address, then backup */
  apiAddresses: ['https://api.sovelan.example/', 'https://api-backup.sovelan.example/'],
  /** the maker's other services, by their name in `LinkApiNew` */
  services: {
    baseUrl_daily: 'https://daily.sovelan.example/v1/',
    baseQLSX: 'https://factory.sovelan.example/api/v1/',
    baseManagerSovelan: 'https://manager.sovelan.example/v1/',
    domainUploadFile: 'https://files.sovelan.example/',
    /** where older firmware is kept */
    firmwareFiles: 'https://firmware.sovelan.example/',
    sovelanStore: 'https://store.sovelan.example/',
    domainCommon: 'https://common.sovelan.example/v1/',
    domainCTV: 'https://partner.sovelan.example/api/v1/',
    domainOTP: 'https://otp.sovelan.example/v3/',
    /** proves phone numbers by a code of its own */
    phoneSignIn: 'https://phone-sign-in.sovelan.example/v1/',
    domainUploadFileNew: 'https://images.sovelan.example/upload.php',
    baseApiPro: 'https://api.sovelan.example/',
    domainReportAction: 'https://report.sovelan.example/',
    domainSovelanCoin: 'https://coin.sovelan.example/v1/',
    domainChatStore: 'https://chat.sovelan.example/api/',
    domainSuggest: 'https://suggest.sovelan.example/api/',
    domainAIChat: 'https://bot.sovelan.example/api/',
    domainStoreVideo: 'https://store.sovelan.example/',
    domainUploadFileAWS: 'https://images.sovelan.example/uploadAws.php',
    apiStore: 'https://store.sovelan.example/api/v1/',
    weather: 'https://weather.sovelan.example/data/2.5/weather',
    /** cloud of the lock platform */
    lockCloud: 'https://locks.sovelan.example/',
    /** cloud of the camera maker */
    cameraCloud: 'https://cameras.sovelan.example',
    /** the maker's own register of cameras */
    cameraServer: 'https://camera-register.sovelan.example/v1/',
    chatSocket: 'wss://chat.sovelan.example',
    botSocket: 'https://bot.sovelan.example',
    /** where crash reports are sent; none are sent while it is empty */
    crashReports: '',
  },
  /** with which notifications of automations come, by the number that the server knows; the first is the usual one */
  notificationTones: [{ value: 1, text: '' }],
  /** pages and apps that the app opens */
  links: {
    appAndroid: 'https://play.google.com/store/apps/details?id=com.sovelan.app',
    appIos: 'https://apps.apple.com/app/sovelan/id1000000001',
    bluetoothApp: 'sovelanble://app',
    bluetoothAppAndroid: 'https://play.google.com/store/apps/details?id=com.sovelan.ble',
    bluetoothAppIos: 'https://apps.apple.com/app/sovelan-ble/id1000000002',
    company: 'https://www.sovelan.example/',
    demo: 'https://demo.sovelan.example/',
    community: 'https://community.sovelan.example/',
    luckyDraw: 'https://draw.sovelan.example/rules',
    privacy: 'https://www.sovelan.example/privacy',
    captcha: 'https://www.sovelan.example/captcha',
    supportChat: 'https://support.sovelan.example/zalo',
    officialAccount: 'https://www.sovelan.example/zalo',
    maps: 'https://maps.google.com/maps',
  },
  captchaSiteKey: '',
  /** addresses that new networks of lamps must not take */
  reservedLedAddresses: [] as readonly number[],
  /** the app's own account at the lock platform */
  lockCloud: {
    clientId: '7c1e4a90b35d4f2e8a6610d2f94be37a',
    clientSecret: '2f8b60d71ea94c35b0d97e4a1c56f83b',
  },
  /** with which new cameras open their access points */
  cameraHotspotPassword: '5820731946',
  /** how the app introduces itself to the camera maker's cloud, and with what it signs */
  cameraCloud: {
    uuid: '4e0b7a91c63d4f58a2e7d0195bc8f36a',
    appKey: 'b81d5f2c07ea4639905fc4d7e1a6382b',
    appSecret: '60c9e3b7f4a1485d9b2e7f05d8c1a36e',
    moveCard: 4,
  },
  /** sites whose links open the app; `app.json` tells the phones */
  brandSite: 'sovelan.example',
  shopSite: 'shop.sovelan.example',
  /** with which the maker's own sites give out the store's pictures */
  storePictureKey: 'zqxwvrtplmkjn',
  /** where the videos of reviews are kept: all other files of a review are pictures */
  reviewVideoSite: 'videos.sovelan.example',
  /** one broker as JSON, sealed with `brokerKey` and `brokerIV`, base64 */
  builtInBroker: '',
  /** "ws" as the broker offers it today, or "wss" */
  brokerProtocol: 'ws',
  defKey: '5555555555555555',
  defIV: '5555555555555555',
  brokerKey: 'qzfrwmtvk4bn8hxp',
  brokerIV: 'tlcwe6rnqzjby3vm',
  chatPassphrase: 'velvet_harbour',
  brokerListId: 'sovelan-broker-list-01',
  firmwareListToken: 'k3m5p7r9tvxzbdfh2j4l6n8qsuw1y3acegikmoqsu5w',
  uploadSignature: 'SOVELAN_UPLOAD_1',
  signing: {
    prefix: 'svl7k2m9x4',
    label: 'accesskey=',
    accessKey: 'sovelanap6f1d0c2b9a8e7f6d5c4b3a2918070605a4b3c2d1',
    salt: 'SOVELANSIGNEDe1f2a3b4c5d6978812345678909a8b7c6d5e4f30',
    addend: 37,
  },
  /** which brand's build this is: 1 is the main one, with links into the store and the event backgrounds */
  appRole: 1,
  appName: 'sovelan',
  appNameStore: 'sovelan-store',
  tokenEveryAgent: '4f1d2c3b5a69788796a5b4c3d2e1f001',
  /** lets the app ask the factory's server about the labels on devices */
  tokenFactory: '9b3e7a1c5d2f48609e8d7c6b5a493827',
  weatherAppId: '',
  /** a developer's account; the app then signs in as it */
  testUserToken: '',
  proBundleId: 'com.sovelan.pro',
  /** address of a device while the phone is joined to the device's own access point */
  accessPointIp: '192.168.4.1',
  /** a device's own HTTP server; the browser reaches it through the simulator */
  deviceAddress: 'http://{ip}/',
  /** where the simulator answers for the phone's radios; only the browser uses it */
  radioAddress: '',
};

type Settings = typeof defaults;

const given = buildSettings as Partial<Settings>;
export const settings: Settings = {
  ...defaults,
  ...given,
  services: { ...defaults.services, ...given.services },
  links: { ...defaults.links, ...given.links },
  signing: { ...defaults.signing, ...given.signing },
};

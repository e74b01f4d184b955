import { devices } from '../../app/drawings/devices';
import { signs } from '../../app/drawings/signs';
import { getBaseUrl } from '../../app/server/urls';
import { getBackground } from '../../app/theme/background';
import { DARK_THEME_NAME, LIGHT_THEME_NAME } from '../../app/theme/palette';
import { drawnAll, lit } from './drawn';
import { Logo } from './Logo';
import { village } from './scenes';
import { spot } from './spot';

const device = drawnAll(devices);
const sign = drawnAll(signs);

/** The server's pictures of a door, closed in its first step. Element 0 of the whole list repeats that step. */
const doorSteps = (folder: string, count: number) => {
  const address = (step: number) =>
    `${getBaseUrl()}vender/img/door2025/${folder}/${folder}${step}.png`;
  function steps(step: number): string;
  function steps(): string[];
  function steps(step?: number) {
    return step
      ? address(step)
      : Array.from({ length: count + 1 }, (_, index) => address(Math.max(1, index)));
  }
  return steps;
};

/**
 * The pictures that several features use, by name. An entry is a component that takes `width`, `height` and
 * `color`: give it to an `IconView` as its `image`, or draw it where it stands,
 * `<ImageRegistry.noDataHistory width={160} />`. A feature makes its own pictures beside its screens, with
 * `drawn` (small ones), `spot` (large ones) and `card` (behind a text).
 */
export const ImageRegistry = {
  logo: Logo,
  iconDeviceDefault: device.unknown,
  avatarDefault: sign.person,
  floatAdd: sign.plus,
  setting: sign.settings,
  iconX: sign.cross,
  iconClose: sign.cross,
  icons8Refresh120: sign.reload,
  iconAlbum: sign.album,
  iconCamera: sign.photo,
  scanQR: sign.scan,
  logoZalo: sign.chat,
  /** points from a popover to what it belongs to */
  triangle: sign.triangle,

  // for screens that have nothing to show, or are at work
  noDataHistory: spot(signs.history),
  noData: spot(signs.inbox),
  notFound: spot(signs.search),
  noNetwork: spot(signs.cloudOff, 'warning'),
  sucess: spot(signs.check),
  errorLottie: spot(signs.warning, 'failure', 'swings'),
  configErrors: spot(signs.warning, 'failure', 'swings'),
  imageConfigAnimation: spot(devices.hub, 'calm', 'calls'),
  changeHouseSovelanAnimation: spot(signs.home, 'calm', 'calls'),
  helloLottie: spot(signs.hand, 'calm', 'swings'),
  weatherCheckLottie: spot(signs.weather, 'calm', 'bobs'),
  alertLottie: spot(signs.warning, 'warning', 'swings'),
  notificationLottie: spot(signs.bell, 'calm', 'swings'),
  sleepLottie: spot(signs.moon, 'calm', 'bobs'),
  walkLottie: spot(signs.walk, 'calm', 'bobs'),
  talkAnimation: spot(signs.microphone, 'calm', 'calls'),

  // blurred, behind whole screens
  homeLoginNew: getBackground(LIGHT_THEME_NAME),
  homeLoginDarkNew: getBackground(DARK_THEME_NAME),
  imageRoomBg: getBackground(LIGHT_THEME_NAME),

  // behind the head of the home screen; the first two are what the `background` slice names
  backgroundDefault: village.evening,
  backgroundDefaultDark: village.night,
  backgroundDefaultHeader: village.evening,
  backgroundHomeLight: village.evening,
  backgroundHomeDark: village.night,

  // connections
  wifiLevel: {
    wifi0: sign.wifi0,
    wifi1: sign.wifi1,
    wifi2: sign.wifi2,
    wifi3: sign.wifi3,
    wifi4: sign.wifi4,
  },
  iconSignalSim0: sign.sim0,
  iconSignalSim1: sign.sim1,
  iconSignalSim2: sign.sim2,
  iconSignalSim3: sign.sim3,
  iconSignalSim4: sign.sim4,
  iconLanOn: sign.lanOn,
  iconLanOff: sign.lanOff,
  rfOnl: sign.radioOn,
  rfOff: sign.radioOff,

  // devices
  warningShock: sign.leakage,
  imageControls: { gateOpen: sign.open, sdoorStop: sign.stop, gateClose: sign.close },
  camera: { icon: device.camera },
  listOldIcon: { iconSwitchDefault: device.touchSwitch },
  door: {
    iconReload: sign.reload,
    iconBtnLock: sign.lock,
    doorPercent01: doorSteps('TL', 20),
    doorPercent02: doorSteps('OT', 40),
  },
  driverLed: {
    iconDled: device.ledDriver,
    iconDriverLedTat: device.downlight,
    iconDledvang: lit(devices.downlight, '#D98F1E'),
    iconDledtrang: lit(devices.downlight, '#6FA8DC'),
  },
  fanOEM: {
    icon: device.ceilingFan,
    giothoang: sign.breeze,
    lampTurnOff: sign.lampOff,
    lampLv1: sign.lamp1,
    lampLv2: sign.lamp2,
    lampLv3: sign.lamp3,
  },
};

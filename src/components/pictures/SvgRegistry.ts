import { devices } from '../../app/drawings/devices';
import { rooms } from '../../app/drawings/rooms';
import { signs } from '../../app/drawings/signs';
import { drawnAll } from './drawn';
import { card, tones, weather } from './scenes';

const sign = drawnAll(signs);
const device = drawnAll(devices);
const room = drawnAll(rooms);

const cards = {
  bgShare: card(tones.green, devices.hub),
  bgChangeOwner: card(tones.blue, signs.home),
  bgInvite: card(tones.violet, signs.people),
  bgExpired: card(tones.amber, signs.hourglass),
  bgDownload: card(tones.teal, signs.download),
  bgSuggestTimer: card(tones.green, signs.clock),
};

/** The app's drawings by name, in groups. */
export const SvgRegistry = {
  /** states and figures of devices */
  CTTB: {
    signal0: sign.sim0,
    signal2: sign.sim1,
    signal3: sign.sim2,
    signal4: sign.sim3,
    signal5: sign.sim4,
    percent0: sign.tank0,
    percent10: sign.tank1,
    percent50: sign.tank2,
    percent80: sign.tank3,
    percentFull: sign.tank4,
    autoBuoy: sign.tankAuto,
  },
  Home: {
    // entries of the home sheets
    atm: device.breaker,
    ths: device.climateSensor,
    door: device.rollerDoor,
    notification: sign.bell,
    changephoto: sign.album,
    server: sign.server,
    // cards of the carousel; a card for tablets is the same, only wider
    ...cards,
    bgShareIpad: cards.bgShare,
    bgChangeOwnerIpad: cards.bgChangeOwner,
    bgInviteIpad: cards.bgInvite,
    bgExpiredIpad: cards.bgExpired,
    bgDownloadIpad: cards.bgDownload,
    bgSuggestTimerIpad: cards.bgSuggestTimer,
    bgNotificationCollection: card(tones.blue, signs.bell),
    del: sign.cross,
    // weather and what stands beside it
    bgWeatherHalf: weather.clear,
    moonNight: weather.night,
    cloudy: weather.clouds,
    rainny: weather.rain,
    storm2: weather.storm,
    sun: weather.snow,
    bgTodayHalf: card(tones.green, signs.calendar, true),
    bgAtmHeader: card(tones.teal, devices.meter, true),
    bgdoorhalf: card(tones.violet, devices.rollerDoor, true),
    bgAtmAndDoor: card(tones.teal, devices.rollerDoor),
  },
  fanOEM: { swing: sign.swing, smartMode: sign.smart },
  Intro: { notification: sign.bell, gps: sign.place, bluetooth: sign.bluetooth },
  /** what a room shows while the server's icons are out of reach */
  Room: {
    room1: room.door,
    room2: room.sofa,
    room3: room.pot,
    room4: room.bed,
    room5: room.tree,
    room6: room.bath,
    room7: room.desk,
    room8: room.car,
    room9: room.stairs,
    room10: room.bear,
  },
};

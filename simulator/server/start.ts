import { login } from '../broker';
import { keysOfId, seal } from '../ciphers';
import type { Asked, Requests } from './request';
import { asUser } from './sessions';

const BROKER_LIST_ID = 'sovelan-broker-list-01';

/** The brokers that the app tries in turn. */
export const brokersOf = (origin: string) => [
  { server: new URL(origin).hostname, port: 1883, ...{ user: login.user, pass: login.pass } },
];

const sealedBrokers = ({ origin }: Asked) =>
  seal(JSON.stringify({ broker: brokersOf(origin) }), keysOfId(BROKER_LIST_ID)).toString('base64');

export const start: Requests = {
  'Home/start': asUser((asked) => ({
    dataInit: {
      message: '',
      link: '',
      last_version: 1,
      version_smaller_requite_update: 0,
      store: { isShowStore: 0, isShowStoreVideo: 0 },
      introConfig: {},
      isShowNotifyUpdateFw: 0,
      accountAgency: { message: '' },
    },
    dataImage: { icon_device: [], icon_room: [], icon_scene: [], icon_ir: [] },
    dataVersion: [],
    dataNotify: [],
    dataPopup: { dataLastNotifyApp: null, dataSupporter: 0, ratingAgency: 0 },
    dataScene: { dataGroupAction: [], dataGroupActionSuggest: [] },
    dataMqtt: sealedBrokers(asked),
    dataOther: {
      banner_last_update_time: '2024-05-04 10:00:00',
      store_landing_page_last_update: '2024-05-04 10:00:00',
      home_background_event: null,
      cam_rtsp_maximum_config: 4,
    },
  })),
};

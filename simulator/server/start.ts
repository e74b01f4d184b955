import { login } from '../broker';
import { keysOfId, seal } from '../ciphers';
import { releasedTo } from './firmware';
import { BANNERS_CHANGED } from './home';
import { houseOfUser } from './houses';
import { noticesOf } from './news';
import { newestNoticeOf } from './notices';
import { iconsOf } from './pictures';
import { ratings } from './ratings';
import type { Requests } from './request';
import { favouriteScenesOf, scenesOf } from './scenes';
import { asUser } from './sessions';

const BROKER_LIST_ID = 'sovelan-broker-list-01';

const sealedBrokers = (hosts: (string | undefined)[]) => {
  const broker = hosts.filter(Boolean).map((server) => ({ server, port: 1883, ...login }));
  return seal(JSON.stringify({ broker }), keysOfId(BROKER_LIST_ID)).toString('base64');
};

export const start: Requests = {
  'home/initHome': asUser(({ world, user, fields, origin }) => {
    const house = fields.home_id ? houseOfUser(world, user, fields.home_id) : undefined;
    return {
      dataInit: {
        android: {
          message: '',
          link: '',
          last_version: 1,
          version_smaller_requite_update: 0,
        },
        ios: { message: '', link: '', last_version: 1, version_smaller_requite_update: 0 },
        store: { isShowStore: false, isShowStoreVideo: false },
        introConfig: {},
        isShowNotifyUpdateFw: 0,
        accountAgency: { message: '' },
      },
      dataImage: {
        icon_device: iconsOf('icon_device'),
        icon_room: iconsOf('icon_room'),
        icon_scene: iconsOf('icon_scene'),
        icon_ir: iconsOf('icon_ir'),
      },
      dataVersion: releasedTo(world, origin),
      dataNotify: noticesOf(world, user),
      dataPopup: {
        dataLastNotifyApp: newestNoticeOf(world, user, origin),
        dataSupporter: ratings(world).technician ?? 0,
        ratingAgency: ratings(world).agency ?? 0,
      },
      dataScene: house && {
        dataGroupAction: scenesOf(world, house),
        dataGroupActionSuggest: favouriteScenesOf(world, house),
      },
      dataMqtt: sealedBrokers([new URL(origin).hostname, world.broker.secondHost]),
      dataOther: {
        banner_last_update_time: BANNERS_CHANGED,
        store_landing_page_last_update: BANNERS_CHANGED,
        home_background_event: null,
        cam_rtsp_maximum_config: 4,
        user_two_meter: 'All',
      },
    };
  }),
};

import type { DeviceRecord } from '../../app/records';
import { saveWifi } from '../../app/savedWifi';
import { currentUser } from '../../app/session';
import { setLoadingSave, setShowButton } from '../../app/slices/apConfig';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import type { DevicePlace } from '../../device/family';
import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';
import { banners, whose } from '../common/afterLeaving';
import type { HomeWifi } from '../common/deviceServer';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import {
  createTopicForDeviceAndCheckRestoreV6,
  type DeviceTopicInfo,
  type TopicParts,
} from '../common/topics';
import type { RunControl } from '../common/useRun';
import { leaveAccessPoint } from './phone';
import { sendInfoToDevice } from './settings';

const now = () => Math.floor(Date.now() / 1000);

const hasInternet = ({ isInternetReachable, details }: NetworkState) =>
  !!isInternetReachable && !isStartWithAllowConfig(details?.ssid ?? '');

/** A switch of lamps that is back leads its old network again. */
const toldOf = (
  { isRestoreDevice, netkey, uuid }: DeviceTopicInfo & TopicParts,
  place: DevicePlace,
) =>
  isRestoreDevice
    ? { netkey, uuid, index: 0 }
    : { netkey: place.netkey, uuid: place.uuid, index: place.index };

/** Nothing is left to be saved by hand. */
function closeSave() {
  appStore.dispatch(setShowButton(false));
  appStore.dispatch(setLoadingSave(false));
}

interface Events {
  /** The person may want to change the network that the device is to use. */
  onAsk: () => void;
  onDone: () => void;
}

/** Gives a device its settings on its own access point, and takes it into the house from the home network. */
export class ApConfigLogic {
  private topics?: DeviceTopicInfo;
  private register?: () => Promise<DeviceRecord[]>;
  private endWait = () => {};
  private isWaiting = false;

  constructor(
    private run: RunControl,
    private events: Events,
  ) {}

  /** `place`: among others of its kind, as a lamp has one in its network */
  async doAPConfig(accessPoint: string, rootId: string, wifi: HomeWifi, place?: DevicePlace) {
    const user = currentUser();
    if (!user) return;
    const { run, events } = this;
    this.stop();
    run.restart();
    run.reach(CONFIGURE);
    saveWifi(wifi.wifiName, wifi.wifiPass).catch(() => {});
    const { room } = appStore.getState().room;
    const end = place?.netkey ?? now();
    const topics = createTopicForDeviceAndCheckRestoreV6(user, rootId, room, end);
    this.topics = topics;
    this.register = place && (() => place.register(rootId, wifi.wifiName));
    const told = place && toldOf(topics, place);
    const outcome = await sendInfoToDevice(accessPoint, topics, wifi, told);
    if (this.topics !== topics) return;
    if (outcome === 'taken') return this.saveAtHome();
    if (outcome === 'refused') return run.fail(translate('configFail'), events.onAsk);
    // Its light tells the person more than the phone knows.
    run.fail(translate('config.noReceipt'), events.onAsk);
    appStore.dispatch(setShowButton(true));
  }

  /** Saves the device as soon as the phone has the internet again, which it has not on the access point. */
  saveAtHome() {
    const { topics } = this;
    if (!topics) return;
    const owner = whose();
    const onDone = () => this.events.onDone();
    appStore.dispatch(setLoadingSave(true));
    this.run.reach(CONFIGURE, translate('configAPWaitInternet'));
    leaveAccessPoint();
    this.isWaiting = true;
    const end = network.onChange((state) => {
      if (!this.isWaiting || !hasInternet(state)) return;
      this.isWaiting = false;
      if (owner !== whose()) return this.stop();
      finishOnboarding({ topics, register: this.register, onDone }, this.run).finally(() => {
        end();
        closeSave();
      });
    });
    this.endWait = end;
  }

  /** The person has left. */
  leave() {
    if (!this.isWaiting) return this.stop();
    this.run = banners;
    this.events = { onAsk: () => {}, onDone: () => {} };
  }

  stop() {
    this.topics = undefined;
    this.isWaiting = false;
    this.endWait();
    closeSave();
  }
}

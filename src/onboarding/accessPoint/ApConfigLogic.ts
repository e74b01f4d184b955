import { saveWifi } from '../../app/savedWifi';
import { currentUser } from '../../app/session';
import { setShowButton } from '../../app/slices/apConfig';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import type { DevicePlace } from '../../device/family';
import type { Registration } from '../../device/registrars';
import type { HomeWifi } from '../common/deviceServer';
import { finishOnline } from '../common/finishOnboarding';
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

/** A switch of lamps that is back leads its old network again. */
const toldOf = (
  { isRestoreDevice, netkey, uuid }: DeviceTopicInfo & TopicParts,
  place: DevicePlace,
) =>
  isRestoreDevice
    ? { netkey, uuid, index: 0 }
    : { netkey: place.netkey, uuid: place.uuid, index: place.index };

interface Events {
  /** The person may want to change the network that the device is to use. */
  onAsk: () => void;
  onDone: () => void;
}

/** Gives a device its settings on its own access point, and takes it into the house from the home network. */
export class ApConfigLogic {
  private topics?: DeviceTopicInfo;
  private registration?: Registration;
  /** The device is being told, and may take its settings also when the person leaves. */
  private isTelling = false;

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
    this.registration = place?.registrationIn(wifi.wifiName);
    const told = place && toldOf(topics, place);
    this.isTelling = true;
    const outcome = await sendInfoToDevice(accessPoint, topics, wifi, told);
    if (this.topics !== topics) return;
    this.isTelling = false;
    if (outcome === 'taken') return this.saveAtHome();
    if (outcome === 'refused') run.fail(translate('configFail'), events.onAsk);
    if (run.hasLeft?.()) return this.leave();
    if (outcome === 'refused') return;
    // Its light tells the person more than the phone knows.
    run.fail(translate('config.noReceipt'), events.onAsk);
    appStore.dispatch(setShowButton(true));
  }

  /** Saves the device as soon as the phone has the internet again, which it has not on the access point. */
  saveAtHome() {
    const { topics, registration } = this;
    if (!topics) return;
    appStore.dispatch(setShowButton(false));
    this.run.reach(CONFIGURE, translate('configAPWaitInternet'));
    leaveAccessPoint();
    finishOnline({ topics, registration, onDone: () => this.events.onDone() }, this.run);
  }

  /** The person has left. */
  leave() {
    if (this.isTelling) return;
    this.stop();
    leaveAccessPoint();
  }

  stop() {
    this.topics = undefined;
    this.isTelling = false;
    appStore.dispatch(setShowButton(false));
  }
}

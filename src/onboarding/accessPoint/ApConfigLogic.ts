import { saveWifi } from '../../app/savedWifi';
import { currentUser } from '../../app/session';
import { setShowButton } from '../../app/slices/apConfig';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import { network } from '../../platform/network';
import type { NetworkState } from '../../platform/network/types';
import type { HomeWifi } from '../common/deviceServer';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import { createTopicForDeviceAndCheckRestoreV6, type DeviceTopicInfo } from '../common/topics';
import type { RunControl } from '../common/useRun';
import { leaveAccessPoint } from './phone';
import { sendInfoToDevice } from './settings';

const now = () => Math.floor(Date.now() / 1000);

const hasInternet = ({ isInternetReachable, details }: NetworkState) =>
  !!isInternetReachable && !isStartWithAllowConfig(details?.ssid ?? '');

interface Events {
  /** The person may want to change the network that the device is to use. */
  onAsk: () => void;
  onRestored: () => void;
}

/** Gives a device its settings on its own access point, and takes it into the house from the home network. */
export class ApConfigLogic {
  private topics?: DeviceTopicInfo;
  private endWait = () => {};

  constructor(
    private run: RunControl,
    private events: Events,
  ) {}

  async doAPConfig(accessPoint: string, rootId: string, wifi: HomeWifi) {
    const user = currentUser();
    if (!user) return;
    const { run, events } = this;
    this.stop();
    run.restart();
    run.reach(CONFIGURE);
    saveWifi(wifi.wifiName, wifi.wifiPass).catch(() => {});
    const { room } = appStore.getState().room;
    const topics = createTopicForDeviceAndCheckRestoreV6(user, rootId, room, now());
    this.topics = topics;
    const outcome = await sendInfoToDevice(accessPoint, topics, wifi);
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
    const { onRestored } = this.events;
    appStore.dispatch(setShowButton(false));
    this.run.reach(CONFIGURE, translate('configAPWaitInternet'));
    leaveAccessPoint();
    let isSaved = false;
    this.endWait = network.onChange((state) => {
      if (isSaved || !hasInternet(state)) return;
      isSaved = true;
      finishOnboarding({ topics, onRestored }, this.run);
    });
  }

  stop() {
    this.topics = undefined;
    this.endWait();
    appStore.dispatch(setShowButton(false));
  }
}

import { TYPE_QR_GENERATE_WF } from '../../app/constants/setup';
import { currentUser } from '../../app/session';
import { setShowButton } from '../../app/slices/apConfig';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { getRootTypeByRootID } from '../../bluetooth/adverts';
import { BluetoothService } from '../../bluetooth/BluetoothService';
import { BluetoothConfigCmd } from '../../bluetooth/configuration';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import { Seeker } from '../../bluetooth/seeker';
import type { Frame } from '../../device/family';
import { frameText } from '../../device/frames/frame';
import { getRootIdByPeripheral } from '../../device/helpers/bluetoothNames';
import { isOf } from '../../device/kinds';
import { isRootId } from '../../device/topics';
import type { HomeWifi } from '../common/deviceServer';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import { createTopicForDeviceAndCheckRestore, type DeviceTopicInfo } from '../common/topics';
import { whose } from '../common/unsaved';
import type { RunControl } from '../common/useRun';
import { resetWifiForDeviceBluetoothConfig } from '../slices';

// ms
/** in which a device is connected and has said who it is */
const CONNECTS = 15_000;
/** after a connection that has failed; it may be tried once more */
const GIVES_UP = 2000;
/** from its settings to its receipt */
const ANSWERS = 8000;
/** in which it joins the Wi-Fi, and then the broker */
const JOINS = 60_000;

const isLockHub = isOf('lockHub');
/** What a device is told of its network and its topics. A hub of locks that is back keeps its locks. */
function setInfoCommand(topics: DeviceTopicInfo, { wifiName, wifiPass }: HomeWifi): string {
  const { rootId, topicPub: pub, topicSub: sub, isRestoreDevice } = topics;
  const isKnownHub = isRestoreDevice && isLockHub(getRootTypeByRootID(rootId));
  return frameText({
    ...{ cmd: BluetoothConfigCmd.KEY_SET_INFO, pub, sub, ssid: wifiName, pass: wifiPass },
    ...(isKnownHub && { rs: 1 }),
  });
}

interface Events {
  /** The device waits for its network. */
  onReady: () => void;
  onDone: () => void;
}

/** There is one link for all set-ups. */
let latest: BluetoothConfigLogic | undefined;

/** Gives a device found nearby its network and its topics over Bluetooth, and takes it into the house. */
export class BluetoothConfigLogic {
  private rootId: string;
  /** While it is asked for a network, and while it joins one, the device may leave. */
  private isLinkNeeded = false;
  private patience?: ReturnType<typeof setTimeout>;
  /** what it is told as soon as it listens */
  private wifi?: HomeWifi;
  private topics?: DeviceTopicInfo;
  /** It has taken its settings, and joins the Wi-Fi: for whom. */
  private joinsFor?: string;
  private hasLeft = false;

  constructor(
    private device: ScannedDevice,
    private run: RunControl,
    private events: Events,
  ) {
    this.rootId = getRootIdByPeripheral(device);
  }

  connectDevice = () => {
    latest?.stop();
    latest = this;
    // One that says nothing is still connected.
    this.stop();
    this.run.restart();
    if (!isRootId(this.rootId)) return this.run.fail(translate('configDeviceNotSupport'));
    appStore.dispatch(resetWifiForDeviceBluetoothConfig());
    BluetoothService.onChangerStateConnection((state) => this.follow(state));
    BluetoothService.onHandleUpdateValueForCharacteristic((frame) =>
      this.handleUpdateValueForCharacteristic(frame),
    );
    BluetoothService.connectDevice(this.device);
  };

  private follow(state: number) {
    if (state === Seeker.STATE_CONNECT_START) this.awaitLink(CONNECTS);
    else if (state === Seeker.STATE_CONNECT_NONE && this.isLinkNeeded) this.awaitLink(GIVES_UP);
    else if (state === Seeker.STATE_CONNECT_NONE && this.joinsFor) this.lose();
    else if (state === Seeker.STATE_CONNECT_DONE) {
      this.isLinkNeeded = false;
      clearTimeout(this.patience);
      if (this.wifi) this.tell(this.wifi);
      else this.events.onReady();
    }
  }

  /** Gives the device its network; it is connected again when it has left meanwhile. */
  setInfoConfig(wifi: HomeWifi) {
    this.wifi = wifi;
    if (BluetoothService.state === Seeker.STATE_CONNECT_DONE) this.tell(wifi);
    else this.connectDevice();
  }

  private tell(wifi: HomeWifi) {
    const user = currentUser();
    if (!user) return;
    const { room } = appStore.getState().room;
    this.topics = createTopicForDeviceAndCheckRestore(user, this.rootId, room);
    this.run.reach(CONFIGURE);
    this.awaitLink(ANSWERS);
    BluetoothService.sendCmd(setInfoCommand(this.topics, wifi), this.rootId);
  }

  private handleUpdateValueForCharacteristic({ cmd }: Frame) {
    if (!this.topics) return;
    // Without a network there is none to join: the receipt is all that comes.
    if (cmd === BluetoothConfigCmd.KEY_SET_INFO && this.wifi?.wifiName) {
      this.isLinkNeeded = false;
      this.await(JOINS, 'config.notJoined', this.events.onReady);
      this.joinsFor = whose();
    } else if (
      cmd === BluetoothConfigCmd.KEY_SET_INFO ||
      cmd === BluetoothConfigCmd.KEY_CONFIG_DONE
    )
      this.finish(this.topics);
  }

  /** It has its settings, and can no longer tell whether it has joined the Wi-Fi: its light does. */
  private lose() {
    clearTimeout(this.patience);
    if (this.hasLeft) return this.save();
    this.run.fail(translate('config.noReceipt'), this.events.onReady);
    appStore.dispatch(setShowButton(true));
  }

  save() {
    if (this.topics) this.finish(this.topics);
  }

  private finish(topics: DeviceTopicInfo) {
    const isOurs = !this.hasLeft || this.joinsFor === whose();
    this.stop();
    if (!isOurs) return;
    const { onDone } = this.events;
    finishOnboarding({ topics, onDone, from: TYPE_QR_GENERATE_WF }, this.run);
  }

  private awaitLink(ms: number) {
    this.isLinkNeeded = true;
    this.await(ms, 'config.timeout', this.connectDevice);
  }
  private await(ms: number, text: TextKey, retry: () => void) {
    clearTimeout(this.patience);
    this.patience = setTimeout(() => {
      this.isLinkNeeded = false;
      this.topics = undefined;
      this.joinsFor = undefined;
      this.run.fail(translate(text), retry);
      if (this.hasLeft) this.stop();
    }, ms);
  }

  /** The person has left. */
  leave() {
    if (!this.joinsFor) return this.stop();
    this.hasLeft = true;
  }

  stop() {
    clearTimeout(this.patience);
    appStore.dispatch(setShowButton(false));
    this.topics = undefined;
    this.joinsFor = undefined;
    BluetoothService.onChangerStateConnection(null);
    BluetoothService.onHandleUpdateValueForCharacteristic(null);
    BluetoothService.disconnect();
  }
}

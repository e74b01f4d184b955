import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { saveWifi } from '../../app/savedWifi';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { type TextKey, translate } from '../../app/texts/translate';
import { isStartWithAllowConfig } from '../../device/helpers/setUp';
import {
  getInfoConfigV4,
  getInfoDeviceHardWareByIP,
  type HomeWifi,
  isAccepted,
  sendConfigV4,
  sendInfoServerToHardware,
} from '../common/deviceServer';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import { createTopicForDeviceAndCheckRestore, type DeviceTopicInfo } from '../common/topics';
import { whose } from '../common/unsaved';
import type { RunControl } from '../common/useRun';
import { UdpControl } from './UdpControl';
import { WifiBroadcast } from './WifiBroadcast';

/** ms for which a device is looked for */
const SEARCH_ENDS = 60_000;

/** What the person is told. */
class Refusal extends Error {
  constructor(readonly text: TextKey) {
    super(text);
  }
}

function topicsFor(rootId: string | undefined) {
  const user = currentUser();
  if (!user || !rootId || !isStartWithAllowConfig(rootId))
    throw new Refusal('configDeviceNotSupport');
  return createTopicForDeviceAndCheckRestore(user, rootId, appStore.getState().room.room);
}

const failAs = (text: TextKey) => () => {
  throw new Refusal(text);
};

/** Lets a device join the Wi-Fi, and takes it into the house. */
export class SmartConfig {
  private broadcast = new WifiBroadcast();
  private udpControl = new UdpControl();
  /** changes with every search; what an earlier one still brings is dropped */
  private search = 0;
  /** A device has joined the Wi-Fi, and takes its settings. */
  private hasJoined = false;

  constructor(
    private run: RunControl,
    private onDone: () => void,
  ) {}

  start(wifi: HomeWifi, bssid: string) {
    this.stop();
    this.run.restart();
    saveWifi(wifi.wifiName, wifi.wifiPass).catch(() => {});
    const { search } = this;
    const retry = () => this.start(wifi, bssid);
    const toJoin = { ssid: wifi.wifiName, bssid, pass: wifi.wifiPass };
    this.broadcast.start(toJoin, SEARCH_ENDS, async (ip) => {
      if (!ip) return this.run.fail(translate('configNotFound'), retry);
      this.run.reach(CONFIGURE, translate('configFoundDeviceAtIp', { ip }));
      const owner = whose();
      this.hasJoined = true;
      try {
        const topics = await this.giveSettings(ip, wifi);
        if (search === this.search && owner === whose()) this.finish(topics);
      } catch (error) {
        const text = error instanceof Refusal ? error.text : 'configFail';
        if (search === this.search) this.run.fail(translate(text), retry);
      }
    });
  }

  /** The person has left. */
  leave() {
    if (!this.hasJoined) this.stop();
  }

  stop() {
    this.search++;
    this.hasJoined = false;
    this.broadcast.stop();
    this.udpControl.stop();
  }

  /** Newer devices have an HTTP server, older ones a simpler one, the oldest hear datagrams. */
  private async giveSettings(ip: string, wifi: HomeWifi): Promise<DeviceTopicInfo> {
    const info = await getInfoConfigV4(ip).catch(() => undefined);
    if (info) {
      const topics = topicsFor(info.root_id);
      const receipt = await sendConfigV4({ ...wifi, ...topics }, ip).catch(failAs('configFail'));
      if (!isAccepted(receipt)) throw new Refusal('configFail');
      return topics;
    }
    const older = await getInfoDeviceHardWareByIP(ip).catch(() => undefined);
    if (older) {
      const topics = topicsFor(older.id);
      await sendInfoServerToHardware(ip, topics.topicSub, topics.topicPub);
      return topics;
    }
    const topics = await this.udpControl.run(ip, topicsFor);
    if (!topics) throw new Refusal('config.errorUdpTimeOut');
    return topics;
  }

  private finish(topics: DeviceTopicInfo) {
    finishOnboarding({ topics, onDone: this.onDone, from: TYPE_QR_GENERATE_MESH }, this.run);
  }
}

import { confirm } from '../../app/alert';
import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { FlagGlobal } from '../../app/flags';
import { flashMessageShowWarning } from '../../app/flash';
import type { DeviceRecord, Id, Numeric } from '../../app/records';
import { addMetaDevice } from '../../app/server/meta';
import { currentHouse, currentUser } from '../../app/session';
import { type TextKey, translate } from '../../app/texts/translate';
import { META_KEY_GATEWAY_INFO, META_KEY_LAST_GATEWAY_ADDRESS } from '../../device/lan/codes';
import { updateTopicSubAndPubDevice } from '../../device/lan/requests';
import {
  KEY_CALLBACK_SUCCESS_SEND_MQTT_SERVER,
  scanGateway,
  TcpConfig,
} from '../../device/lan/transport';
import { getDeviceById, getDeviceListByRootID } from '../../device/lookup';
import { addAndNote, type Registrar } from '../../device/registrars';
import { isOwenDevice } from '../../device/rights';
import { finishOnboarding } from '../common/finishOnboarding';
import { CONFIGURE } from '../common/steps';
import type { RunControl } from '../common/useRun';
import { moveChildren } from './moveChildren';

/** ms for which a gateway is looked for: one that waits announces itself every second */
const SEARCH_ENDS = 30_000;
/** ms before the search goes on after a gateway that is not meant */
const PAUSE = 1000;
/** ms within which a gateway takes its settings */
const TAKES = 15_000;

interface GatewayNotes {
  /** the keys that it was given, and its own address */
  network: { netkey: unknown; appkey: unknown; device_addr: Numeric };
  /** whose devices it now leads */
  before?: Id;
}

async function noteNetwork(id: Id, topicSub: string, { network, before }: GatewayNotes) {
  await addMetaDevice(id, META_KEY_GATEWAY_INFO, JSON.stringify(network));
  // No address is given out twice by this phone, whatever the server knows.
  const house = currentHouse()?.id ?? '';
  await addMetaDevice(house, META_KEY_LAST_GATEWAY_ADDRESS, network.device_addr).catch(() => {});
  const old = before && getDeviceById(before);
  const lost = old ? await moveChildren(old, topicSub) : [];
  if (lost.length > 0)
    flashMessageShowWarning(
      translate('gateway.devicesLost', { names: lost.map(({ name }) => name).join(', ') }),
    );
}

export const gatewayRegistrar: Registrar = (device, notes: GatewayNotes) =>
  addAndNote(device, ({ id }) => noteNetwork(id, device.topicSub, notes));

interface KnownNotes extends GatewayNotes {
  id: Id;
  hasNewTopics: boolean;
}

/** It listens to other topics than before when the house or its owner has changed since. */
export const gatewayRestorer: Registrar = async (device, notes: KnownNotes) => {
  const { rootId, topicSub, topicPub } = device;
  const user = currentUser();
  if (user && notes.hasNewTopics)
    await updateTopicSubAndPubDevice(user, rootId, topicSub, topicPub);
  await noteNetwork(notes.id, topicSub, notes);
  return [];
};

/** Finds a gateway that waits in the local network, and takes it into the house. */
export class GatewaySetup {
  private client = new TcpConfig();
  private socket?: { close(): void };
  private timers: ReturnType<typeof setTimeout>[] = [];
  /** those that are somebody else's */
  private refused = new Set<string>();
  /** changes with every search; what an earlier one still brings is dropped */
  private search = 0;

  /** `old`: the gateway whose place it takes, or one of the devices that were behind it */
  constructor(
    private run: RunControl,
    private onDone: () => void,
    private old: DeviceRecord | null = null,
  ) {}

  start = () => {
    this.stop();
    this.run.restart();
    FlagGlobal.gatewayRestore = this.old;
    this.after(SEARCH_ENDS, () => this.fail('gateway.notFound'));
    this.listen();
  };

  stop() {
    this.search++;
    this.timers.splice(0).forEach(clearTimeout);
    this.client.stop();
    this.socket?.close();
    this.socket = undefined;
    FlagGlobal.gatewayRestore = null;
  }

  private after(ms: number, act: () => void) {
    this.timers.push(setTimeout(act, ms));
  }

  private fail(text: TextKey) {
    this.stop();
    this.run.fail(translate(text), this.start);
  }

  private listen() {
    const { search } = this;
    scanGateway((_, from, socket) => {
      if (search !== this.search) return socket.close();
      this.socket = socket;
      if (!from) return;
      // The port is free again only when this one has been heard.
      if (this.refused.has(from.address)) this.after(PAUSE, () => this.listen());
      else this.ask(from.address);
    });
  }

  /** Any gateway that waits can be heard here: the person says whether it is his, before it gets the keys. */
  private async ask(address: string) {
    const { search } = this;
    this.timers.splice(0).forEach(clearTimeout);
    this.run.reach(CONFIGURE, translate('config.onFoundDevice'));
    const isMeant = await confirm({
      title: translate('gateway.found'),
      message: translate('gateway.isItYours', { address }),
      ok: translate('gateway.add'),
      cancel: translate('gateway.searchOn'),
    });
    if (search !== this.search) return;
    if (isMeant) return this.connect(address);
    this.refused.add(address);
    this.start();
  }

  private connect(address: string) {
    this.run.reach(CONFIGURE);
    this.after(TAKES, () => this.fail('gateway.notTaken'));
    this.client.init(currentUser(), address, (event) => {
      // Its connection ends with the set-up.
      if (!this.client.client) return;
      if (event === KEY_CALLBACK_SUCCESS_SEND_MQTT_SERVER) this.save();
      else this.fail('gateway.notTaken');
    });
    this.client.start();
  }

  private save() {
    const { deviceId: rootId, topicSub, topicPub, netkey, appkey, addr } = this.client;
    const { old } = this;
    this.stop();
    const [known] = getDeviceListByRootID(rootId).filter(isOwenDevice);
    const notes: GatewayNotes = {
      network: { netkey, appkey, device_addr: addr },
      before: (old ?? known)?.id,
    };
    const restoration = known && {
      by: 'knownGateway',
      notes: {
        ...notes,
        ...{ id: known.id, hasNewTopics: known.topicsub !== topicSub },
      } satisfies KnownNotes,
    };
    finishOnboarding(
      {
        topics: { rootId, topicSub, topicPub, isRestoreDevice: !!known },
        registration: { by: 'gateway', notes },
        restoration,
        onDone: this.onDone,
        from: TYPE_QR_GENERATE_MESH,
      },
      this.run,
    );
  }
}

import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import type { DeviceRecord } from '../../app/records';
import { Secure } from '../../app/secure';
import { addMetaDevice } from '../../app/server/meta';
import { currentUser } from '../../app/session';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { BluetoothService } from '../../bluetooth/BluetoothService';
import { BluetoothConfigCmd } from '../../bluetooth/configuration';
import type { ScannedDevice } from '../../bluetooth/newDevices';
import type { Frame } from '../../device/family';
import { addDeviceRoot } from '../../device/requests';
import { isRootId } from '../../device/topics';
import { finishOnboarding } from '../../onboarding/common/finishOnboarding';
import { createTopicForDeviceAndCheckRestore } from '../../onboarding/common/topics';
import type { RunControl } from '../../onboarding/common/useRun';
import { SmartLockCmd } from '../slock/SmartLockCmd';

/** ms in which a lock is connected and has told of itself */
const PATIENCE = 15_000;

/** The bytes of the lock's Bluetooth address, by which phones will know it; nothing when it tells none. */
export function macOf({ mac }: Frame): number[] | undefined {
  const bytes = typeof mac === 'string' ? Secure.macHexToDecArray(mac) : mac;
  return Array.isArray(bytes) && bytes.some((byte) => byte > 0) ? bytes : undefined;
}

/** Takes a lock into the house that waits for its set-up nearby. It needs no network. */
export class BluetoothConfigLogicSlock {
  private patience?: ReturnType<typeof setTimeout>;

  constructor(
    private lock: ScannedDevice,
    private run: RunControl,
    private onDone: () => void,
  ) {}

  connectDevice = () => {
    this.stop();
    this.run.restart();
    BluetoothService.onHandleUpdateValueForCharacteristic((frame) => {
      if (frame.cmd === BluetoothConfigCmd.KEY_GET_INFO) this.register(frame);
    });
    this.patience = setTimeout(
      () => this.run.fail(translate('config.timeout'), this.connectDevice),
      PATIENCE,
    );
    BluetoothService.connectDevice(this.lock);
  };

  private register(information: Frame) {
    // It tells it again after each connection.
    BluetoothService.onHandleUpdateValueForCharacteristic(null);
    clearTimeout(this.patience);
    const user = currentUser();
    const rootId = String(information.device_id ?? '');
    if (!user || !isRootId(rootId)) return this.run.fail(translate('configDeviceNotSupport'));

    const { room } = appStore.getState().room;
    const known = createTopicForDeviceAndCheckRestore(user, rootId, room);
    let records: DeviceRecord[] | undefined;
    const register = async () => {
      // A second attempt may only have to note its address.
      records ??= (await addDeviceRoot(user, rootId, known.topicSub, known.topicPub)).data;
      const mac = macOf(information);
      const [first] = records;
      const note = JSON.stringify({ ...information, mac });
      const save = () => addMetaDevice(first?.id ?? '', SmartLockCmd.META_MAC, note);
      // Without it no phone would find the lock again.
      if (first && mac) await save().catch(save);
      return records;
    };
    // Locks are never restored: whoever resets one is to begin with no old codes.
    const topics = { ...known, isRestoreDevice: false };
    const { onDone } = this;
    finishOnboarding({ topics, register, onDone, from: TYPE_QR_GENERATE_MESH }, this.run);
  }

  /** Asks the lock for the codes that open it once; from then on the house knows them. */
  askForCodes = () =>
    BluetoothService.sendCmd(
      SmartLockCmd.getCmdGetListPswByMethodId(SmartLockCmd.METHOD_UNLOCK_PSW_ONLY_ONE),
      this.lock.name,
    );

  stop() {
    clearTimeout(this.patience);
    BluetoothService.onHandleUpdateValueForCharacteristic(null);
    BluetoothService.disconnect();
  }
}

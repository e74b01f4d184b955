import { flashMessageShowSuccess, flashMessageShowWarning } from '../../app/flash';
import { isIos } from '../../app/helpers/phone';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, Numeric } from '../../app/records';
import { RequestClient } from '../../app/server/RequestClient';
import { ApiUrlTable } from '../../app/server/urls';
import { appStore } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { getLocalNameByPeripheral, takenByUpdate } from '../../bluetooth/adverts';
import { CommonDataStatic } from '../../bluetooth/flags';
import { askForBluetooth, tellWhatIsMissing } from '../../bluetooth/grants';
import { Link } from '../../bluetooth/links';
import { BluetoothControlNew } from '../../bluetooth/manager';
import { Search } from '../../bluetooth/search';
import { askDevice } from '../../device/ask';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { DeviceFirmware } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { kindOf } from '../../device/kinds';
import { controlDeviceLan } from '../../device/lan/connection';
import { getDeviceById } from '../../device/lookup';
import { bluetooth } from '../../platform/bluetooth';
import type { Peripheral } from '../../platform/bluetooth/types';
import { keepAwake } from '../../platform/keepAwake';
import { isHeardByPhoneAlone } from '../commands';
import {
  type FirmwareVersionInfo,
  setUpdateInfo,
  type UpdateInfo,
  type UpdateProblem,
} from '../slices';
import { awaitBuild, failUpdate } from '../updates';
import { sendPackage } from './dfu/sendPackage';
import { LONGEST_IMAGE, sendImage } from './transfer';

// Updates for which the phone stands beside the device: it puts the device into its update mode, looks for it there,
// and writes the firmware into its chip.

/** seconds */
const SEARCH = 12;
/** ms that a device takes to enter its update mode */
const CHANGES_MODE = 2000;
/** ms for which a device that hears nobody else is looked for */
const LINKS = 12_000;
/** ms in which the phone has sent what it has taken, and the chip begins to install it */
const LEAVES = 1000;
/** ms between two packets. An iPhone says that it has sent what it has only taken. */
const SPACING = isIos ? 15 : 8;
/** ms for each thousand packets: locks need longer between them, the larger the image is */
const LOCK_SPACING = 2;

/** A part of the name is enough, since names may be cut off; a short one could be anybody's. */
const SHORTEST_PART = 6;
const plain = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');
export function isNamedAfter(peripheral: Peripheral, rootId: string): boolean {
  const name = plain(getLocalNameByPeripheral(peripheral));
  return name.length >= SHORTEST_PART && plain(rootId).includes(name);
}

/** Scene buttons advertise their sort there: the one that the phone has just told is meant. */
const isInUpdateMode = (found: Peripheral, { root_id, root_type }: DeviceRecord) =>
  isNamedAfter(found, root_id) ||
  [found.name, getLocalNameByPeripheral(found)].includes(
    kindOf(root_type)?.firmware?.waitsAs ?? root_id,
  );

async function loadImage(link_file: string): Promise<Uint8Array> {
  const { data } = await RequestClient.post<number[]>(ApiUrlTable.readFileBin(), { link_file });
  const image = Uint8Array.from(data);
  if (image.length === 0 || image.length > LONGEST_IMAGE) throw new Error('This is no firmware');
  return image;
}

/** How a device nearby gets its firmware. */
interface Way {
  /** Puts it into its update mode, or says why it cannot be. None: somebody else has put it there. */
  enter?: (device: DeviceRecord) => Promise<UpdateProblem | undefined>;
  /** recognises it there */
  isWanted: (peripheral: Peripheral) => boolean;
  send: (
    peripheralId: string,
    image: Uint8Array,
    onPercent: (percent: number) => void,
  ) => Promise<void>;
}

async function enterUpdateMode(device: DeviceRecord): Promise<undefined> {
  if (isHeardByPhoneAlone(device)) {
    BluetoothControlNew.startFindAndConnect(device);
    const end = Date.now() + LINKS;
    while (!getDeviceById(device.id)?.devicesBle && Date.now() < end) await pause(200);
  }
  // One that waits for its firmware already hears nothing: it is found all the same.
  controlDeviceLan(getDeviceById(device.id) ?? device, LanCmd.changerDfuMode(device));
  takenByUpdate.add(device.root_id);
  await pause(CHANGES_MODE);
}

/** The first connectable peripheral that is wanted; none when the time is over. */
const find = (isWanted: (peripheral: Peripheral) => boolean) =>
  new Promise<Peripheral | undefined>((found) => {
    const search = new Search(
      (peripheral) => {
        if (!peripheral.advertising.isConnectable || !isWanted(peripheral)) return;
        search.stop();
        found(peripheral);
      },
      () => found(undefined),
    );
    search.start(SEARCH).catch(() => found(undefined));
  });

const spacingFor = ({ root_type: kind }: DeviceRecord, image: Uint8Array) =>
  FunctionCustom.isTypeSlock(kind) ? (image.length / 16 / 1000) * LOCK_SPACING : SPACING;

const sendTo =
  (device: DeviceRecord): Way['send'] =>
  (peripheralId, image, onPercent) =>
    sendImage(peripheralId, image, spacingFor(device, image), onPercent);

let isRunning = false;

/** Writes firmware into a device nearby. Of one that somebody else has put there nobody will tell what it runs. */
async function writeFirmware(
  device: DeviceRecord,
  firmware: FirmwareVersionInfo,
  { enter, isWanted, send }: Way,
) {
  if (isRunning) return flashMessageShowWarning(translate('updateFw.otherRuns'));
  if (!(await askForBluetooth())) return tellWhatIsMissing();
  if (!CommonDataStatic.isBleTurnOn) return flashMessageShowWarning(translate('bluetooth.turnOn'));

  const info: UpdateInfo = {
    isUpdating: true,
    image: firmware.fwType,
    build: Number(firmware.versionCode),
    startedAt: Date.now(),
    progress: 0,
  };
  const show = (more: Partial<UpdateInfo>) =>
    appStore.dispatch(setUpdateInfo(device, { ...info, ...more }));
  isRunning = true;
  const endAwake = keepAwake();
  let link: Link | undefined;
  try {
    show({ step: 'load' });
    const image = await loadImage(firmware.url).catch(() => undefined);
    if (!image) return failUpdate(device, 'notLoaded');
    show({ step: 'search' });
    const problem = await enter?.(device);
    if (problem) return failUpdate(device, problem);
    const peripheral = await find(isWanted);
    if (!peripheral) return failUpdate(device, 'notFound');
    show({ step: 'connect' });
    link = new Link(peripheral, device.root_id);
    await link.connect();
    await bluetooth.retrieveServices(peripheral.id);
    await send(peripheral.id, image, (progress) => show({ step: 'send', progress }));
    await pause(LEAVES);
    if (enter) awaitBuild(device, { ...info, step: 'install', progress: 100 });
    else {
      show({ isUpdating: false });
      flashMessageShowSuccess(translate('updateFw.installsAlone', { name: device.name }));
    }
  } catch {
    failUpdate(device, 'lost');
  } finally {
    link?.close();
    takenByUpdate.delete(device.root_id);
    endAwake();
    isRunning = false;
  }
}

/** Updates a device of the house. In its update mode it advertises its id. */
export const updateByPhone = (device: DeviceRecord, firmware: FirmwareVersionInfo) =>
  writeFirmware(device, firmware, {
    enter: enterUpdateMode,
    isWanted: (found) => isInUpdateMode(found, device),
    send: sendTo(device),
  });

/** Updates the second chip of a device, once the device has agreed. */
export const updateByLoader = (
  device: DeviceRecord,
  firmware: FirmwareVersionInfo,
  { ask, name }: NonNullable<DeviceFirmware['byPhone']>,
) =>
  writeFirmware(device, firmware, {
    async enter() {
      const answer = await askDevice({ device, command: ask(device) }).catch(() => undefined);
      if (!answer) return 'notFound';
      if (!equalVal(answer.val as Numeric, 1)) return 'notAllowed';
      takenByUpdate.add(device.root_id);
      await pause(LEAVES);
      return undefined;
    },
    isWanted: (found) => [getLocalNameByPeripheral(found), found.name].includes(name),
    send: sendPackage,
  });

/** Updates whichever device of a sort somebody has put into its update mode. */
export function updateNearby(
  kind: string,
  name: string,
  firmware: FirmwareVersionInfo,
  isWanted: Way['isWanted'],
) {
  const device = { root_id: kind, root_type: kind, name } as DeviceRecord;
  return writeFirmware(device, firmware, { isWanted, send: sendTo(device) });
}

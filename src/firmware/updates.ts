import {
  flashMessageShowError,
  flashMessageShowSuccess,
  flashMessageShowWarning,
  ToastJS,
} from '../app/flash';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { type TextKey, translate } from '../app/texts/translate';
import { tryToAsk } from '../device/ask';
import { DeviceStatus } from '../device/DeviceStatus';
import type { Frame } from '../device/family';
import { kindOf } from '../device/kinds';
import { getDeviceListByRootID } from '../device/lookup';
import { MqttControlNew } from '../device/mqtt/send';
import { setDevicesStatusOffline } from '../device/stateRound';
import { chipsOf, offersFor } from './chips';
import { askForVersion, orderFor } from './commands';
import {
  type FirmwareVersionInfo,
  setUpdateInfo,
  type UpdateInfo,
  type UpdateProblem,
} from './slices';

// Updates that run. Sent is not done: an update is over when the device reports the new build, when it says no, when it
// comes back with the old one, or when it has been silent for too long.

/** ms that the usual update of a kind takes for one percent */
const PACE = 200;
export const getTimeDelayOfDevice = ({ root_type: kind }: DeviceRecord) =>
  kindOf(kind)?.firmware?.pace ?? PACE;

/** ms that an update usually takes */
const usualTime = (device: DeviceRecord) => 100 * getTimeDelayOfDevice(device);
/** ms in which the device comes back to its network afterwards, at the latest */
const RETURNS = 60_000;
/** ms between two looks at a running update */
const LOOK = 5000;
/** ms in which a device cannot have got anything: it has only come back to its network */
const TOO_SOON = 3000;

export const getUpdateInfo = ({ root_id }: DeviceRecord): UpdateInfo | undefined =>
  appStore.getState().update.listUpdateInfo[root_id];

const put = (device: DeviceRecord, info: UpdateInfo) =>
  void appStore.dispatch(setUpdateInfo(device, info));

/** What is known of the progress; without that what is usual by now, which never says that it is done. */
export function percentOf(device: DeviceRecord, { progress, startedAt }: UpdateInfo): number {
  if (progress !== undefined) return progress;
  return Math.min(99, 1 + Math.floor((Date.now() - startedAt) / getTimeDelayOfDevice(device)));
}

const problems: Record<UpdateProblem, TextKey> = {
  notAllowed: 'updateFw.notAllowed',
  refused: 'updateFw.refused',
  old: 'updateFw.stillOld',
  silent: 'updateFw.silent',
  notLoaded: 'updateFw.notLoaded',
  notFound: 'updateFw.notFound',
  lost: 'updateFw.lost',
};
export const textOfProblem = (problem: UpdateProblem) => translate(problems[problem]);

/** The device has not got its new firmware. */
export function failUpdate(device: DeviceRecord, problem: UpdateProblem) {
  const info = getUpdateInfo(device);
  if (!info?.isUpdating) return;
  put(device, { ...info, isUpdating: false, problem });
  flashMessageShowError(`${device.name}: ${textOfProblem(problem)}`);
  if (device.status !== DeviceStatus.DEVICE_UPDATING) return;
  // It said that it had begun. Whether it still works is for it to tell.
  const ids = getDeviceListByRootID(device.root_id).map(({ id }) => id);
  appStore.dispatch(setDevicesStatusOffline(ids));
  askForVersion(device);
}

/**
 * The device has reported: this may be the end of its update. `isTold`: it has told its own versions; `hasStarted`: for
 * the first time since it was started.
 */
export function versionHeard(device: DeviceRecord, isTold: boolean, hasStarted: boolean) {
  const info = getUpdateInfo(device);
  if (!info || (!info.isUpdating && !info.problem)) return;
  const { image, build, startedAt, step } = info;
  const chip = chipsOf(device).find((one) => one.image === image);
  if (chip?.build === build) {
    // One that was given up may come late.
    put(device, { image, build, startedAt, isUpdating: false });
    flashMessageShowSuccess(translate('updateFw.done', { name: device.name, build }));
    return;
  }
  // A chip that waits for firmware from the phone says nothing: it has started anew.
  const isBack = (isTold && step === 'install') || (hasStarted && chip?.part === 'main');
  if (isBack && Date.now() - startedAt > TOO_SOON) failUpdate(device, 'old');
}

/** Looks after an update until it is over. */
function follow(rootId: string, startedAt: number) {
  setTimeout(() => {
    const [device] = getDeviceListByRootID(rootId);
    if (!device) return;
    const info = getUpdateInfo(device);
    if (!info?.isUpdating || info.startedAt !== startedAt) return;
    // One that tells of its progress takes the time that it takes.
    const age = Date.now() - (info.heardAt ?? startedAt);
    if (age > 2 * usualTime(device) + RETURNS && !device.isUpdatingDeviceLink)
      return failUpdate(device, 'silent');
    // Its report may have been lost on the way.
    if (age > usualTime(device) || info.step === 'install') askForVersion(device, info.image);
    follow(rootId, startedAt);
  }, LOOK);
}

/** From now on the device has to report its new firmware. */
export function awaitBuild(device: DeviceRecord, info: Omit<UpdateInfo, 'startedAt'>) {
  const startedAt = Date.now();
  put(device, { ...info, startedAt });
  follow(device.root_id, startedAt);
}

/** Answers with a result say 1 when the device agrees. */
const isRefusal = ({ result }: Frame) => result !== undefined && Number(result) !== 1;

/**
 * Tells a device to fetch new firmware: the given one, or what is offered for it. False when it could not be told;
 * the person then knows why.
 */
export function sendCmdUpdate(
  device: DeviceRecord,
  firmware: FirmwareVersionInfo | undefined = offersFor(device)[0]?.firmware,
): boolean {
  const chip = chipsOf(device).find(({ image }) => image === firmware?.fwType);
  const order = chip && firmware?.url ? orderFor(device, chip, firmware.url) : undefined;
  if (!chip || !firmware || !order?.command) {
    ToastJS.show(translate('updateFw.errorUrl'));
    return false;
  }
  const { isSent, answer } = tryToAsk({
    ...{ device: order.to, command: order.command },
    send: MqttControlNew.sendCmd,
  });
  answer.then(
    (reply) => isRefusal(reply) && failUpdate(device, 'refused'),
    () => {
      // Many say nothing until they are back.
    },
  );
  if (isSent)
    awaitBuild(device, {
      isUpdating: true,
      image: chip.image,
      build: Number(firmware.versionCode),
    });
  else flashMessageShowWarning(translate('updateFw.notSent'));
  return isSent;
}

/** The device itself says that its update is over. Which firmware it runs shows in its next report. */
export function updateComplete(device: DeviceRecord, hasFailed = false) {
  if (hasFailed) failUpdate(device, 'refused');
  else if (getUpdateInfo(device)?.isUpdating) askForVersion(device);
}

/** The device tells how far its update is. Another phone may have begun it, or this one before its last start. */
export function updateProgress(device: DeviceRecord, progress: number, downloadPcn?: number) {
  const info = getUpdateInfo(device);
  const offer = offersFor(device)[0];
  const told = { progress, downloadPcn, heardAt: Date.now() };
  if (info?.isUpdating) put(device, { ...info, ...told });
  else if (info?.problem === 'silent' && progress < 100) {
    // It was given up too early.
    const { problem: _, ...update } = info;
    awaitBuild(device, { ...update, ...told, isUpdating: true });
  } else if (offer && !info?.problem && progress < 100) {
    const { chip, build } = offer;
    awaitBuild(device, { isUpdating: true, image: chip.image, build, progress, downloadPcn });
  }
}

/** The gateway has let go of the update, as it was told to. */
export function stopUpdate(device: DeviceRecord) {
  const info = getUpdateInfo(device);
  if (info?.isUpdating) put(device, { ...info, isUpdating: false });
}

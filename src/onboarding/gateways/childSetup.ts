import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { FlagGlobal } from '../../app/flags';
import { errorText, flashMessageShowError } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, GatewayMeta, Id } from '../../app/records';
import { addMetaDevice } from '../../app/server/meta';
import { currentHouse, currentUser, myToken } from '../../app/session';
import { appStore, type Thunk } from '../../app/store';
import { creatRootIdSensor } from '../../bluetooth/adverts';
import { changeDataExtra, updateDataExtra } from '../../device/dataExtra';
import { extraOf } from '../../device/extraOf';
import { FunctionCustom } from '../../device/FunctionCustom';
import type { Frame } from '../../device/family';
import { LanCmd } from '../../device/frames/LanCmd';
import { controlDeviceLan } from '../../device/lan/connection';
import { getMetaDataGatewayTypeDevice } from '../../device/lan/gateway';
import type { JoiningReplies } from '../../device/lan/replies';
import { updateTopicSubAndPubDevice } from '../../device/lan/requests';
import {
  STEP_1_SEND_INFO,
  STEP_2_SAVE_SEVER,
  STEP_3_SAVE_OKE,
  setDataGatewayConfig,
  setDevicesConfigDeviceChild,
  setErrorGatewayConfig,
  setNumberDevicesVornPendingConfig,
  setStepConfigDeviceChild,
} from '../../device/lan/slices';
import { getDeviceListByRootID } from '../../device/lookup';
import { MQTTControl } from '../../device/mqtt/send';
import { addAndNote, type Registrar } from '../../device/registrars';
import { isOwenDevice } from '../../device/rights';
import {
  getTopicPubByTopicSub,
  getTopicSub,
  isRootId,
  replyTopicBehind,
} from '../../device/topics';
import type { Peripheral } from '../../platform/bluetooth/types';
import { finishOnboarding } from '../common/finishOnboarding';
import { banners, type RunControl } from '../common/useRun';

const { dispatch, getState } = appStore;

// Devices that ask to be set up.

/** A device repeats its question while it waits; after this time (ms) it has given up. */
const STILL_WAITS = 30_000;
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

/** Notes that a device waits, or that it no longer does. */
const noteWaiting =
  (deviceId: string, isWaiting: boolean): Thunk =>
  (dispatch) => {
    clearTimeout(waiting.get(deviceId));
    const forget = () => dispatch(noteWaiting(deviceId, false));
    if (isWaiting) waiting.set(deviceId, setTimeout(forget, STILL_WAITS));
    else waiting.delete(deviceId);
    dispatch(setNumberDevicesVornPendingConfig(waiting.size));
  };

/** the device whose answer is being prepared */
let answering = '';

/**
 * A device behind a gateway asks for its keys and address. Every phone in the house hears that; only the
 * one on which somebody has begun a set-up with this gateway answers, and only one device.
 */
export const handlerInfoDeviceChildConfig =
  (gateway: DeviceRecord, frame: Frame): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const deviceId = String(frame[LanCmd.JSON_DEVICE_ID] ?? '');
    const { stepConfigChild, dataConfig } = getState().gatewayProcess;
    const chosen = FlagGlobal.deviceGatewayConfig;
    const isAwaited =
      stepConfigChild === STEP_1_SEND_INFO && (!chosen || chosen.topicsub === gateway.topicsub);
    if (!deviceId || answering) return;
    if (dataConfig && equalVal(dataConfig[LanCmd.JSON_DEVICE_ID], deviceId)) {
      // It has not heard the answer.
      if (isAwaited) controlDeviceLan(gateway, JSON.stringify(dataConfig));
      return;
    }
    if (!isAwaited || dataConfig) {
      dispatch(noteWaiting(deviceId, true));
      return;
    }
    answering = deviceId;
    try {
      const near = frame[LanCmd.JSON_NEAR_ADDR] as number;
      const text = await LanCmd.cmdSendInfoConfigGatewayChild(deviceId, near);
      const config = JSON.parse(text);
      // Noted before it is used, or the next phone would give the same address.
      await addMetaDevice(
        currentHouse()?.id ?? '',
        LanCmd.META_KEY_LAST_GATEWAY_ADDRESS,
        config[LanCmd.JSON_DEVICE_ADDRESS],
      );
      if (getState().gatewayProcess.stepConfigChild !== STEP_1_SEND_INFO) return;
      dispatch(noteWaiting(deviceId, false));
      dispatch(setDataGatewayConfig(config));
      controlDeviceLan(gateway, text);
    } catch (error) {
      flashMessageShowError(error);
      dispatch(setErrorGatewayConfig(errorText(error)));
    } finally {
      answering = '';
    }
  };

// The device has taken them. From here on only this phone knows where it is heard, until the server does.

/** What has failed, and can be done again by the person. */
let failed: { isShown: () => boolean; again: () => unknown } | undefined;

/** Saves the device of this set-up once more, when that is all that it lacks. */
export function saveChildAgain(): boolean {
  if (!failed?.isShown()) return false;
  const { again } = failed;
  failed = undefined;
  void again();
  return true;
}

/** Tells of a device on the page of its set-up, and by banners once that is gone. */
const runOn = (isShown: () => boolean): RunControl => ({
  ...banners,
  reach() {
    if (!isShown()) return;
    dispatch(setErrorGatewayConfig(''));
    dispatch(setStepConfigDeviceChild(STEP_2_SAVE_SEVER));
  },
  fail(text, again, isSavedLater) {
    if (!isShown()) return banners.fail(text, again, isSavedLater);
    if (again) failed = { isShown, again };
    dispatch(setErrorGatewayConfig(text));
  },
  complete(records = []) {
    if (!isShown()) return banners.complete(records);
    dispatch(setDevicesConfigDeviceChild(records));
    dispatch(setStepConfigDeviceChild(STEP_3_SAVE_OKE));
  },
  hasLeft: () => !isShown(),
});

interface ChildNotes {
  /** JSON text of its place in the gateway's network */
  network: string;
}

/** Registers a device that is new to the user. */
export const childRegistrar: Registrar = (device, { network }: ChildNotes) =>
  addAndNote(device, async ({ root_id, topicpub }) => {
    await addMetaDevice(root_id, LanCmd.META_KEY_CHILD_GATEWAY_INFO, network);
    MQTTControl.subscribe(topicpub);
  });

interface MovedNotes extends ChildNotes {
  /** of its records */
  ids: readonly Id[];
  isWithoutHub: boolean;
}

/** Moves a device that the user already has onto its new gateway. */
export const childMover: Registrar = async ({ rootId, topicSub, topicPub }, notes: MovedNotes) => {
  const user = currentUser();
  const [first] = getDeviceListByRootID(rootId);
  if (first && (notes.isWithoutHub || 'noHS' in extraOf(first)))
    await noteHub(first, notes.isWithoutHub);
  await Promise.all(
    notes.ids.map(async (id) => {
      if (user) await updateTopicSubAndPubDevice(user, rootId, topicSub, topicPub);
      await addMetaDevice(id, LanCmd.META_KEY_CHILD_GATEWAY_INFO, notes.network);
    }),
  );
  MQTTControl.subscribe(topicPub);
  return [];
};

/** A device with a hub no longer works without one. */
const noteHub = (device: DeviceRecord, isWithoutHub: boolean) =>
  changeDataExtra(device, (extra) => {
    if (isWithoutHub && FunctionCustom.isTypeZel(device.root_type)) extra.noHS = true;
    else delete extra.noHS;
  });

/**
 * The device has taken the keys and the address that this phone gave it: it is registered, or restored when
 * the user has had it before. The slice then names no new records.
 */
export const handlerResponseInfoDeviceChildConfig =
  (gateway: DeviceRecord, frame: Frame): Thunk<Promise<void> | undefined> =>
  () => {
    const { dataConfig, stepConfigChild } = getState().gatewayProcess;
    const meta = getMetaDataGatewayTypeDevice(gateway);
    if (!dataConfig || !meta || stepConfigChild > STEP_1_SEND_INFO) return;
    const rootId = String(dataConfig[LanCmd.JSON_DEVICE_ID]);
    if (!equalVal(frame[LanCmd.JSON_DEVICE_ID] ?? rootId, rootId)) return;

    const address = Number(dataConfig[LanCmd.JSON_DEVICE_ADDRESS]);
    const place: GatewayMeta = {
      name: LanCmd.META_KEY_CHILD_GATEWAY_INFO,
      netkey: meta.netkey,
      appkey: meta.appkey,
      device_addr: address,
      devkey: frame[LanCmd.JSON_DEVKEY] as string | undefined,
    };
    const network = JSON.stringify(place);
    const known = getDeviceListByRootID(rootId);
    const [first] = known;
    const topics = {
      rootId,
      topicSub: gateway.topicsub,
      topicPub: replyTopicBehind(gateway.topicsub, address),
      isRestoreDevice: !!first && isOwenDevice(first) && extraOf(first).noHS !== true,
    };
    const ids = known.map(({ id }) => id);
    const isWithoutHub = !!frame.configWithoutHs;
    return finishOnboarding(
      {
        topics,
        registration: { by: 'child', notes: { network } satisfies ChildNotes },
        restoration: {
          by: 'movedChild',
          notes: { network, ids, isWithoutHub } satisfies MovedNotes,
        },
        onDone: () => {},
        from: TYPE_QR_GENERATE_MESH,
      },
      // The person may leave the set-up, or begin another one.
      runOn(() => getState().gatewayProcess.dataConfig === dataConfig),
    );
  };

// Sensors that work without a hub.

interface SensorInformation {
  ver?: unknown;
  threshold?: unknown;
  bat?: unknown;
}

/** Without its note the sensor would be looked for behind a gateway. */
export const sensorRegistrar: Registrar = (device, { ver, threshold, bat }: SensorInformation) =>
  addAndNote(device, ({ id, root_type }) =>
    updateDataExtra(myToken(), id, {
      content: { ver, threshold, battery: bat },
      ...(FunctionCustom.isTypeSensorWithOutHS(root_type) && { noHS: true }),
    }),
  );

/** The answer of a sensor that this phone has found over Bluetooth and asked to join. */
function addSensorWithoutHub(frame: Frame) {
  const found = frame.deviceBle as Peripheral | undefined;
  const rootId = creatRootIdSensor(found?.advertising) || String(frame.device_id ?? '');
  const user = currentUser();
  if (!isRootId(rootId) || !user) return;
  const topicSub = getTopicSub(user.id, rootId);
  const { ver, threshold, bat } = frame;
  return finishOnboarding(
    {
      topics: {
        ...{ rootId, topicSub, topicPub: getTopicPubByTopicSub(topicSub) },
        isRestoreDevice: false,
      },
      registration: { by: 'sensor', notes: { ver, threshold, bat } satisfies SensorInformation },
      onDone: () => {},
      from: TYPE_QR_GENERATE_MESH,
    },
    runOn(() => getState().gatewayProcess.stepConfigChild >= STEP_2_SAVE_SEVER),
  );
}

const taken: JoiningReplies[number] = (frame, gateway) =>
  gateway && dispatch(handlerResponseInfoDeviceChildConfig(gateway, frame));

export const joiningReplies: JoiningReplies = {
  [LanCmd.INFO_CONFIG_CHILD_GATEWAY_DEVICE]: (frame, gateway) =>
    gateway && dispatch(handlerInfoDeviceChildConfig(gateway, frame)),
  [LanCmd.INFO_CONFIG_CHILD_GATEWAY_DEVICE_NEW]: taken,
  [LanCmd.SEND_INFO_CONFIG_CHILD_GATEWAY_DEVICE]: taken,
  [LanCmd.KEY_CONFIG_SENSOR_WITHOUT_HS]: addSensorWithoutHub,
};

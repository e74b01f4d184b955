import { TYPE_QR_GENERATE_MESH } from '../../app/constants/setup';
import { FlagGlobal } from '../../app/flags';
import { errorText, flashMessageShowError, flashMessageShowSuccess } from '../../app/flash';
import { equalVal } from '../../app/helpers/values';
import type { DeviceRecord, GatewayMeta, UserRecord } from '../../app/records';
import { addMetaDevice } from '../../app/server/meta';
import { currentHouse, currentUser } from '../../app/session';
import type { Thunk } from '../../app/store';
import { translate } from '../../app/texts/translate';
import { pause } from '../../app/waiting';
import { changeDataExtra, updateDataExtra } from '../dataExtra';
import { extraOf } from '../extraOf';
import { FunctionCustom } from '../FunctionCustom';
import type { Frame } from '../family';
import { LanCmd } from '../frames/LanCmd';
import { showConfigError } from '../helpers/configErrors';
import { genErrorJsonCodeDeviceNotRegister } from '../helpers/setUp';
import { fetchListRoom } from '../loading';
import { getDeviceListByRootID } from '../lookup';
import { MQTTControl } from '../mqtt/send';
import { addDeviceRoot } from '../requests';
import { isOwenDevice } from '../rights';
import { getTopicPubByTopicSub, getTopicSub, isRootId, replyTopicBehind } from '../topics';
import { controlDeviceLan } from './connection';
import { getMetaDataGatewayTypeDevice } from './gateway';
import { updateTopicSubAndPubDevice } from './requests';
import {
  STEP_1_SEND_INFO,
  STEP_2_SAVE_SEVER,
  STEP_3_SAVE_OKE,
  setDataGatewayConfig,
  setDevicesConfigDeviceChild,
  setErrorGatewayConfig,
  setNumberDevicesVornPendingConfig,
  setStepConfigDeviceChild,
} from './slices';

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

// The device has taken them.

interface Joining {
  user: UserRecord;
  gateway: DeviceRecord;
  deviceId: string;
  replyTopic: string;
  /** JSON text of its place in the gateway's network */
  network: string;
  /** what the server has made of a new device */
  devices?: DeviceRecord[];
}

/** Registers a device that is new to the user. A second attempt may only have to note its network. */
async function register(joining: Joining) {
  const { user, gateway, deviceId, replyTopic, network } = joining;
  joining.devices ??= (await addDeviceRoot(user, deviceId, gateway.topicsub, replyTopic)).data;
  const { devices } = joining;
  await addMetaDevice(devices[0]?.root_id ?? deviceId, LanCmd.META_KEY_CHILD_GATEWAY_INFO, network);
  MQTTControl.subscribe(devices[0]?.topicpub);
  return devices;
}

/** Moves a device that the user already has onto the gateway. */
async function restore({ user, gateway, replyTopic, network }: Joining, known: DeviceRecord[]) {
  await Promise.all(
    known.map(async ({ id, root_id }) => {
      await updateTopicSubAndPubDevice(user, root_id, gateway.topicsub, replyTopic);
      await addMetaDevice(id, LanCmd.META_KEY_CHILD_GATEWAY_INFO, network);
    }),
  );
  MQTTControl.subscribe(replyTopic);
}

/** A device with a hub no longer works without one. */
const noteHub = (device: DeviceRecord, isWithoutHub: boolean) =>
  changeDataExtra(device, (extra) => {
    if (isWithoutHub && FunctionCustom.isTypeZel(device.root_type)) extra.noHS = true;
    else delete extra.noHS;
  });

/** Saves a device that has its keys, and would not ask for them again, but that the server has not taken. */
let unsaved: { dataConfig: Frame; save: () => Promise<void> } | undefined;

/** Saves the device of this set-up once more, when that is all that it lacks. */
export const saveChildAgain = (): Thunk<boolean> => (dispatch, getState) => {
  if (!unsaved || getState().gatewayProcess.dataConfig !== unsaved.dataConfig) return false;
  const { save } = unsaved;
  unsaved = undefined;
  dispatch(setErrorGatewayConfig(''));
  void save();
  return true;
};

/**
 * The device has taken the keys and the address that this phone gave it: it is registered, or restored when
 * the user has had it before. The slice then names no new records.
 */
export const handlerResponseInfoDeviceChildConfig =
  (gateway: DeviceRecord, frame: Frame): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { dataConfig, stepConfigChild } = getState().gatewayProcess;
    const user = currentUser();
    const meta = getMetaDataGatewayTypeDevice(gateway);
    if (!dataConfig || !user || !meta || stepConfigChild > STEP_1_SEND_INFO) return;
    const deviceId = String(dataConfig[LanCmd.JSON_DEVICE_ID]);
    if (!equalVal(frame[LanCmd.JSON_DEVICE_ID] ?? deviceId, deviceId)) return;
    /** The person may have left the set-up, or begun another one. */
    const isShown = () => getState().gatewayProcess.dataConfig === dataConfig;

    dispatch(setStepConfigDeviceChild(STEP_2_SAVE_SEVER));
    const address = Number(dataConfig[LanCmd.JSON_DEVICE_ADDRESS]);
    const network: GatewayMeta = {
      name: LanCmd.META_KEY_CHILD_GATEWAY_INFO,
      netkey: meta.netkey,
      appkey: meta.appkey,
      device_addr: address,
      devkey: frame[LanCmd.JSON_DEVKEY] as string | undefined,
    };
    const joining: Joining = {
      user,
      gateway,
      deviceId,
      replyTopic: replyTopicBehind(gateway.topicsub, address),
      network: JSON.stringify(network),
    };
    const known = getDeviceListByRootID(deviceId);
    const [first] = known;
    const isKnown = first && isOwenDevice(first) && extraOf(first).noHS !== true;
    const save = async () => {
      try {
        if (!isKnown) {
          const devices = await register(joining);
          if (isShown()) {
            dispatch(setDevicesConfigDeviceChild(devices));
            dispatch(setStepConfigDeviceChild(STEP_3_SAVE_OKE));
          }
          dispatch(fetchListRoom('gateway child registered'));
          return;
        }
        const isWithoutHub = !!frame.configWithoutHs;
        if (isWithoutHub || 'noHS' in extraOf(first)) await noteHub(first, isWithoutHub);
        await restore(joining, known);
        flashMessageShowSuccess(translate('configRestoreDeviceSuccess'));
        dispatch(fetchListRoom('gateway child restored'));
        if (isShown()) dispatch(setStepConfigDeviceChild(STEP_3_SAVE_OKE));
      } catch (error) {
        unsaved = { dataConfig, save };
        if (isShown())
          dispatch(
            setErrorGatewayConfig(errorText(error), genErrorJsonCodeDeviceNotRegister(deviceId)),
          );
        if (isKnown || joining.devices) flashMessageShowError(error);
        else
          showConfigError({ code: errorText(error), id: deviceId }, TYPE_QR_GENERATE_MESH, () =>
            dispatch(saveChildAgain()),
          );
      }
    };
    await save();
  };

// Sensors that work without a hub.

/** What a Bluetooth scan gives of a device. */
interface Advertising {
  serviceData?: Record<string, { bytes: number[] } | undefined>;
}
const MESH_PROVISIONING = '1827';

/** The root id that a device advertises while it waits to be set up; empty when it does not. */
export const creatRootIdSensor = (advertising: Advertising | undefined): string =>
  (advertising?.serviceData?.[MESH_PROVISIONING]?.bytes ?? [])
    .slice(0, -2)
    .map((byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase();

interface SensorInformation {
  ver?: unknown;
  threshold?: unknown;
  bat?: unknown;
}

const RETRY = 1000;

/** Registers a new sensor that speaks to the phone itself. */
export const addDeviceToServerSensor =
  (
    rootId: string,
    topicsub: string,
    topicpub: string,
    user: UserRecord,
    _rooms: unknown,
    { ver, threshold, bat }: SensorInformation,
  ): Thunk<Promise<void>> =>
  async (dispatch) => {
    let devices: DeviceRecord[];
    try {
      devices = (await addDeviceRoot(user, rootId, topicsub, topicpub)).data;
    } catch (error) {
      showConfigError({ code: errorText(error), id: rootId }, TYPE_QR_GENERATE_MESH);
      return;
    }
    dispatch(setDevicesConfigDeviceChild(devices));
    dispatch(setStepConfigDeviceChild(STEP_3_SAVE_OKE));
    const [first] = devices;
    if (first) {
      const save = () =>
        updateDataExtra(user.token_id, first.id, {
          content: { ver, threshold, battery: bat },
          ...(FunctionCustom.isTypeSensorWithOutHS(first.root_type) && { noHS: true }),
        });
      // Without its note the sensor would be looked for behind a gateway from now on.
      await save()
        .catch(() => pause(RETRY).then(save))
        .catch(flashMessageShowError);
    }
    dispatch(fetchListRoom('sensor registered'));
  };

/** The answer of a sensor that this phone has found over Bluetooth and asked to join. */
export const addSensorWithoutHub =
  (frame: Frame): Thunk<Promise<void> | undefined> =>
  (dispatch) => {
    const found = frame.deviceBle as { advertising?: Advertising } | undefined;
    const rootId = creatRootIdSensor(found?.advertising) || String(frame.device_id ?? '');
    const user = currentUser();
    if (!isRootId(rootId) || !user) return;
    const topic = getTopicSub(user.id, rootId);
    return dispatch(
      addDeviceToServerSensor(rootId, topic, getTopicPubByTopicSub(topic), user, null, frame),
    );
  };

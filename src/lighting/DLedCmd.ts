import { KEY_ACTION_USER } from '../app/constants/actions';
import { ROOT_TYPE_DRIVER_LED } from '../app/constants/kinds';
import type { DeviceRecord, Id, Numeric } from '../app/records';
import { DeviceStatus } from '../device/DeviceStatus';
import { userNumber } from '../device/frames/DeviceCmd';
import { frameText, whole } from '../device/frames/frame';
import { SwitchCmdNew } from '../device/frames/SwitchCmdNew';

/** Light of a group of lamps, or of all (group −1); brightness and warmth in percent. */
export interface LightSetting {
  group_id: number;
  pcn: number;
  color: number;
}

type Root = Pick<DeviceRecord, 'root_type'>;

const ask = (members: Record<string, unknown>) => frameText({ u: userNumber(), ...members });
const flag = (isSet: boolean) => (isSet ? 1 : 0);

/** Lamps only take commands that could do harm with such a number, which is drawn anew for each. */
const SECURE_UP_TO = 46;

/** The action that brings a lamp, or the power of its driver, to its other state. */
const toggled = (device: DeviceRecord, state: unknown) =>
  SwitchCmdNew.getCodeActionTurn(device, state !== DeviceStatus.DEVICE_SWITCH_TURN_VALUE_ON);

/**
 * Commands of LED networks: LED drivers, their switches and knobs, DALI masters. All go to the root of the
 * network, whose kind is their key, and name a lamp by its index in the network.
 */
export class DLedCmd extends SwitchCmdNew {
  static readonly KEY_TURN_ON_OFF_ALL = 0;
  static readonly KEY_GET_INFO_UPDATE_LED = 1;
  static readonly KEY_UPDATE_DONE_LED = 2;
  static readonly DALI_START_SCAN = 5;
  static readonly KEY_SEND_LIST_INDEX_TO_ROOT = 6;
  static readonly DALI_SEND_NUM_LED = 7;
  static readonly DALI_SEND_MAC_LED = 8;
  static readonly KEY_TURN_POWER_SOURCE = 9;
  static readonly KEY_ASK_FOR_LINK = 10;
  static readonly KEY_ADD_LINK_LED = 11;
  static readonly KEY_DEL_LINK_LED = 12;
  static readonly KEY_REQUEST_REMOTE = 22;
  static readonly KEY_RESULT_ADD_REMOTE = 23;
  static readonly KEY_DELETE_REMOTE = 24;
  static readonly KEY_GET_LIST_REMOTE = 26;
  static readonly KEY_REQ_SEND_LIST_INDEX_TO_ROOT = 37;
  static readonly KEY_GET_INFO_ONLINE2 = 100;
  static readonly KEY_GET_INFO_ONLINE = 105;
  static readonly KEY_LEARN_RF_LED = 110;
  static readonly KEY_GET_UPDATE_ROOT_LED = 129;
  static readonly KEY_GET_UPDATE_CHILD_LED = 198;
  static readonly KEY_SET_BRIGHTNESS_ALL = 200;
  static readonly KEY_SET_WARMTH_ALL = 201;
  static readonly KEY_TURN_ON_OFF_CHILD = 202;
  static readonly KEY_SET_BRIGHTNESS_CHILD = 203;
  static readonly KEY_SET_WARMTH_CHILD = 204;
  static readonly KEY_GET_STATE_VALUE_CHILD = 209;
  static readonly KEY_DEL_NODE_CHILD = 210;
  static readonly KEY_GET_INFO_LED = 212;
  static readonly KEY_GET_INFO_LIST_CHILD_LED = 213;
  static readonly KEY_SET_TOPIC_DRIVER_LED = 214;
  static readonly KEY_SET_TYPE_LED = 215;
  static readonly KEY_SET_REVERSE_LED = 216;
  static readonly KET_GET_DATA_LED_AND_TYPE = 217;
  static readonly KEY_CHANGE_LED_ROOT = 218;
  static readonly KEY_SET_FADE_TIME = 219;
  static readonly KEY_GET_FADE_TIME = 220;
  static readonly KET_GET_INFO_LED_BY_ROOT = 222;
  static readonly KEY_TURN_ON_OFF_DALI_MODE = 300;
  static readonly KEY_EDIT_GROUP_LED = 301;
  static readonly KEY_GET_LIST_GROUP_LED = 302;
  /** said by phones, not by lamps: the scenes of the network have changed on the server */
  static readonly KEY_FAKE_RESPONSE_TRIGGER_GET_LIST_TOPIC = 1001;

  /** all lamps of the network, where a group is named */
  static readonly DEFAULT_GROUP_ID = -1;
  /** all lamps of the network, where the index of one is named */
  static readonly ALL_LAMPS = 255;
  static readonly DEFAULT_DLED_IS_REVERSE = 1;
  static readonly DEFAULT_DLED_NOT_REVERSE = 0;
  /** under which a house keeps the last address that one of its LED networks was given */
  static readonly META_KEY_DLED_ADDRESS = 'home_dled_address';

  static randomSecure = () => 1 + Math.floor(Math.random() * SECURE_UP_TO);

  // light
  static getCmdToTurnOnOffAllNet = (
    device: DeviceRecord,
    group_id = DLedCmd.DEFAULT_GROUP_ID,
    action = toggled(device, device.value),
    act_id = KEY_ACTION_USER,
  ) => ask({ [device.root_type]: DLedCmd.KEY_TURN_ON_OFF_ALL, act_id, action, group_id });
  /** The relay in front of the driver. */
  static getCmdTurnOnOffPowerSource = (
    device: DeviceRecord,
    action = toggled(device, device.powerSource),
    act_id = KEY_ACTION_USER,
  ) => ask({ act_id, action, [device.root_type]: DLedCmd.KEY_TURN_POWER_SOURCE });
  static getCmdSetBrightnessAll = (value: number, device: Root, act_id = KEY_ACTION_USER) =>
    ask({ [device.root_type]: DLedCmd.KEY_SET_BRIGHTNESS_ALL, value, act_id });
  static getCmdSetWarmthAll = (value: number, device: Root, act_id = KEY_ACTION_USER) =>
    ask({ [device.root_type]: DLedCmd.KEY_SET_WARMTH_ALL, value, act_id });
  static getCmdSendTopicLed = (
    device: Root,
    ls: readonly LightSetting[],
    act_id = KEY_ACTION_USER,
  ) => ask({ ls, act_id, [device.root_type]: DLedCmd.KEY_SET_TOPIC_DRIVER_LED });

  // light of one lamp
  static getCmdToTurnOnOffChild = (lamp: DeviceRecord, index: Numeric, device: Root) =>
    ask({
      index: whole(index),
      [device.root_type]: DLedCmd.KEY_TURN_ON_OFF_CHILD,
      act_id: KEY_ACTION_USER,
      action: toggled(lamp, lamp.value),
    });
  static getCmdSetBrightnessChild = (value: number, index: Numeric, device: Root) =>
    ask({
      [device.root_type]: DLedCmd.KEY_SET_BRIGHTNESS_CHILD,
      value,
      index: whole(index),
      act_id: KEY_ACTION_USER,
    });
  static getCmdSetWarmthChild = (value: number, index: Numeric, device: Root) =>
    ask({
      [device.root_type]: DLedCmd.KEY_SET_WARMTH_CHILD,
      value,
      index: whole(index),
      act_id: KEY_ACTION_USER,
    });

  // questions
  static getCmdGetInfoOnline = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_INFO_ONLINE });
  static getCmdGetIndexNewNode = (index: Numeric, device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_INFO_ONLINE, index: whole(index) });
  static getCmdGetInfoLed = (index: Numeric, device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_INFO_LED, index: whole(index) });
  static getCmdGetInfoLedByRoot = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.KET_GET_INFO_LED_BY_ROOT });
  static getCmdGetStatusListChild = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_INFO_LIST_CHILD_LED });
  static getCmdGetStateValueChild = () =>
    ask({ [ROOT_TYPE_DRIVER_LED]: DLedCmd.KEY_GET_STATE_VALUE_CHILD });

  // settings of lamps
  static getCmdSetTypeDLed = (type: number, isAll: boolean, index: Numeric, device: Root) =>
    ask({
      type,
      all_led: flag(isAll),
      index: whole(index),
      [device.root_type]: DLedCmd.KEY_SET_TYPE_LED,
    });
  static getCmdSetReverseDLed = (swap: number, isAll: boolean, index: Numeric, device: Root) =>
    ask({
      swap,
      all_led: flag(isAll),
      index: whole(index),
      [device.root_type]: DLedCmd.KEY_SET_REVERSE_LED,
    });
  static getCmdGetInfoTypeAndReverseDLed = (index: Numeric) =>
    ask({ index: whole(index), [ROOT_TYPE_DRIVER_LED]: DLedCmd.KET_GET_DATA_LED_AND_TYPE });
  /** `fade_time` counts the steps of the DALI standard. */
  static getCmdSetFadeTime = (device: Root, fade_time: number, index: Numeric = -1) =>
    ask({ [device.root_type]: DLedCmd.KEY_SET_FADE_TIME, index: whole(index), fade_time });
  static getCmdGetFadeTime = (device: Root, index: Numeric = -1) =>
    ask({ index: whole(index), [device.root_type]: DLedCmd.KEY_GET_FADE_TIME });

  // the network
  static getCmdSendListIndexToLedRoot = (ls_index: readonly number[], device: Root) =>
    ask({ ls_index, [device.root_type]: DLedCmd.KEY_SEND_LIST_INDEX_TO_ROOT });
  static getCmdReqSendListIndexToRoot = (device: Root) =>
    frameText({ [device.root_type]: DLedCmd.KEY_REQ_SEND_LIST_INDEX_TO_ROOT });
  static getCmdToChangeLedRoot = (index: Numeric, device: Root) =>
    ask({ index: whole(index), [device.root_type]: DLedCmd.KEY_CHANGE_LED_ROOT });
  static getCmdGetDeleteNodeChild = (index: Numeric, device: Root) =>
    ask({
      index: whole(index),
      secure: DLedCmd.randomSecure(),
      [device.root_type]: DLedCmd.KEY_DEL_NODE_CHILD,
    });
  static getCmdEditGroupLed = (device: Root, group_id: number, group_devs: readonly number[]) =>
    ask({ [device.root_type]: DLedCmd.KEY_EDIT_GROUP_LED, group_id, group_devs });
  static getCmdGetListGroupLed = (device: Root, group_id: number) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_LIST_GROUP_LED, group_id });

  // DALI
  static getCmdToTurnOnOffDali = (isOn: boolean, device: Root) =>
    ask({ dali_en: flag(isOn), [device.root_type]: DLedCmd.KEY_TURN_ON_OFF_DALI_MODE });
  static getCmdDaliScan = (device: Root) => ask({ [device.root_type]: DLedCmd.DALI_START_SCAN });
  static getCmdEndScanDali = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.DALI_SEND_NUM_LED });

  // firmware
  static getCmdGetInfoUpdateLed = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_INFO_UPDATE_LED });
  static getCmdGetUpdateRoot = (device: Root, url: string) =>
    ask({ url, [device.root_type]: DLedCmd.KEY_GET_UPDATE_ROOT_LED });
  static getCmdGetUpdateNodeChild = (index: Numeric, url: string, device: Root) =>
    ask({
      index: whole(index),
      url,
      secure: DLedCmd.randomSecure(),
      [device.root_type]: DLedCmd.KEY_GET_UPDATE_CHILD_LED,
    });

  // remotes
  static getCmdLearnRfLed = (device: Root) => ask({ [device.root_type]: DLedCmd.KEY_LEARN_RF_LED });
  static getCmdResultAddRemote = (device: Root, mac: string, result: number) =>
    ask({ [device.root_type]: DLedCmd.KEY_RESULT_ADD_REMOTE, mac, result });
  static getCmdDleteRemote = (device: Root, mac: string) =>
    ask({ [device.root_type]: DLedCmd.KEY_DELETE_REMOTE, mac });
  static getCmdGetListRemote = (device: Root) =>
    ask({ [device.root_type]: DLedCmd.KEY_GET_LIST_REMOTE });

  // a button of a wall switch that commands the network
  static getCmdAskForLink = (device: Root) => ask({ [device.root_type]: DLedCmd.KEY_ASK_FOR_LINK });
  /** `en`: 1 the link works, 2 it rests. `id`: root id of the switch. */
  static getCmdAddLinkLed = (device: Root, btn: Numeric, en: number, id: Id) =>
    ask({ [device.root_type]: DLedCmd.KEY_ADD_LINK_LED, btn: whole(btn), en, id });
  static getCmdDelLinkLed = (device: Root) => ask({ [device.root_type]: DLedCmd.KEY_DEL_LINK_LED });

  /** Tells the other phones that watch the network. `client_id`: who says so. */
  static getCmdFakeResponseTriggerGetListTopic = (device: Root, client_id: string) =>
    ask({
      [device.root_type]: DLedCmd.KEY_FAKE_RESPONSE_TRIGGER_GET_LIST_TOPIC,
      client_id,
      request_id: `${Date.now()}_${client_id}`,
    });
}

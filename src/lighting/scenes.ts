import { ACTION_ON } from '../app/constants/actions';
import { MONO_COLOR, RAINBOW_COLOR } from '../app/constants/lighting';
import { COLLECTION_AVAILABLE } from '../app/constants/picker';
import {
  STAIR_LED_ACTION_ALL_LIGHT,
  STAIR_LED_ACTION_BASIC_MODE,
  STAIR_LED_ACTION_CHANGE_COLOR,
  STAIR_LED_ACTION_RANDOM_MODE,
  STAIR_LED_ACTION_SENSOR_TURN_OFF,
  STAIR_LED_ACTION_SENSOR_TURN_ON,
  STAIR_LED_ACTION_TURN_OFF_LED,
  STAIR_LED_ACTION_TURN_ON_LED,
  STAIR_LED_ACTION_WALK_IN,
} from '../app/constants/stairLed';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Id } from '../app/records';
import { type TextKey, translate } from '../app/texts/translate';
import { extraOf } from '../device/extraOf';
import { getDeviceById } from '../device/lookup';
import type { DeviceOrders } from '../device/orders';
import { type DeviceScenes, listedStates, type SceneActions } from '../device/scenes';
import { switchScenes } from '../device/switching/scenes';
import { DLedCmd, type LightSetting } from './DLedCmd';
import { isLight, LightSliders } from './parts/LightSliders';
import { StairLedCmd } from './StairLedCmd';
import { type LampAction, lampTimers, type TimedLight } from './timers';
import { isHeader, type LedTopic, lightOf, loadTopics, topicsOf } from './topics';

/** One of the network's own light scenes, by its id. */
interface ShowTopic {
  topicID: Id;
}
type SceneLight = LampAction | ShowTopic;
const isTopic = (choice: SceneLight): choice is ShowTopic =>
  typeof choice === 'object' && 'topicID' in choice;

const findTopic = (device: DeviceRecord, isMatch: (topic: LedTopic) => boolean) =>
  topicsOf(device).find((entry): entry is LedTopic => !isHeader(entry) && isMatch(entry));
const topicOf = (device: DeviceRecord, { topicID }: ShowTopic) =>
  findTopic(device, ({ id }) => equalVal(id, topicID));
const isSameLight = (one: readonly LightSetting[], other: readonly LightSetting[]) =>
  JSON.stringify(one) === JSON.stringify(other);

const lampActions: SceneActions<SceneLight> = {
  choices: lampTimers.choices,
  sliders: { isFor: isLight, view: () => LightSliders },
  // The lamp that leads a network has its scenes.
  prepare: async (device) => {
    const { listTopicLed } = getDeviceById(device.id) ?? device;
    if (!listTopicLed && equalVal(extraOf(device).index ?? '', 0)) await loadTopics(device);
  },
  onlyAutomations: (device) =>
    topicsOf(device).flatMap((entry) => (isHeader(entry) ? [] : [{ topicID: entry.id }])),
  textOf: (device, choice) =>
    isTopic(choice)
      ? translate((topicOf(device, choice)?.name ?? '') as TextKey)
      : lampTimers.textOf(device, choice),
  command(device, choice, source) {
    if (!isTopic(choice)) return lampTimers.command(device, choice, source);
    const topic = topicOf(device, choice);
    return topic && DLedCmd.getCmdSendTopicLed(device, lightOf(topic), source);
  },
  read(device, frame) {
    const { ls } = frame as { ls?: LightSetting[] };
    const topic = ls && findTopic(device, (entry) => isSameLight(lightOf(entry), ls));
    return topic ? { topicID: topic.id } : lampTimers.read(device, frame);
  },
  storedType: (choice) => (isTopic(choice) ? COLLECTION_AVAILABLE : undefined),
};

export const lampScenes: DeviceScenes = {
  actions: lampActions,
  conditions: switchScenes.conditions,
};

/** Only the colour: earlier apps have stored such steps. Brightness stays as it is. */
interface StairColor {
  color: number;
  color_type?: number;
  pcn?: undefined;
}
/** What a stair LED controller does, by its scene code, or the light that it gives. */
type StairChoice =
  keyof typeof stairModes | (Required<TimedLight> & { color_type?: undefined }) | StairColor;
const stairModes = {
  follow: [STAIR_LED_ACTION_SENSOR_TURN_ON, 'alarm.followWalkers'],
  ignore: [STAIR_LED_ACTION_SENSOR_TURN_OFF, 'alarm.ignoreWalkers'],
  on: [STAIR_LED_ACTION_TURN_ON_LED, 'alarm.turnOn'],
  off: [STAIR_LED_ACTION_TURN_OFF_LED, 'alarm.turnOff'],
  basic: [STAIR_LED_ACTION_BASIC_MODE, 'StairLed.basicMode'],
  allAtOnce: [STAIR_LED_ACTION_ALL_LIGHT, 'StairLed.allLightOnMode'],
  random: [STAIR_LED_ACTION_RANDOM_MODE, 'StairLed.randomMode'],
} as const satisfies Record<string, readonly [number, TextKey]>;
const stairWords = Object.keys(stairModes) as (keyof typeof stairModes)[];

const HALF = 50;

const stairOrders: DeviceOrders<StairChoice> = {
  choices: () => [...stairWords, { pcn: HALF, color: HALF }],
  sliders: { isFor: isLight, view: () => LightSliders },
  textOf(_, choice) {
    if (typeof choice === 'string') return translate(stairModes[choice][1]);
    if (choice.color_type === RAINBOW_COLOR) return translate('StairLed.rainbow');
    const { pcn: b, color: w } = choice;
    return b === undefined
      ? translate('DriverLed.warmTimer', { w })
      : translate('DriverLed.lightTimer', { b, w });
  },
  command({ root_type: kind }, choice) {
    const tell = (select: Parameters<typeof StairLedCmd.setSceneControlStairLed>[1]['select']) =>
      StairLedCmd.setSceneControlStairLed(kind, { select });
    // Without a colour: the light stays as it is.
    if (typeof choice === 'string') return tell({ action: stairModes[choice][0] });
    if (choice.pcn === undefined)
      return tell({ color_type: MONO_COLOR, ...choice, action: STAIR_LED_ACTION_CHANGE_COLOR });
    // The command of scenes has no place for the brightness.
    return StairLedCmd.setColorAndColorType({ ...choice, color_type: MONO_COLOR }, kind);
  },
  read(_, { mode, pcn, color, color_type }) {
    if (pcn !== undefined) return { pcn: Number(pcn), color: Number(color) };
    if (mode === STAIR_LED_ACTION_CHANGE_COLOR)
      return { color: Number(color), color_type: Number(color_type) || MONO_COLOR };
    return stairWords.find((word) => stairModes[word][0] === mode);
  },
};

/** Somebody goes up or down. */
const WALKS = JSON.stringify({ dir: STAIR_LED_ACTION_WALK_IN });

export const stairLedScenes: DeviceScenes = {
  actions: stairOrders,
  conditions: listedStates(() => [
    { select: ACTION_ON, text: 'state.walks', key_cdt: 'value', value: WALKS },
  ]),
};

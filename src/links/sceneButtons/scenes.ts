import { translate } from '../../app/texts/translate';
import { type DeviceScenes, listedStates } from '../../device/scenes';

const keys = [
  'zel.sun',
  'zel.moon',
  'zel.star',
  'zel.square',
  'zel.triangle',
  'zel.hexagon',
] as const;
const presses = ['state.keyOnce', 'state.keyTwice', 'state.keyHeld'] as const;

/** The value of a press: the number of the key, and 6 more for each longer way to press it. */
const codeOf = (key: number, press: number) => key + 1 + press * keys.length;

export const sceneButtonScenes: DeviceScenes = {
  conditions: listedStates(() =>
    presses.flatMap((text, press) =>
      keys.map((name, key) => ({
        ...{ select: codeOf(key, press), value: codeOf(key, press) },
        ...{ text, params: { key: translate(name) } },
      })),
    ),
  ),
};

import { addCloudCamera } from '../../simulator/houses/cameras';
import { checkOnline, deviceOf, routes, type TextKey, translate } from '../app';
import { wait } from '../engine/clock';
import { addIncident } from '../engine/incidents';
import type { Event } from '../engine/sequence';
import { loseNext } from '../network/cameras';
import { choose, press, refresh } from '../phone/screen';
import type { Build, States, Use } from './device';

const NAME = 'Camera';
/** ms in which the page loads the settings */
const LOADING_TIME = 3000;
const SETTINGS = {
  isFlipped: 'camera.flip',
  isMirrored: 'camera.mirror',
  isHumanMarked: 'camera.markPeople',
} as const satisfies Record<string, TextKey>;

const lose = (what: string, part: Parameters<typeof loseNext>[0]): Event => ({
  what,
  weight: 2,
  happen() {
    addIncident(10_000);
    loseNext(part);
  },
});

/** Settings of a camera, which the phone reaches through the SDK of its manufacturer */
export const cameraSettings: Build = (world, house, room) => {
  const { camera } = addCloudCamera(world, house, room, NAME);
  loseNext(undefined);
  const reported = (name: keyof typeof SETTINGS) => deviceOf(NAME).reportedSettings?.[name];
  const shown = (name: keyof typeof SETTINGS) => String(reported(name));
  const names = Object.keys(SETTINGS) as (keyof typeof SETTINGS)[];
  return {
    device: camera,
    parts: Object.fromEntries(
      names.map((name) => [
        name,
        {
          record: NAME,
          real: () => String(camera.state.settings[name]),
          shown: (record) => (checkOnline(record) ? shown(name) : 'offline'),
          isKnown: () => reported(name) !== undefined,
        },
      ]),
    ),
    uses: names.map((name): Use => {
      const text = translate(SETTINGS[name]);
      const wish = () => ({ [name]: String(shown(name) !== 'true') });
      // While the value is unknown, there is a list instead of a switch.
      const act = () => choose(text, translate('on')) || press(text);
      return { what: `presses “${text}”`, wish, act };
    }),
    others: {},
    meaning: ({ setting, value }): States =>
      names.includes(setting as never) ? { [String(setting)]: String(value) } : {},
    async complete() {
      if (names.every((name) => reported(name) !== undefined)) return;
      refresh();
      await wait(LOADING_TIME);
    },
    events: [
      lose('the next change of the camera is lost', 'change'),
      lose('the camera’s next reply is lost', 'reply'),
    ],
    page: routes.KEY_INFO_DEVICE,
  };
};

import { type TextKey, translate } from '../../app/texts/translate';
import { type Adding, allKinds } from '../../device/kinds';

/** A sort of device in the list of all that can be added. The screen that adds it gets it as `item`. */
export interface ConfigKind {
  id: number;
  name: string;
  /** the ways in which it can be added, the usual one first */
  config: readonly string[];
  /** the kind whose picture it has; there may be several versions of it */
  root_type: string;
}

export interface ConfigGroup {
  id: number;
  group_name: string;
  devices: ConfigKind[];
}

type Name = Adding['name'];
const groups: [group: Adding['group'], name: Name][] = [
  ['switches', 'config.switches'],
  ['hubs', 'centralDevice'],
  ['radio', 'RfHubText'],
  ['sensors', 'sensorText'],
  ['cameras', { is: 'Camera' }],
  ['leds', { is: 'Driver Led' }],
];

const inWords = (name: TextKey | { is: string }) =>
  typeof name === 'string' ? translate(name) : name.is;

/** All that can be added by hand, in the current language. */
export function listTypeDeviceToConfig(): ConfigGroup[] {
  const entries = allKinds().flatMap(({ kind, adding = [] }) =>
    adding.map((entry) => ({ ...entry, kind })),
  );
  return groups.map(([group, name], at) => ({
    id: at + 1,
    group_name: inWords(name),
    devices: entries
      .filter((entry) => entry.group === group)
      .sort((a, b) => a.place - b.place)
      .map(({ place, name, ways, kind }) => ({
        id: place,
        name: inWords(name),
        config: ways,
        root_type: kind,
      })),
  }));
}

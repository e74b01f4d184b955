import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Call, SdkRequest } from './requests';

// MODULES.md tells the makers of the native modules what the app uses. Run this test with WRITE=1 to update it.

const file = join(__dirname, 'MODULES.md');

/** Placeholders for the values of all options. */
const options = {
  uuid: '<uuid>',
  password: '<password>',
  camera: { uuid: '<uuid>', password: '<password>' },
  name: '<name>',
  entry: '<entry>',
  token: '<token>',
  recData: '<recData>',
  devSn: '<devSn>',
  index: '<index>',
  wifiName: '<wifiName>',
  wifiPass: '<wifiPass>',
  day: '2024-05-31',
  cameraPassword: '<cameraPassword>',
  way: 'up',
};
const light = {
  WorkMode: '<mode>',
  MoveTrigLight: { Level: '<level>', Duration: '<seconds>' },
  WorkPeriod: { SHour: '<hour>', SMinute: '<minute>', EHour: '<hour>', EMinute: '<minute>' },
};

type Build = (...given: never[]) => SdkRequest;

/** All operations and events on one platform, as "module operation(…)" and "module event". */
function usedOn(platform: 'android' | 'ios') {
  let requests: SdkRequest[] = [];
  const calls: Call[] = [];
  jest.isolateModules(() => {
    jest.requireActual('react-native').Platform.OS = platform;
    const { reads, writes } = jest.requireActual('./settings');
    const { steps, operations } = jest.requireActual('./operations');
    const build = (list: object, ...given: unknown[]) =>
      Object.values(list).map((one: Build) => one(...(given as never[])));
    requests = [
      ...build(reads, '<uuid>'),
      ...Object.entries(writes).map(([name, one]) =>
        (one as Build)(...([name === 'light' ? light : `<${name}>`, '<uuid>'] as never[])),
      ),
      ...build(steps, options),
    ];
    for (const { start, again, end } of Object.values(operations).map((one) =>
      (one as (given: object) => { start: SdkRequest; again?: SdkRequest; end: Call[] })(options),
    )) {
      requests.push(start);
      calls.push(...(again?.calls ?? []), ...end);
    }
  });
  calls.push(...requests.flatMap((request) => [...request.calls, ...(request.after ?? [])]));
  const textOf = (value: unknown) =>
    typeof value === 'object' && value
      ? `{ ${Object.entries(value)
          .map((member) => member.join(': '))
          .join(', ')} }`
      : String(value);
  const events = requests.flatMap(({ answer, rejection }) => [answer, rejection]);
  return new Set([
    ...calls.map(
      ([module, operation, ...given]) => `${module} ${operation}(${given.map(textOf).join(', ')})`,
    ),
    ...events.flatMap((event) => (event ? [`${event[0]} event ${event[1]}`] : [])),
  ]);
}

function describeModules() {
  const [android, ios] = [usedOn('android'), usedOn('ios')];
  const modules = new Map<string, string[]>();
  for (const entry of [...new Set([...android, ...ios])].sort()) {
    const [module = '', ...rest] = entry.split(' ');
    const only = !ios.has(entry) ? ' (Android)' : !android.has(entry) ? ' (iOS)' : '';
    modules.set(module, [...(modules.get(module) ?? []), `- \`${rest.join(' ')}\`${only}`]);
  }
  const parts = [
    '# Native camera modules',
    'The operations that the app calls and the events that it waits for, by module. The views are in `nativeViews.tsx`.',
    ...[...modules].map(([module, lines]) => `## ${module}\n\n${lines.join('\n')}`),
  ];
  return `${parts.join('\n\n')}\n`;
}

test('MODULES.md lists everything that the native modules have to provide', () => {
  const text = `${describeModules().trimEnd()}\n`;
  if (process.env.WRITE) writeFileSync(file, text);
  expect(readFileSync(file, 'utf8')).toBe(text);
});

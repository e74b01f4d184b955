import { countsFromZero, findMissingIndex } from './setup/networks';
import { colorAt, hueOf } from './smartLight';
import { calculateColor, faultOfTimes } from './stairLed';

test.each([
  [[1, 2, 4], false, 3],
  [[2, 3], false, 1],
  [[3, 1, 2], false, 4],
  [[0, 1, 2], true, 3],
  [[2, 0], true, 1],
  [[], false, 1],
  [[], true, 0],
])('the next lamp of %j gets the first free index', (taken, isFromZero, index) => {
  expect(findMissingIndex(taken, isFromZero)).toBe(index);
});

test('a switch that leads a network leaves the index 0 to its first lamp', () => {
  const [lamp, knob] = [{ root_type: 'dled' }, { root_type: 'knob' }];
  expect([countsFromZero(null, lamp), countsFromZero(knob, lamp)]).toEqual([false, true]);
});

const times = (localSpeedOn: string, localSpeedOff: string, localWaitTime: string) => ({
  ...{ localSpeedOn, localSpeedOff, localWaitTime },
});
test.each([
  [times('0,4', '60', '5'), undefined],
  [times('1.5', '0.4', '600'), undefined],
  [times('', '1', '300'), 'StairLed.validateField'],
  [times('0,1', '1', '600.5'), 'StairLed.validateMaxTimeWait'],
  [times('0,1', '1', '4,9'), 'StairLed.validateMinTimeWait'],
  [times('1', '0.3', '300'), 'StairLed.validateMinTimeSpeed'],
  [times('60,1', '1', '300'), 'StairLed.validateMaxTimeSpeed'],
])('of the times %j the first fault is told', (given, fault) => {
  expect(faultOfTimes(given)?.[0]).toBe(fault);
});

test('the light of stairs is drawn from white to warm', () => {
  expect([calculateColor(1, 0), calculateColor(50, 50), calculateColor(100, 100)]).toEqual([
    'rgb(212, 212, 212)',
    'rgb(234, 234, 152)',
    'rgb(255, 255, 77)',
  ]);
});

test('full colours and their angles', () => {
  const hues = [0, 60, 120, 180, 240, 300];
  expect(hues.map(colorAt)).toEqual([
    ...['#ff0000', '#ffff00', '#00ff00', '#00ffff', '#0000ff', '#ff00ff'],
  ]);
  expect(hues.map(colorAt).map(hueOf)).toEqual(hues);
});

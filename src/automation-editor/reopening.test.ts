import { scenarios } from '../../simulator/scenarios';
import type { DeviceRecord } from '../app/records';
import { appStore } from '../app/store';
import { getListAction, getListCondition } from '../automation/entries';
import { getDetailCollectionAutoLan } from '../automation/gateways';
import { isOfferedForAction, isOfferedForCondition } from '../automation/offered';
import { frameForGateway, gatewayFor } from '../automation/placement';
import type { CollectionAction, Condition, Step } from '../automation/records';
import type { ActionChoice } from '../device/family/actions';
import { scenesOf } from '../device/family/family';
import { getAllDeviceByRoom } from '../device/records/lookup';
import * as gatewayRequests from '../device/settings/requestFromGateway';
import { startServer } from '../testServer';
import { storedConditions, textOfCondition } from './conditions';
import { automationSteps, sceneSteps, textOfStep, timerSteps } from './steps';

// Everything that the editors offer has to be there again when the user opens what they have saved.

startServer(({ execute }) => execute(), scenarios.ledNetworks?.start);

const allDevices = () => getAllDeviceByRoom(appStore.getState().room.room);
const entry = (device: DeviceRecord, select: ActionChoice) => ({ key: 'a', device, select });

const actionsFor = (device: DeviceRecord, isScene: boolean): ActionChoice[] => {
  const { actions } = scenesOf(device);
  if (!actions || !isOfferedForAction(device, isScene)) return [];
  const others = isScene ? [] : (actions.automationChoices?.(device) ?? []);
  const usual = actions.defaultChoice ? [actions.defaultChoice(device)] : [];
  return [...actions.choices(device), ...others, ...usual];
};
const limits = { humi: { value: '70', sign: '<' }, temp: { value: '30', sign: '>' } };
const statesFor = (device: DeviceRecord): ActionChoice[] => {
  const { conditions } = scenesOf(device);
  if (!conditions || !isOfferedForCondition(device)) return [];
  const choices = conditions.choices(device);
  // Sensors for temperature and humidity have limits instead.
  return choices.length > 0 ? [...choices] : [limits];
};

const describe = (entries: readonly (Step | Condition)[], textOf: (one: never) => string) =>
  entries.map((one) => ('device' in one ? `${one.device.name}: ${textOf(one as never)}` : 'lost'));

test.each<[string, boolean, (steps: Step[]) => CollectionAction[], object]>([
  ['scenes', true, sceneSteps, { version: 3 }],
  ['automations', false, (steps) => automationSteps(steps), { type: '1' }],
  ['timers', false, (steps) => timerSteps(steps).actions, { type: '4' }],
])('opens every action in %s as it was saved', async (_, isScene, save, more) => {
  const before: string[] = [];
  const after: string[] = [];
  for (const device of allDevices()) {
    await scenesOf(device).actions?.loadChoices?.(device);
    for (const select of actionsFor(device, isScene)) {
      const steps = [entry(device, select)];
      // The server returns the steps of scenes with their `device`.
      const actions = save(steps).map((one) => ({ ...one, device: { id: one.device_id } }));
      before.push(...describe(steps, textOfStep));
      after.push(...describe(getListAction({ id: 1, name: '', ...more, actions }), textOfStep));
    }
  }
  expect(before.length).toBeGreaterThan(100);
  expect(after).toEqual(before);
});

test('opens every condition as it was saved, and saves it unchanged', () => {
  const before: string[] = [];
  const after: string[] = [];
  for (const device of allDevices())
    for (const select of statesFor(device)) {
      const conditions = [entry(device, select)];
      const stored = storedConditions(conditions);
      const opened = getListCondition({ id: 1, name: '', condition: stored });
      before.push(...describe(conditions, textOfCondition));
      after.push(...describe(opened, textOfCondition));
      expect(storedConditions(opened)).toEqual(stored);
    }
  expect(before.length).toBeGreaterThan(100);
  expect(after).toEqual(before);
});

test('opens every automation of a gateway as it was saved', async () => {
  const devices = allDevices();
  const request = jest.spyOn(gatewayRequests, 'requestFromGateway');
  const texts = (steps: readonly Step[], conditions: readonly Condition[]) =>
    [...describe(conditions, textOfCondition), ...describe(steps, textOfStep)].join(' → ');
  const before: string[] = [];
  const after: string[] = [];
  for (const sensor of devices)
    for (const state of statesFor(sensor))
      for (const device of devices.filter((one) => one !== sensor))
        for (const action of actionsFor(device, false)) {
          const [steps, conditions] = [[entry(device, action)], [entry(sensor, state)]];
          const gateway = gatewayFor(steps, conditions);
          if (!gateway) continue;
          const form = { name: 'Evening', isAnd: true, steps, conditions, active: 1 };
          request.mockResolvedValue(JSON.parse(frameForGateway(form)));
          const opened = await getDetailCollectionAutoLan({
            id: 1,
            name: '',
            gatewayId: gateway.id,
          });
          before.push(texts(steps, conditions));
          after.push('steps' in opened ? texts(opened.steps, opened.conditions) : 'a timer');
        }
  expect(before.length).toBeGreaterThan(100);
  expect(after).toEqual(before);
});

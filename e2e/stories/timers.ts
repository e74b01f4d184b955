import type { Page } from 'playwright-core';
import type { Device } from '../../simulator/devices/device';
import type { SwitchState } from '../../simulator/devices/switches';
import { lamp, signIn } from '../steps';
import type { Scene, Stories } from '../story';

/** Opens the page of a switch in a room. */
async function openSwitch({ page, say }: Scene, room: string, name: string) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Room') }).tap();
  await page.getByRole('button', { name: `${room}, ` }).tap();
  await lamp(page, name).last().click({ delay: 900 });
  await page.getByRole('heading', { name: say('Device information') }).waitFor();
}

/** Turns the two wheels of a time. */
async function setTime(page: Page, say: Scene['say'], hour: string, minute: string) {
  for (const [wheel, digits] of [
    ['Hour', hour],
    ['Minute', minute],
  ] as const) {
    const slider = page.getByRole('slider', { name: say(wheel), exact: true }).last();
    await slider.focus();
    await page.keyboard.type(digits);
    await page.waitForFunction(
      ([name, text]) =>
        [...document.querySelectorAll('[role=slider]')].some(
          (one) =>
            one.getAttribute('aria-label') === name && one.getAttribute('aria-valuetext') === text,
        ),
      [say(wheel), digits],
    );
  }
}

const channelOf = ({ simulation }: Scene, kind: string, channel = 1) => {
  const device = [...simulation.world.devices.values()].find(({ model }) => model.kind === kind);
  const state = (device as Device<SwitchState> | undefined)?.state.channels[channel - 1];
  if (!state) throw new Error(`There is no ${kind}`);
  return state;
};

const until = async (page: Page, isTrue: () => boolean) => {
  while (!isTrue()) await page.waitForTimeout(50);
};

export const stories: Stories = {
  async 'A timer turns a lamp on on weekdays, and is switched off, changed and deleted'(scene) {
    const { page, say, look, simulation } = scene;
    await openSwitch(scene, 'Study', 'Desk lamp');
    await page.getByRole('button', { name: say('Timers') }).tap();
    await page
      .getByText(say('No timers yet. Add one, and the device does by itself what you want.'))
      .waitFor();
    await look('no timers');
    await page.getByRole('button', { name: say('New timer') }).tap();
    await setTime(page, say, '18', '30');
    for (const day of ['Sat', 'Sun'])
      await page
        .getByRole('checkbox', { name: say(day), exact: true })
        .last()
        .tap();
    await look('new timer');
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    const timer = page.getByRole('button', { name: `18:30, ${say('Turn on')}` });
    await timer.waitFor();
    await look('timers');

    const desk = channelOf(scene, 'swmini');
    const { clock } = simulation.world;
    while ([0, 6].includes(clock.now().getDay())) clock.turnTo('12:00');
    clock.turnTo('18:29');
    if (desk.isOn) throw new Error('The lamp is on before its time');
    clock.turnTo('18:30');
    await until(page, () => desk.isOn);

    await page.getByRole('switch', { name: '18:30' }).tap();
    await page.getByRole('switch', { name: '18:30', checked: false }).waitFor();
    await timer.tap();
    await page.getByRole('button', { name: say('Action') }).tap();
    await page.getByRole('button', { name: say('Turn off'), exact: true }).tap();
    await page.getByRole('button', { name: say('Save'), exact: true }).tap();
    const changed = page.getByRole('button', { name: `18:30, ${say('Turn off')}` });
    await changed.waitFor();
    await page.getByRole('switch', { name: '18:30', checked: false }).waitFor();

    await changed.tap();
    await page.getByRole('button', { name: say('Delete the timer') }).tap();
    await page.getByRole('button', { name: say('Delete'), exact: true }).tap();
    await changed.waitFor({ state: 'detached' });
  },
};

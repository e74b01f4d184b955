import type { Page, Route } from 'playwright-core';
import { type Harm, harmReply, harms } from '../../simulator/harm';
import type { TextKey } from '../../src/app/texts/translate';
import { SEED } from '../../src/device/testNoise';
import { lamp, signIn, until } from '../steps';
import type { Scene, Stories } from '../story';

// The connection to the server between the app and a house that is well: every request passes here, also one that
// was added yesterday.
const SERVER = /\/(main|backup|services)\//;

/** The server does what it was asked for, and its answer is lost. */
const loseAnswer = async (route: Route) => {
  await route.fetch();
  await route.abort();
};

async function damageAnswers(page: Page, harm: Harm, seed: number) {
  const told: string[] = [];
  await page.route(SERVER, async (route) => {
    const answer = await route.fetch().catch(() => undefined);
    if (!answer) return route.abort();
    const text = await answer.text();
    const path = new URL(route.request().url()).pathname;
    if (!text.startsWith('{')) return route.fulfill({ response: answer });
    told.push(path);
    await route.fulfill({
      response: answer,
      json: JSON.parse(harmReply(path, text, harm, seed)),
    });
  });
  return told;
}

/** Opens every tab, and everything that the last one, the menu, leads to. */
async function lookAround({ page, say }: Scene, where: string) {
  const failed: string[] = [];
  let reason = '';
  page.on('console', (line) => {
    if (line.type() === 'error') reason = line.text().split('\n').slice(0, 6).join('\n');
  });
  const check = async (name: string) => {
    await page.waitForTimeout(250);
    const body = await page.locator('body').innerText();
    if (body.includes(say('boundary.notShown')) || !body.trim()) failed.push(`${name}: ${reason}`);
  };
  const tabs = page.getByRole('tablist').last().getByRole('tab');
  for (let index = 0; index < (await tabs.count()); index++) {
    await tabs.nth(index).tap();
    await check(`tab ${index + 1}`);
  }
  const entries = page.getByRole('button');
  const names = await entries.evaluateAll((all) =>
    all
      .filter((entry) => (entry as HTMLElement).offsetParent)
      .map((entry) => entry.getAttribute('aria-label') ?? entry.textContent ?? ''),
  );
  for (const name of new Set(names)) {
    if (!name || /sign out|delete|demo/i.test(name)) continue;
    const before = page.url();
    const entry = page.getByRole('button', { name, exact: true }).last();
    if (
      !(await entry.tap({ timeout: 500 }).then(
        () => true,
        () => false,
      ))
    )
      continue;
    await check(name);
    if (page.url() !== before) await page.goBack();
    else await page.keyboard.press('Escape');
  }
  if (failed.length) throw new Error(`${where}: not shown:\n${failed.join('\n')}`);
}

/** Lists with repeats are tried on the phones' screens (tools/phone/). */
const { 'there twice': _, ...inBrowser } = harms;
const damaged: Stories = Object.fromEntries(
  Object.entries(inBrowser).map(([name, harm]) => [
    `Every page stands answers in which something is ${name}`,
    {
      isLong: true,
      async run(scene: Scene) {
        const { page, say } = scene;
        await signIn(page, say);
        await lamp(page, 'Ceiling lamp').waitFor();
        const told = await damageAnswers(page, harm, SEED);
        await lookAround(scene, `seed ${SEED}, ${name}`);
        if (told.length < 10) throw new Error('Hardly anything was asked');
      },
    },
  ]),
);

export const stories: Stories = {
  ...damaged,

  async 'What is added while the answer is lost is there once'({ page, say, simulation }) {
    const press = (name: TextKey) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    await signIn(page, say);
    await page.getByRole('tab', { name: say('room') }).tap();
    await page.getByRole('button', { name: 'Kitchen, ' }).waitFor();
    await page.route(/\/(addRoom|addHome|addGroupAction)$/, loseAnswer);
    const roomsCalled = (name: string) =>
      simulation.world.houses.flatMap(({ rooms }) => rooms).filter((room) => room.name === name);
    await press('addRoom');
    await page.getByLabel(say('roomName')).fill('Sauna');
    await press('save');
    // The app has looked at the server, and says that it is done.
    await page.getByRole('button', { name: 'Sauna, ' }).waitFor();
    await until(() => roomsCalled('Sauna').length > 0);
    if (roomsCalled('Sauna').length !== 1) throw new Error('The room is there twice');
  },
};

import type { Page } from 'playwright-core';
import { drag, lamp, signIn } from '../steps';
import type { Stories } from '../story';

type Say = (english: string) => string;

async function openRooms(page: Page, say: Say) {
  await signIn(page, say);
  await page.getByRole('tab', { name: say('Room') }).tap();
}
const card = (page: Page, room: string) => page.getByRole('button', { name: `${room}, ` });

/** Opens an entry of the menu with the room's settings. */
async function choose(page: Page, entry: string, say: Say) {
  await page.getByRole('button', { name: say('Room settings') }).tap();
  await page.getByRole('button', { name: say(entry) }).tap();
}

const save = (page: Page, say: Say) =>
  page
    .getByRole('button', { name: say('Save'), exact: true })
    .last()
    .tap();

/** Waits until the cards with these names stand in this order. */
const inOrder = (page: Page, names: string[]) =>
  page.waitForFunction((wanted) => {
    const labels = [...document.querySelectorAll('[aria-label]')]
      .filter((element) => (element as HTMLElement).offsetParent)
      .map((element) => element.getAttribute('aria-label') ?? '');
    const places = wanted.map((name) => labels.findLastIndex((label) => label.startsWith(name)));
    return places.every((place, at) => place > (places[at - 1] ?? -1));
  }, names);

export const stories: Stories = {
  async 'A whole room is switched off'({ page, look, say }) {
    await openRooms(page, say);
    await card(page, 'Living room').tap();
    await lamp(page, 'Wall lamps', true).last().waitFor();
    await look('room');
    await page.getByRole('button', { name: say('All on') }).tap();
    await lamp(page, 'Television', true).last().waitFor();
    await page.getByRole('button', { name: say('All off') }).tap();
    for (const name of ['Ceiling lamp', 'Wall lamps', 'Fan', 'Television'])
      await lamp(page, name, false).last().waitFor();
  },

  async 'A room gets another name, and a device moves from it to another room'({
    page,
    look,
    say,
  }) {
    await openRooms(page, say);
    await card(page, 'Study').tap();
    await page.getByRole('button', { name: say('Room settings') }).tap();
    await look('room settings');
    await page.getByRole('button', { name: say('Edit the room') }).tap();
    await page.getByLabel(say('Name of the room')).fill('Workshop');
    await page
      .getByRole('button', { name: say('Take out %{name}').replace('%{name}', 'Printer') })
      .tap();
    await look('edit room');
    await save(page, say);
    await page.getByRole('heading', { name: 'Workshop' }).waitFor();
    await lamp(page, 'Printer').last().waitFor({ state: 'hidden' });
    await page.getByRole('button', { name: say('Back') }).tap();

    await card(page, 'Garden').tap();
    await choose(page, 'Add devices', say);
    await page.getByRole('checkbox', { name: 'Printer' }).tap();
    await look('add devices');
    await page.getByRole('button', { name: say('Add to the room') }).tap();
    await lamp(page, 'Printer').last().waitFor();
  },

  async 'Devices and rooms are dragged into another order'({ page, look, say }) {
    await openRooms(page, say);
    await card(page, 'Living room').tap();
    await choose(page, 'Arrange the devices', say);
    const entry = (name: string) => page.getByRole('listitem', { name });
    await drag(page, entry('Television'), entry('Ceiling lamp'));
    await inOrder(page, ['Television', 'Ceiling lamp', 'Wall lamps', 'Fan']);
    await look('sort devices');
    await save(page, say);
    await page.getByRole('button', { name: say('All on') }).waitFor();
    await inOrder(page, ['Television', 'Ceiling lamp', 'Wall lamps', 'Fan']);
    await page.getByRole('button', { name: say('Back') }).tap();

    await page.getByRole('button', { name: say('Arrange the rooms') }).tap();
    await entry('Kitchen').focus();
    await page.keyboard.press('ArrowLeft');
    await page.keyboard.press('ArrowDown');
    await inOrder(page, ['Living room', 'Bedroom', 'Kitchen', 'Study']);
    await look('sort rooms');
    await save(page, say);
    await inOrder(page, ['Living room', 'Bedroom', 'Kitchen', 'Study']);
  },

  async 'The back button closes what is open, then leaves the room, and asks before it drops a change'({
    page,
    say,
  }) {
    const room = (name: string) => page.getByRole('heading', { name, exact: true });
    await openRooms(page, say);
    await card(page, 'Study').tap();
    await page.getByRole('button', { name: say('Room settings') }).tap();
    await page.getByRole('button', { name: say('Edit the room') }).waitFor();
    await page.goBack();
    await page.getByRole('dialog').waitFor({ state: 'hidden' });
    await choose(page, 'Edit the room', say);
    await page.getByRole('dialog').waitFor({ state: 'hidden' });
    await page.getByLabel(say('Name of the room')).fill('Workshop');
    await page.goBack();
    await page.getByRole('button', { name: say('Yes'), exact: true }).tap();
    await room('Study').waitFor();
    await page.goBack();
    await card(page, 'Kitchen').waitFor();
  },

  async 'A switch moves to another house'({ page, simulation, look, say }) {
    const { world } = simulation;
    const owner = world.houses[0]?.owner;
    if (owner) world.addRoom(world.addHouse(owner, { name: 'Beach house' }), { name: 'Deck' });
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await page.getByRole('button', { name: say('Move devices') }).tap();
    await page.getByRole('checkbox', { name: 'Desk lamp' }).tap();
    await look('choose devices to move');
    await page.getByRole('button', { name: say('Next') }).tap();
    await page.getByRole('button', { name: 'Garden street 12' }).last().tap();
    await page.getByRole('button', { name: 'Beach house' }).tap();
    await page.getByRole('radio', { name: 'Deck' }).tap();
    await look('move devices');
    await save(page, say);
    await page.getByRole('tab', { name: say('Room') }).tap();
    await card(page, 'Study').tap();
    await lamp(page, 'Printer').last().waitFor();
    await lamp(page, 'Desk lamp').last().waitFor({ state: 'hidden' });
    await page.getByRole('button', { name: say('Back'), exact: true }).tap();
    await page.getByRole('button', { name: say('Go to another house') }).tap();
    await page.getByRole('dialog').getByText('Beach house', { exact: true }).tap();
    await page.getByRole('button', { name: `Deck, ${say('Devices')} (1)` }).waitFor();
  },
};

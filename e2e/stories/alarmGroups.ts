import type { Page } from 'playwright-core';
import { antiTheftAlarm } from '../../simulator/devices/antiTheft';
import { rfHub } from '../../simulator/devices/rfHub';
import { alarmTeams, type Member, radioTeams } from '../../simulator/server/alarmGroups';
import type { World } from '../../simulator/world';
import { openPhone } from '../browser';
import { findBanner, signIn } from '../steps';
import type { Scene, Stories } from '../story';

const minh = '0987654321';

const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const seen = (page: Page, text: string) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/** Minh's terrace, where he keeps an alarm and a radio hub of his own. */
function furnish(world: World) {
  const house = world.houses.find(({ name }) => name === 'Lake house');
  const terrace = house?.rooms.find(({ name }) => name === 'Terrace');
  if (!house || !terrace) throw new Error('Minh has no house');
  const alarm = world.addDevice(house, terrace, antiTheftAlarm, ['Lake alarm', 'Lake siren light']);
  const relay = terrace.rows.at(-1);
  if (relay) relay.more.type = 'switch';
  return { alarm, hub: world.addDevice(house, terrace, rfHub, ['Lake hub']) };
}

/** The phone of somebody else. */
async function phoneOf({ page, simulation, say }: Scene, number: string) {
  const browser = page.context().browser();
  if (!browser) throw new Error('No second phone');
  const locale = await page.evaluate(() => navigator.language);
  const phone = await openPhone(browser, { baseURL: simulation.address, locale });
  const other = await phone.newPage();
  await signIn(other, say, number);
  return other;
}

const deviceCalled = ({ simulation }: Scene, name: string) => {
  const rows = simulation.world.houses.flatMap(({ rooms }) => rooms.flatMap((room) => room.rows));
  const device = rows.find((row) => row.name === name)?.device;
  if (!device) throw new Error(`There is no ${name}`);
  return device;
};

/** Opens a new group of radio hubs. */
async function createRadioGroup({ page, say, look }: Scene) {
  await page.getByRole('tab', { name: say('Menu') }).tap();
  await button(page, say('RF hub groups')).tap();
  await button(page, say('New group')).tap();
  await page.getByRole('textbox', { name: say('Name of the group') }).fill('Lake street');
  await look('new group of radio hubs');
  await button(page, say('Save')).tap();
  await page.getByRole('button', { name: 'Lake street' }).tap();
}

const addHub = (page: Page, say: Scene['say'], name: string) =>
  button(page, say('Add “%{name}”').replace('%{name}', name)).tap();

export const stories: Stories = {
  async 'Somebody invites a neighbour to his anti-theft group, and both hear of an alarm'(scene) {
    const { page, say, look, simulation } = scene;
    const lake = furnish(simulation.world);
    await signIn(page, say);
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await button(page, say('Anti-theft groups')).tap();
    await look('no anti-theft group');
    await button(page, say('Create my group')).tap();
    await button(page, say('Choose your alarms')).tap();
    await page.getByRole('checkbox', { name: 'House alarm' }).tap();
    await look('alarms for a group');
    await button(page, say('Save')).tap();
    await seen(page, 'House alarm');
    await button(page, say('Invite somebody')).tap();
    await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
    await seen(page, 'Minh Pham');
    await look('invite to a group');
    await button(page, say('Send')).tap();
    await seen(page, say('The invitation is on its way.'));

    const other = await phoneOf(scene, minh);
    const invitation = say('%{num} invitation to an anti-theft group').replace('%{num}', '1');
    await (await findBanner(other, invitation)).tap();
    await other.getByRole('button', { name: say('Invitation to a group') }).tap();
    await button(other, say('Accept the invitation')).tap();
    await button(other, say('Choose your alarms')).tap();
    await other.getByRole('checkbox', { name: 'Lake alarm' }).tap();
    await button(other, say('Save')).tap();
    await seen(other, 'Lake alarm');
    const phoneToo = new RegExp(`\\+ ${say('Warning').toLowerCase()}$`);
    await other.getByRole('radio', { name: phoneToo }).tap();
    await other.screenshot({ path: 'shots/join a group.png' });
    await button(other, say('OK')).tap();
    await seen(other, 'House alarm');

    const alarm = deviceCalled(scene, 'House alarm');
    alarm.model.events?.motion?.(alarm, 1);
    for (const phone of [page, other])
      await phone.getByRole('button', { name: 'Alarm Somebody is at “House alarm”' }).waitFor();
    if (!lake.alarm.state.isRinging) throw new Error('The siren of the neighbour is silent');
    await button(page, say('Back')).tap();
    await seen(page, 'Lake alarm');
    await look('anti-theft group');
    await other.context().close();
  },

  async 'An invitation to a group is refused, and another group left'(scene) {
    const { page, say, look, simulation } = scene;
    const [lan, owner] = simulation.world.accounts;
    if (!lan || !owner) throw new Error('Nobody to invite');
    const group = (id: number, guest: Member) => {
      const members = [{ account: owner, notify: '1', rows: [] }, guest];
      alarmTeams(simulation.world).push({ id, name: `Street ${id}`, owner, members });
    };
    group(1, { account: lan, notify: '2', rows: [] });
    group(2, { account: lan, notify: '2', rows: [], isAsked: true });
    await signIn(page, say);
    await page.getByRole('tab', { name: say('Menu') }).tap();
    await button(page, say('Anti-theft groups')).tap();
    const invitation = page.getByRole('button', { name: say('Invitation to a group') });
    await invitation.tap();
    await look('answer an invitation');
    await button(page, say('Refuse the invitation')).tap();
    await seen(page, say('Refuse the invitation to “%{name}”?').replace('%{name}', 'Street 2'));
    await button(page, say('Refuse the invitation')).tap();
    await invitation.waitFor({ state: 'detached' });
    // Who is in the group of somebody else can have his own as well.
    await button(page, say('Create my group')).tap();
    await page.getByRole('tab', { name: say('My group') }).waitFor();
    await button(page, say('Leave the group')).tap();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: say('Leave the group') })
      .tap();
    await button(page, say('Delete the group')).waitFor();
  },

  async 'A radio hub that does not answer joins a group later, out of another one'(scene) {
    const { page, say, look, simulation } = scene;
    const hub = deviceCalled(scene, 'Radio hub');
    const isIn = say('Take “%{name}” out of the group').replace('%{name}', 'Radio hub');
    await signIn(page, say);
    await createRadioGroup(scene);
    hub.mood = 'silent';
    await addHub(page, say, 'Radio hub');
    await page
      .getByText(say('“%{nameDevice}” does not answer.').replace('%{nameDevice}', 'Radio hub'))
      .waitFor();
    await look('silent radio hub');
    hub.mood = 'well';
    hub.state.team = 4711;
    await addHub(page, say, 'Radio hub');
    await look('radio hub in another group');
    await button(page, say('Add it here')).tap();
    await button(page, isIn).waitFor();
    const [team] = radioTeams(simulation.world);
    if (hub.state.team !== team?.id) throw new Error(`The hub is in team ${hub.state.team}`);
  },

  async 'Radio hubs of two houses warn each other, until one of them leaves with its owner'(scene) {
    const { page, say, look, simulation } = scene;
    const lake = furnish(simulation.world);
    const own = deviceCalled(scene, 'Radio hub');
    const members = page.getByRole('button', { name: say('Members') }).last();
    await signIn(page, say);
    await createRadioGroup(scene);
    await addHub(page, say, 'Radio hub');
    await members.tap();
    await button(page, say('Invite somebody')).tap();
    await page.getByPlaceholder(say('Phone number of the person')).fill(minh);
    await seen(page, 'Minh Pham');
    await button(page, say('Send')).tap();
    await seen(page, say('The invitation is on its way.'));
    await button(page, say('Back')).tap();

    const other = await phoneOf(scene, minh);
    const invitation = say('%{num} invitation to an RF hub group').replace('%{num}', '1');
    await (await findBanner(other, invitation)).tap();
    const asked = other.getByRole('button', { name: say('Invitation to a group') });
    await asked.tap();
    await button(other, say('Accept the invitation')).tap();
    // It names the group as well.
    await asked.waitFor({ state: 'detached' });
    await other.getByRole('button', { name: 'Lake street' }).tap();
    await addHub(other, say, 'Lake hub');
    await button(
      other,
      say('Take “%{name}” out of the group').replace('%{name}', 'Lake hub'),
    ).waitFor();
    own.model.events?.hear?.(own, { code: 410, sn: 40118, value: 1 });
    for (const phone of [page, other])
      await phone.getByRole('button', { name: 'Alarm A radio device calls' }).waitFor();
    await other.context().close();

    await button(page, say('Back')).tap();
    await seen(page, say('RF hub of %{user}').replace('%{user}', 'Minh Pham'));
    await look('group of radio hubs');
    await members.tap();
    const removal = say('Remove %{user}').replace('%{user}', 'Minh Pham');
    await button(page, removal).tap();
    await look('remove a member');
    await button(page, say('Delete')).tap();
    await page.getByRole('button', { name: removal }).waitFor({ state: 'detached' });
    // Nothing on this phone shows when the hub of the neighbour has heard of it.
    while (lake.hub.state.team) await page.waitForTimeout(50);
  },
};

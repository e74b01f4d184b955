import { news } from '../../simulator/server/news';
import { lamp, lookAway, pullDown, signIn, until } from '../steps';
import type { Scene, Stories } from '../story';

const sleep = (ms: number) => new Promise((done) => setTimeout(done, ms));

/** The switch of the living room: "Ceiling lamp", "Wall lamps" and "Fan". */
function wallSwitchOf({ simulation }: Scene) {
  const [device] = simulation.world.devices.values();
  if (!device) throw new Error('The house has no switch');
  return device;
}

export const stories: Stories = {
  async 'A lamp goes on because the lamp said so'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    await look('home');
    await lamp(page, 'Ceiling lamp').tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();
    const wallSwitch = wallSwitchOf(scene);
    if (!wallSwitch.state.channels[0].isOn) throw new Error('The lamp itself is off');
    // Somebody at the wall.
    wallSwitch.model.events?.press?.(wallSwitch, 1);
    await lamp(page, 'Ceiling lamp', false).waitFor();
  },

  async 'A lamp that says nothing is offline, until its next word'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    const wallSwitch = wallSwitchOf(scene);
    wallSwitch.mood = 'silent';
    const offline = lamp(page, 'Ceiling lamp').getByText(say('offline'));
    await lamp(page, 'Ceiling lamp').tap();
    await offline.waitFor({ timeout: 4500 });
    await look('silent lamp');
    // Its silence says nothing about the others.
    await lamp(page, 'Television').getByText(say('off'), { exact: true }).waitFor();

    wallSwitch.mood = 'well';
    wallSwitch.model.events?.press?.(wallSwitch, 1);
    await lamp(page, 'Ceiling lamp', true).waitFor();
    await offline.waitFor({ state: 'hidden' });
  },

  async 'After a restart the house is there before the server answers, and tells what has happened since'(
    scene,
  ) {
    const { page, say } = scene;
    await signIn(page, say);
    await lamp(page, 'Wall lamps', true).waitFor();
    // The cache is written a little later.
    await sleep(4000);
    const address = page.url();
    await page.goto('about:blank');
    const wallSwitch = wallSwitchOf(scene);
    wallSwitch.model.events?.press?.(wallSwitch, 2);
    let answer = () => {};
    const answered = new Promise<void>((done) => {
      answer = done;
    });
    await page.route('**/home/getListHome**', async (route) => {
      await answered;
      await route.continue();
    });
    await page.goto(address);
    await lamp(page, 'Wall lamps', false).waitFor();
    answer();
    await lamp(page, 'Wall lamps').tap();
    await lamp(page, 'Wall lamps', true).waitFor();
    if (!wallSwitch.state.channels[1].isOn) throw new Error('The lamps themselves are off');
  },

  async 'Pulling the home screen down brings what others have changed'(scene) {
    const { page, simulation, say } = scene;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    const [row] = simulation.world.houses[0]?.rooms[0]?.rows ?? [];
    if (row) row.name = 'Chandelier';
    await pullDown(page);
    await lamp(page, 'Chandelier').waitFor();
  },

  async 'Who comes back to the app sees what others have changed meanwhile'(scene) {
    const { page, simulation, say } = scene;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    await lookAway(page, true);
    const [row] = simulation.world.houses[0]?.rooms[0]?.rows ?? [];
    if (row) row.name = 'Chandelier';
    await lookAway(page, false);
    await lamp(page, 'Chandelier').waitFor();
  },

  async 'A guest switches the lamps of a house; what shows at its top is up to the owner'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await page.getByRole('button', { name: /^Garden street 12/ }).tap();
    await page.getByRole('dialog').getByText('Lake house').tap();
    await lamp(page, 'Lanterns', false).tap();
    await lamp(page, 'Lanterns', true).waitFor();
    await look('house of others');
    await page.getByRole('button', { name: say('selectText'), exact: true }).tap();
    await page.getByText(say('showDoorHome')).tap();
    await page.getByText(say('noAdmin')).waitFor();
  },

  async 'Without brokers the app tries less and less often, and comes back by itself'(scene) {
    const { page, simulation, say, look } = scene;
    const { broker } = simulation;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    const knocks = () => broker.attempts.main + broker.attempts.second;
    const before = knocks();
    broker.close('main', 'second');
    await lamp(page, 'Ceiling lamp').getByText(say('offline')).waitFor();
    await page.getByText(say('home.connecting')).waitFor();
    await look('no broker');
    await sleep(5000);
    const tried = knocks() - before;
    if (tried < 2 || tried > 8) throw new Error(`${tried} attempts`);

    broker.open('second');
    const online = lamp(page, 'Ceiling lamp').getByText(say('off'), { exact: true });
    await online.waitFor({ timeout: 20_000 });
    await lamp(page, 'Ceiling lamp').tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();
  },

  async 'A connection that has died without a word is noticed at the first lamp that does not answer'(
    scene,
  ) {
    const { page, say } = scene;
    let links = 0;
    let isDead = false;
    await page.routeWebSocket(/\/ws$/, (link) => {
      const number = ++links;
      const isHeard = () => number > 1 || !isDead;
      const broker = link.connectToServer();
      link.onMessage((message) => isHeard() && broker.send(message));
      broker.onMessage((message) => isHeard() && link.send(message));
    });
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp', false).waitFor();
    isDead = true;
    const diedAt = Date.now();
    await lamp(page, 'Ceiling lamp').tap();
    await until(() => links > 1);
    const took = Date.now() - diedAt;
    if (took > 12_000) throw new Error(`Noticed after ${took} ms`);
    await lamp(page, 'Ceiling lamp').getByText(say('off'), { exact: true }).waitFor();
    await lamp(page, 'Ceiling lamp').tap();
    await lamp(page, 'Ceiling lamp', true).waitFor();
  },

  async 'The house is there without a network, and says that it is out of reach'(scene) {
    const { page, say, look } = scene;
    await signIn(page, say);
    await lamp(page, 'Wall lamps', true).waitFor();
    // The cache is written a little later.
    await sleep(4000);
    // The phone still has the app, but reaches neither server nor broker.
    await page.route(/\/(main|backup|services)\//, (route) => route.abort());
    await page.routeWebSocket('**/ws', (socket) => socket.close());
    await page.addInitScript(() => {
      Object.defineProperty(navigator, 'onLine', { get: () => false });
    });
    await page.reload();
    await lamp(page, 'Wall lamps').getByText(say('offline')).waitFor();
    await page.getByText(say('noNetWork')).waitFor();
    await look('home without a network');
  },

  'An account without a house is asked to add one, or to take the one that is shared with it': {
    scenario: 'empty',
    async run({ page, simulation, say, look }) {
      news(simulation.world).waiting = { home_not_active: 1 };
      await signIn(page, say);
      await page.getByRole('button', { name: say('addNewHome') }).waitFor();
      await page
        .getByRole('button', {
          name: say('shareHouses.one').replace('%{num}', '1'),
        })
        .waitFor();
      await look('home without a house');
    },
  },

  async 'A house that cannot be loaded can be asked for again'({ page, say, look }) {
    await page.route('**/home/getListHome**', (route) => route.abort());
    await signIn(page, say);
    await page.getByText(say('home.notLoaded')).waitFor();
    await look('home not loaded');
    await page.unroute('**/home/getListHome**');
    await page.getByRole('button', { name: say('retry') }).tap();
    await lamp(page, 'Ceiling lamp').waitFor();
  },
};

import type { Locator } from 'playwright-core';
import { waitingGateways } from '../../simulator/houses/newcomers';
import { qrCode } from '../../simulator/server/qrCode';
import { lamp, scrollUntil, signIn, until } from '../steps';
import type { Scene, Stories, Story } from '../story';

/** Android finds nothing nearby for an app that may not know the position. */
const phone: Story['phone'] = {
  geolocation: { latitude: 21.03, longitude: 105.85 },
  permissions: ['geolocation', 'notifications'],
};

const notTaken =
  'The gateway did not take its settings. Hold its button until the light blinks, and try again.';

/** Signs in and opens the list of all that can be added. */
async function openList({ page, say }: Scene) {
  await signIn(page, say);
  await lamp(page, 'Ceiling lamp').waitFor();
  await page.getByRole('button', { name: say('Add a device') }).tap();
}

/** The device of which a channel has got this name. */
const deviceNamed = ({ simulation: { world } }: Scene, name: string) =>
  world.houses
    .flatMap(({ rooms }) => rooms.flatMap(({ rows }) => rows))
    .find((row) => row.name === name)?.device;

/** Scrolls the home screen until something is there. */
async function find({ page }: Scene, what: Locator) {
  await scrollUntil(page, () => what.isVisible(), 400);
}

/** Taps a tile of the home screen, which may still be moving while the house is loaded. */
async function tapTile(scene: Scene, tile: Locator): Promise<void> {
  await find(scene, tile);
  await tile.tap({ timeout: 1000 }).catch(() => tapTile(scene, tile));
}

/** Rests the finger on a tile, which opens the page of the device. */
async function holdTile(scene: Scene, tile: Locator): Promise<void> {
  await find(scene, tile);
  await tile.click({ delay: 900, timeout: 2000 }).catch(() => holdTile(scene, tile));
}

/** Finds the gateway that waits in the network, and says that it is meant. */
async function findGateway(scene: Scene) {
  const { page, say, look } = scene;
  const press = (name: string) => page.getByRole('button', { name: say(name), exact: true }).tap();
  await openList(scene);
  await look('list of new devices');
  await press('Gateway');
  await look('new gateway, first step');
  await press('Next');
  await page.getByText(say('A gateway was found')).waitFor();
  await look('new gateway found');
  await press('Add it');
}

/** Adds it, up to the page where it gets its name. */
async function addGateway(scene: Scene) {
  const { page, say, look } = scene;
  await findGateway(scene);
  await page.getByText(say('The device is saved.')).waitFor();
  await look('new gateway saved');
  await page.getByRole('button', { name: say('Next'), exact: true }).tap();
}

/** The fields of the page on which a new device gets its names. */
const nameField = ({ page, say }: Scene, number: number) =>
  page.getByRole('textbox', {
    name: `${say('Device %{number}').replace('%{number}', String(number))}, ${say('Name')}`,
  });

async function save({ page, say }: Scene) {
  await page.getByRole('button', { name: say('Save'), exact: true }).tap();
}

export const stories: Stories = {
  'A new gateway is found in the network and gets its tile': async (scene) => {
    const { page, say, look } = scene;
    await addGateway(scene);
    await nameField(scene, 1).fill('Cellar gateway');
    await page.getByRole('button', { name: new RegExp(`${say('Room')}:`) }).tap();
    await page.getByRole('radio', { name: 'Garage' }).tap();
    await look('new gateway named');
    await save(scene);
    await find(scene, page.getByRole('button', { name: 'Cellar gateway' }).first());
  },

  'Two new devices of a gateway are added in one go, and obey': async (scene) => {
    const { page, say, look } = scene;
    await addGateway(scene);
    await nameField(scene, 1).fill('Cellar gateway');
    await save(scene);
    // The gateway tells of two devices that wait.
    await page.getByRole('button', { name: say('Add a device') }).tap();
    await look('devices wait behind a gateway');
    await page.getByText(say('New devices were found')).tap();
    await page.getByRole('button', { name: 'Cellar gateway' }).last().tap();
    await look('gateway looks for devices');

    const names = new Map<string, string[]>([
      ['vornwsmesh', ['Cellar light', 'Cellar fan']],
      ['vornths', ['Cellar air']],
    ]);
    for (let number = 1; number <= 2; number++) {
      await nameField(scene, 1).waitFor();
      const isSwitch = await nameField(scene, 2).isVisible();
      const given = names.get(isSwitch ? 'vornwsmesh' : 'vornths') ?? [];
      for (const [index, name] of given.entries()) await nameField(scene, index + 1).fill(name);
      await look(`new device behind a gateway ${isSwitch ? 'switch' : 'sensor'}`);
      await save(scene);
      if (number === 1) await page.getByRole('button', { name: say('Add the next one') }).tap();
    }
    await page.getByText(say('Choose what you want to add')).waitFor();
    await page
      .getByRole('button', { name: say('Back') })
      .last()
      .tap();
    await tapTile(scene, lamp(page, 'Cellar light'));
    await lamp(page, 'Cellar light', true).waitFor();
    await find(scene, page.getByText('Cellar air').first());
    await look('new devices on the home screen');
    if (!deviceNamed(scene, 'Cellar light')?.state.channels[0].isOn)
      throw new Error('The lamp is off');
  },

  'A new switch is told the Wi-Fi of the house, and then obeys': async (scene) => {
    const { page, say, look } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    await openList(scene);
    await press('Wall switch');
    await press('Other ways to add it');
    await look('ways to add a switch');
    await press('Over Wi-Fi');
    await look('new switch, first step');
    await press('Next');
    await page.getByLabel(say('Password of the Wi-Fi')).fill('home-wifi-31');
    await look('new switch, wifi');
    await press('Next');
    await nameField(scene, 1).fill('Roof light');
    await save(scene);
    await tapTile(scene, lamp(page, 'Roof light'));
    await lamp(page, 'Roof light', true).waitFor();
    if (!deviceNamed(scene, 'Roof light')?.state.channels[0].isOn) throw new Error('It is off');
  },

  'A new switch nearby is found over Bluetooth, gets its Wi-Fi, and obeys': {
    phone,
    async run(scene) {
      const { page, say, look, simulation } = scene;
      const press = (name: string) =>
        page.getByRole('button', { name: say(name), exact: true }).tap();
      const added = [...simulation.world.air.peripherals.values()].find(
        ({ isNew, device }) => isNew && device.model.kind === 'wallsw3',
      );
      await openList(scene);
      // The last one to be heard of.
      await page
        .getByRole('button', { name: say('LED driver') })
        .first()
        .waitFor();
      await look('devices nearby');
      const found = say('Wi-Fi wall switch (buttons: %{num})').replace('%{num}', '2');
      await page.getByRole('button', { name: found }).tap();
      const password = page.getByLabel(say('Password of the Wi-Fi'));
      await password.waitFor();
      await press('Choose another Wi-Fi');
      await look('bluetooth, networks');
      await page.getByRole('button', { name: 'Lan home' }).tap();
      await password.fill('home-wifi-31');
      await look('bluetooth, wifi');
      await press('Next');
      await look('bluetooth, device joins');
      await nameField(scene, 1).fill('Attic lamp');
      await save(scene);
      await tapTile(scene, lamp(page, 'Attic lamp'));
      await lamp(page, 'Attic lamp', true).waitFor();
      if (!added?.device.state.channels[0].isOn) throw new Error('It is off');
    },
  },

  'A new socket is set up on the access point that it opens': async (scene) => {
    const { page, say, look, simulation } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    await openList(scene);
    await press('Wi-Fi socket JX01');
    await look('access point, first step');
    await press('Next');
    await page.getByText(/socketsw-.*V6/).tap();
    await look('access point, join');
    await page.getByLabel(say('Password of the Wi-Fi')).fill('home-wifi-31');
    await look('access point, wifi');
    await press('Next');
    await look('access point, device takes its settings');
    await nameField(scene, 1).fill('Cellar radio');
    await save(scene);
    await tapTile(scene, lamp(page, 'Cellar radio'));
    await lamp(page, 'Cellar radio', true).waitFor();
    const sockets = [...simulation.world.devices.values()].filter(
      ({ model }) => model.kind === 'socketsw',
    );
    if (!sockets.at(-1)?.state.channels[0].isOn) throw new Error('It is off');
  },

  'A lamp on its access point joins those of the house': async (scene) => {
    const { page, say, look, simulation } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    const root = [...simulation.world.devices.values()].find(
      ({ model, state }) => model.kind === 'dled' && state.net,
    );
    await openList(scene);
    await press('Driver Led');
    await press('Next');
    await look('access point, which lamps');
    await page.getByText('Ceiling spots').last().tap();
    await page.getByText(/dled-.*V6/).tap();
    // They tell which Wi-Fi they use.
    await page.getByLabel(say('Name of the Wi-Fi')).waitFor();
    await look('access point, Wi-Fi of the lamps');
    await press('Next');
    await lamp(page, 'Ceiling lamp').waitFor();
    if (root?.state.net.lamps.size !== 4) throw new Error('The lamp is not among them');
  },

  'A lamp that was taken for a socket still joins those of the house': async (scene) => {
    const { page, say, look, simulation } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    const root = [...simulation.world.devices.values()].find(
      ({ model, state }) => model.kind === 'dled' && state.net,
    );
    await openList(scene);
    await press('Wi-Fi socket JX01');
    await press('Next');
    await page.getByText(/dled-.*V6/).tap();
    await page.getByLabel(say('Password of the Wi-Fi')).fill('home-wifi-31');
    await press('Next');
    await page.getByText(say('Which lamps will they work with?')).waitFor();
    await look('access point, it was a lamp');
    await page.getByText('Ceiling spots').last().tap();
    await page.getByText(/dled-.*V6/).tap();
    await page.getByLabel(say('Name of the Wi-Fi')).waitFor();
    await press('Next');
    await lamp(page, 'Ceiling lamp').waitFor();
    if (root?.state.net.lamps.size !== 4) throw new Error('The lamp is not among them');
  },

  'A new lock nearby is added, tells its codes, and opens': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      await openList(scene);
      await page
        .getByRole('button', { name: say('Smart lock') })
        .first()
        .tap();
      await page.getByText(say('The lock makes its codes')).waitFor();
      await look('new lock, codes');
      await nameField(scene, 1).fill('Cellar lock');
      await save(scene);
      // The phone knows it by the address that it told.
      await tapTile(scene, page.getByRole('button', { name: 'Cellar lock' }).first());
      await page.getByText(say('Connected over Bluetooth')).waitFor();
      await look('new lock');
    },
  },

  'A switch with a SIM card is added by the number of its card, and obeys': async (scene) => {
    const { page, say, look } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    await openList(scene);
    await press('Tarsu switch with a SIM card');
    await look('SIM, first step');
    await press('Next');
    await page.getByLabel(say('Number on the SIM card (ICCID)')).fill('89840123456789012345');
    await look('SIM, number');
    await press('Next');
    await nameField(scene, 1).fill('Field pump');
    await save(scene);
    await tapTile(scene, lamp(page, 'Field pump'));
    await lamp(page, 'Field pump', true).waitFor();
    if (!deviceNamed(scene, 'Field pump')?.state.channels[0].isOn) throw new Error('It is off');
  },

  'A switch with a SIM card is added by the code on its label': async (scene) => {
    const { page, say, look, simulation } = scene;
    const press = (name: string) =>
      page.getByRole('button', { name: say(name), exact: true }).tap();
    const added = [...simulation.world.devices.values()].find(
      ({ model, topic }) => model.kind === 'swsim' && !topic,
    );
    const { body, type } = await qrCode(added?.id ?? '');
    await openList(scene);
    await press('Tarsu switch with a SIM card');
    await press('Other ways to add it');
    await press('With a QR code');
    await press('Next');
    await page.getByText(say('Choose a picture of the code')).waitFor();
    await look('SIM, code');
    const picture = { name: 'code.png', mimeType: type, buffer: Buffer.from(body) };
    await page.locator('input[type=file]').setInputFiles(picture);
    await nameField(scene, 1).fill('Field lamp');
    await save(scene);
    await find(scene, lamp(page, 'Field lamp'));
  },

  'Staff see which SIM devices have found their network': async (scene) => {
    const { page, say, look, simulation } = scene;
    const { world } = simulation;
    for (const account of world.accounts) account.role_id = 1;
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab').last().tap();
    await page.getByRole('button', { name: 'Admin', exact: true }).tap();
    await page.getByText('Kiểm tra sim').tap();
    const report = { ccid: '89840123456789012345', streng: 21, net: 3, operator: 2 };
    const card = page.getByText('Viettel');
    // The phone hears nothing until it has joined the topic.
    while (!(await card.isVisible())) {
      world.publish('test_product_sim', JSON.stringify(report));
      await page.waitForTimeout(200);
    }
    await look('SIM test');
  },

  'Devices change to another Wi-Fi, together or from their own page': async (scene) => {
    const { page, say, look, simulation } = scene;
    const press = (name: string) =>
      page
        .getByRole('button', { name: say(name), exact: true })
        .last()
        .tap();
    const isTold = (kind: string) =>
      [...simulation.world.devices.values()].some(
        ({ model, received }) =>
          model.kind === kind && received.some(({ ssid }) => ssid === 'Garden house'),
      );
    await signIn(page, say);
    await lamp(page, 'Ceiling lamp').waitFor();
    await page.getByRole('tab').last().tap();
    await page.getByText(say('Change the Wi-Fi of devices')).tap();
    await page.getByRole('checkbox', { name: /Ceiling lamp/ }).tap();
    await page.getByRole('checkbox', { name: /Television/ }).tap();
    await look('change the Wi-Fi, devices');
    await press('Next');
    await page.getByLabel(say('Name of the Wi-Fi')).fill('Garden house');
    await page.getByLabel(say('Password of the Wi-Fi')).fill('garden-wifi-8');
    await look('change the Wi-Fi, network');
    await press('Next');
    await until(() => isTold('wallsw') && isTold('socketsw'));

    // A switch with a clock tells which networks it sees.
    await page.getByRole('tab').first().tap();
    await holdTile(scene, lamp(page, 'Yard lamp'));
    await page.getByRole('button', { name: /^Wi-Fi/ }).tap();
    await press('Choose another Wi-Fi');
    await look('change the Wi-Fi, networks');
    await press('Garden house');
    await press('Next');
    await until(() => isTold('kestiswrtc'));

    await press('Back');
    const gateway = page.getByRole('button', { name: 'Gateway', exact: true }).first();
    await holdTile(scene, gateway);
    await page.getByText(say('Wi-Fi of the gateway')).waitFor();
    await look('Wi-Fi of the gateway');
    await page.getByText(say('Wi-Fi of the gateway')).tap();
    await press('Choose another Wi-Fi');
    await page.getByRole('button', { name: 'Lan home' }).tap();
    await press('Next');
    await page.getByText('192.168.1.21').waitFor();
    await look('gateway in a Wi-Fi');
  },

  'A new smoke sensor nearby works without a gateway': {
    phone,
    async run(scene) {
      const { page, say, look } = scene;
      await openList(scene);
      const detectors = page.getByRole('button', { name: say('Smoke detector') });
      // The list of all sorts has one too; the one that is found stands above it.
      await detectors.nth(1).waitFor();
      await detectors.first().tap();
      await page.getByText(say('Without a gateway'), { exact: true }).tap();
      await look('sensor nearby, with or without a gateway');
      await page.getByRole('button', { name: say('Next'), exact: true }).tap();
      await nameField(scene, 1).fill('Cellar smoke');
      await save(scene);
      await find(scene, page.getByText('Cellar smoke').first());
    },
  },

  'A gateway that still has an owner is not added, and the person learns why': async (scene) => {
    const { page, say, look, simulation } = scene;
    const { world } = simulation;
    const [gateway] = waitingGateways(world);
    const room = world.houses.find(({ name }) => name === 'Lake house')?.rooms[0];
    if (gateway && room) world.place(gateway.device, room, ['Gateway at the lake']);
    await findGateway(scene);
    await page.getByText('This device has an owner.', { exact: true }).waitFor();
    await look('new gateway has an owner');
    await page.getByRole('button', { name: say('Exit') }).tap();
    await page.getByText(say('Choose what you want to add')).waitFor();
  },

  'A gateway that refuses its settings can be tried again': async (scene) => {
    const { page, say, look, simulation } = scene;
    const [gateway] = waitingGateways(simulation.world);
    if (!gateway) throw new Error('No gateway waits');
    gateway.keysResult = 0;
    await findGateway(scene);
    await page.getByText(say(notTaken)).waitFor();
    await look('gateway refuses');
    gateway.keysResult = 1;
    await page.getByRole('button', { name: say('Try again') }).tap();
    await page.getByRole('button', { name: say('Add it') }).tap();
    await page.getByText(say('The device is saved.')).waitFor();
  },
};

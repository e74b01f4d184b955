import { lamp, signIn } from '../steps';
import type { Stories } from '../story';

const hanoi = { latitude: 21.03, longitude: 105.85 };

export const stories: Stories = {
  'Without any network the lamp nearby is switched over Bluetooth': {
    phone: { geolocation: hanoi, permissions: ['geolocation', 'notifications'] },
    async run({ page, say, look, simulation }) {
      const { air, devices } = simulation.world;
      const near = [...air.peripherals.values()].find(
        ({ device }) => device.model.kind === 'kestiswrtc',
      );
      if (!near || !devices.has(near.device.id)) throw new Error('Nothing is near');
      await signIn(page, say);
      await lamp(page, 'Ceiling lamp').waitFor();
      const yard = lamp(page, 'Yard lamp');
      while (!(await yard.isVisible())) {
        await page.mouse.move(200, 400);
        await page.mouse.wheel(0, 400);
        await page.waitForTimeout(100);
      }
      while (!near.heard.some(({ kestiswrtc }) => kestiswrtc === 107))
        await page.waitForTimeout(100);
      simulation.broker.close('main', 'second');
      await lamp(page, 'Path lights').getByText(say('Offline')).waitFor();
      await look('bluetooth, no broker');
      await yard.tap();
      await lamp(page, 'Yard lamp', true).waitFor();
      await look('bluetooth');
      if (!near.device.state.channels[0].isOn) throw new Error('The lamp itself is off');
    },
  },
};

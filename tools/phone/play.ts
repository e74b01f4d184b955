// node --import tsx tools/phone/play.ts android: starts the built bundle of a phone in a bare engine and uses the
// app as a person would, against the simulated house. tools/phone.mjs builds the bundles.
import { demoLogin } from '../../simulator/houses/demo';
import { bundleOf } from './bundle';
import type { Os } from './engine';
import { drawAll } from './screens';

const { simulation, start, failures } = await bundleOf(process.argv[2] as Os);

const startedAt = Date.now();
function passed(what: string) {
  if (failures.length) throw new Error(failures.join('\n'));
  console.log(`${((Date.now() - startedAt) / 1000).toFixed(1)} s  ${what}`);
}

let phone = start();
await phone.tap('Skip');
await phone.tap('Notifications');
await phone.tap('Start');
await phone.see('Sign in');
passed('The first screens are drawn.');

phone.hands.write('Phone number', demoLogin.phone);
phone.hands.write('Password', demoLogin.password);
await phone.tap('Sign in');
const LAMP = 'Wall lamps';
await phone.see(LAMP);
passed('The user is signed in, and his house is there.');

const lamp = simulation.world.devices.get('wallsw-0123456789AB');
const isOn = () => lamp?.state.channels[1].isOn;
const wasOn = isOn();
if (!(await phone.until(() => !phone.hands.words().includes('Checking...'))))
  throw new Error('The devices do not tell how they are');
await phone.tap(LAMP);
if (!(await phone.until(() => isOn() === !wasOn)))
  throw new Error('The lamp does not hear the app');
passed('A lamp is switched.');

phone.end();
phone = start();
await phone.see(LAMP);
passed('After a restart the user is signed in still.');

const { count, faults } = await drawAll(phone, failures);
phone.end();
if (faults.length) {
  console.log(`Of ${count} screens:\n${faults.join('\n')}`);
  process.exit(1);
}
failures.length = 0;
passed(`All ${count} screens are drawn.`);
process.exit();

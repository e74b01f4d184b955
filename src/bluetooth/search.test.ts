import { lock } from '../../simulator/devices/locks';
import { Air } from '../../simulator/peripherals/air';
import { sorts } from '../../simulator/peripherals/sorts';
import { bluetoothRadio } from '../../simulator/phoneRadio/bluetooth';
import { bluetooth } from '../platform/bluetooth';
import { connectSimulatedRadio } from '../platform/bluetooth/fake';
import { handlePeripheral, Search } from './search';

test('finds peripherals in each of many short searches', async () => {
  jest.useFakeTimers();
  const air = new Air();
  air.place(lock, sorts.named, 'smartlook-0123456789AB');
  connectSimulatedRadio(bluetoothRadio(() => air));
  bluetooth.on('found', handlePeripheral);
  for (let round = 0; round < 40; round++) {
    const onFound = jest.fn();
    const search = new Search(onFound);
    await search.start(4);
    await jest.advanceTimersByTimeAsync(1000);
    search.stop();
    expect([round, onFound.mock.calls.length > 0]).toEqual([round, true]);
    await jest.advanceTimersByTimeAsync(round * 300);
    // The phone corrects its clock.
    if (round === 20) jest.setSystemTime(Date.now() - 600_000);
  }
});

import { setAlertHost } from '../app/messages/alert';
import { addFlashHost } from '../app/messages/flash';
import { translate } from '../app/texts/translate';
import { accountOf, server, startServer } from '../testServer';
import { cancelOwnershipHouseAlert } from './ownership';

startServer(({ execute }) => execute());

test('a transfer can’t be cancelled after the new owner has accepted the house', async () => {
  const house = server.world.houses.find(({ name }) => name === 'Garden street 12');
  if (!house) throw new Error('The house is missing');
  const shown: string[] = [];
  const removeHost = addFlashHost({ show: ({ description }) => shown.push(description) });
  setAlertHost(({ buttons }) => buttons[1]?.onPress?.());
  const cancel = () =>
    cancelOwnershipHouseAlert({ id: String(house.id), name: house.name, rooms: [] });
  const owner = house.owner;

  house.owner = accountOf('Minh Pham');
  const cancelling = expect(cancel()).rejects.toThrow();
  await jest.advanceTimersByTimeAsync(1000);
  await cancelling;
  expect(shown).toEqual([translate('houseShareEnded', { name: house.name })]);

  house.owner = owner;
  void cancel();
  await jest.advanceTimersByTimeAsync(1000);
  expect(shown.at(-1)).toBe(translate('house.transferCancelled'));
  removeHost();
});

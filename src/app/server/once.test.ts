import { installTexts, setI18nConfig } from '../texts/translate';
import { Unanswered } from './exchange';
import { done, isNewIn, once } from './once';

const texts = () => ({ noAnswerLookFirst: 'Look first', noAnswerNotDone: 'Not done' });
installTexts({ en: texts, vi: texts, lo: texts, ja: texts });
setI18nConfig('en');

/** A server with a list of rooms. */
function server() {
  const rooms: { id: number; name: string }[] = [{ id: 1, name: 'Loft' }];
  const is = { losesRequest: false, losesAnswer: false, isOut: false };
  const add = async () => {
    if (is.losesRequest) throw new Unanswered();
    rooms.push({ id: rooms.length + 1, name: 'Loft' });
    if (is.losesAnswer) throw new Unanswered();
    return { status: true, data: null, message: 'Saved' };
  };
  const load = async () => {
    if (is.isOut) throw 'No connection';
    return [...rooms];
  };
  const addLoft = (name = 'room') => {
    const look = isNewIn([...rooms], load, (room) => room.name === 'Loft');
    return once({ name: [name, 'Loft'], send: add, look });
  };
  return { rooms, is, addLoft };
}

test('a lost answer is looked up: what is there is done, and not done again', async () => {
  const { rooms, is, addLoft } = server();
  is.losesAnswer = true;
  expect(await addLoft()).toEqual({ is: 'done' });
  expect(rooms).toHaveLength(2);
});

test('what never arrived may be tried again', async () => {
  const { rooms, is, addLoft } = server();
  is.losesRequest = true;
  expect(await addLoft('lost')).toEqual({ is: 'refused', reason: 'Not done' });
  is.losesRequest = false;
  expect(await addLoft('lost')).toMatchObject({ is: 'done', reply: { message: 'Saved' } });
  expect(rooms).toHaveLength(2);
});

test('while nobody can look, nothing is sent again', async () => {
  const { rooms, is, addLoft } = server();
  Object.assign(is, { losesAnswer: true, isOut: true });
  const unknown = await addLoft('dark');
  expect(unknown).toEqual({ is: 'unknown' });
  expect(() => done(unknown)).toThrow('Look first');
  is.losesAnswer = false;
  expect(await addLoft('dark')).toEqual({ is: 'unknown' });
  is.isOut = false;
  expect(await addLoft('dark')).toEqual({ is: 'done' });
  expect(rooms).toHaveLength(2);
  // That one is settled: whoever wants one more gets it.
  expect(await addLoft('dark')).toMatchObject({ is: 'done', reply: {} });
  expect(rooms).toHaveLength(3);
});

test('without the list of before nobody can tell a new entry from an old one', async () => {
  await expect(
    isNewIn(
      null,
      async () => [{ id: 1 }],
      () => true,
    )(),
  ).rejects.toBeTruthy();
});

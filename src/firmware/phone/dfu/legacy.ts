import { bytesOf, type Loader, type LoaderSort } from './loader';
import type { DfuPackage } from './package';

// The first loaders take a program in one piece. They write slowly, and say every few packets how much they have.

export const legacyLoader: LoaderSort = {
  service: '00001530-1212-efde-1523-785feabcd123',
  control: '00001531-1212-efde-1523-785feabcd123',
  data: '00001532-1212-efde-1523-785feabcd123',
  answer: 0x10,
};

const START = 1;
const INIT = 2;
const RECEIVE = 3;
const VALIDATE = 4;
const ACTIVATE = 5;
const RECEIPTS = 8;
const RECEIPT = 0x11;

/** of what is sent: neither the radio's software nor the loader itself */
const APPLICATION = 4;
/** packets between two receipts */
const EACH = 10;

/** Waits until the chip has written what was sent. */
async function awaitReceipt(loader: Loader, sent: number) {
  const said = await loader.next();
  const written = new DataView(said.buffer, said.byteOffset, said.length);
  if (said[0] !== RECEIPT || written.getUint32(1, true) !== sent)
    throw new Error('The device has missed a packet');
}

/** The chip starts with its new program when it has checked all of it. */
export async function sendAtOnce(
  loader: Loader,
  { program, init }: DfuPackage,
  onSent: (sent: number) => void,
) {
  await loader.tell(START, APPLICATION);
  await loader.send(Uint8Array.from([0, 0, program.length].flatMap((size) => bytesOf(size))));
  await loader.answerTo(START);

  await loader.tell(INIT, 0);
  await loader.send(init);
  await loader.ask(INIT, 1);

  await loader.tell(RECEIPTS, ...bytesOf(EACH, 2));
  await loader.tell(RECEIVE);
  let packets = 0;
  await loader.send(program, async (sent) => {
    if (++packets % EACH === 0 && sent < program.length) await awaitReceipt(loader, sent);
    onSent(sent);
  });
  await loader.answerTo(RECEIVE);
  await loader.ask(VALIDATE);
  // It may leave before the phone knows that it was told.
  await loader.tell(ACTIVATE).catch(() => {});
}

import { legacyLoader, sendAtOnce } from './legacy';
import { Loader } from './loader';
import { readPackage } from './package';
import { secureLoader, sendSecurely } from './secure';

const sorts = [
  { sort: secureLoader, send: sendSecurely },
  { sort: legacyLoader, send: sendAtOnce },
];

/**
 * Writes a firmware package into a connected chip with the DFU loader of its maker, which checks it and starts anew.
 * Fails when the chip has not taken all of it: it then goes on waiting, or works as before.
 */
export async function sendPackage(
  peripheralId: string,
  file: Uint8Array,
  onPercent: (percent: number) => void,
): Promise<void> {
  const content = readPackage(file);
  let told = 0;
  const onSent = (sent: number) => {
    const percent = Math.floor((sent * 100) / content.program.length);
    if (percent > told) onPercent(percent);
    told = Math.max(told, percent);
  };
  for (const { sort, send } of sorts) {
    const loader = new Loader(peripheralId, sort);
    try {
      const isOpen = await loader.open().then(
        () => true,
        () => false,
      );
      if (isOpen) return await send(loader, content, onSent);
    } finally {
      loader.close();
    }
  }
  throw new Error('The device takes no firmware');
}

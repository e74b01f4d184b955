import { getRandomBytes } from 'expo-crypto';

const SMALL = 'abcdefghijklmnopqrstuvwxyz';
const CAPITAL = SMALL.toUpperCase();
const ALL = `${SMALL}${CAPITAL}0123456789`;
const LENGTH = 10;

/** A whole number below `limit`, each as likely as the others. */
function random(limit: number): number {
  const [byte = 0] = getRandomBytes(1);
  return byte < 256 - (256 % limit) ? byte % limit : random(limit);
}

/** A password for a new camera: ten different letters and digits, small and capital ones among them. */
export function generatePasswordCamera(): string {
  const letters: string[] = [];
  const pick = (alphabet: string) => {
    const left = [...alphabet].filter((letter) => !letters.includes(letter));
    // Anywhere among the others, so that no place tells what stands there.
    letters.splice(random(letters.length + 1), 0, left[random(left.length)] ?? '');
  };
  pick(SMALL);
  pick(CAPITAL);
  while (letters.length < LENGTH) pick(ALL);
  return letters.join('');
}

import { createHash } from 'node:crypto';
import { zipSync } from 'fflate';

/** A firmware that the maker has built: for which chip, and its number. */
export interface Image {
  kind: string;
  version: number;
}

/** bytes; a small one, so that nobody waits long */
const SIZE = 3000;

const hashOf = (text: string | Buffer) => createHash('sha256').update(text).digest();

/** The file of a firmware. Its first line says what it is, its last bytes prove that all of it is there. */
export function imageFile({ kind, version }: Image): Buffer {
  const head = Buffer.from(`${JSON.stringify({ kind, version })}\n`);
  const body = Buffer.alloc(SIZE);
  for (let at = 0; at < SIZE; at += 32) hashOf(`${kind} ${version} ${at}`).copy(body, at);
  return Buffer.concat([head, body, hashOf(Buffer.concat([head, body]))]);
}

/** The same for chips with a DFU loader: a package of the program and its proof. */
export function packageFile(image: Image): Buffer {
  const program = imageFile(image);
  const application = { bin_file: 'application.bin', dat_file: 'application.dat' };
  const files = {
    'manifest.json': Buffer.from(JSON.stringify({ manifest: { application } })),
    [application.bin_file]: program,
    [application.dat_file]: hashOf(program),
  };
  return Buffer.from(zipSync(files));
}

/** What a file is; nothing when it is damaged. Something may stand behind it. */
export function readImage(file: Buffer): Image | undefined {
  const end = file.indexOf('\n') + 1 + SIZE;
  const isWhole = hashOf(file.subarray(0, end)).equals(file.subarray(end, end + 32));
  return isWhole ? JSON.parse(file.subarray(0, file.indexOf('\n')).toString()) : undefined;
}

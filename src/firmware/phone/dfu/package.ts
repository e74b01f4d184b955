import { strFromU8, unzipSync } from 'fflate';

/** What a chip with a DFU loader gets: its new program, and the word by which the loader checks it first. */
export interface DfuPackage {
  program: Uint8Array;
  init: Uint8Array;
}

interface Manifest {
  manifest?: { application?: { bin_file?: string; dat_file?: string } };
}

/** Reads a firmware package: a zip whose manifest names the files. Fails when it holds no program. */
export function readPackage(file: Uint8Array): DfuPackage {
  const files = unzipSync(file);
  const text = files['manifest.json'];
  const { manifest }: Manifest = text ? JSON.parse(strFromU8(text)) : {};
  const program = files[manifest?.application?.bin_file ?? ''];
  const init = files[manifest?.application?.dat_file ?? ''];
  if (!program?.length || !init?.length) throw new Error('The package holds no program');
  return { program, init };
}

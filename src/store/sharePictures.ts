import { useEffect, useState } from 'react';
import { encodeB64Img } from '../app/helpers/display';
import { within } from '../app/waiting';
import { pictureHeaders } from './parts/ImageFast';

/** ms after which nobody waits for a picture any more */
const PATIENCE = 10_000;

/** Pictures as data addresses. One that cannot be had is left out, and so is one that comes twice. */
export async function loadPictures(
  addresses: readonly string[],
  onMore?: (loaded: string[]) => void,
): Promise<string[]> {
  const loaded: string[] = [];
  const usable = () => [...new Set(loaded.filter(Boolean))];
  const waiting = addresses.entries();
  // Two at a time: they are large, and what is on screen loads too.
  const worker = async () => {
    for (const [index, address] of waiting) {
      loaded[index] = await within(encodeB64Img(address, pictureHeaders(address)), PATIENCE, '');
      onMore?.(usable());
    }
  };
  await Promise.all([worker(), worker()]);
  return usable();
}

export interface SharePictures {
  /** those that are there */
  pictures: string[];
  /** Nothing more is awaited. */
  isComplete: boolean;
}

/** The pictures that will be shared. Ask for none while nothing can be shared. */
export function useSharePictures(addresses: readonly string[] | undefined): SharePictures {
  const [found, setFound] = useState<SharePictures>({ pictures: [], isComplete: false });
  useEffect(() => {
    if (!addresses) return;
    let isWanted = true;
    const show = (isComplete: boolean) => (pictures: string[]) => {
      if (isWanted) setFound({ pictures, isComplete });
    };
    loadPictures(addresses, show(false)).then(show(true));
    return () => {
      isWanted = false;
    };
  }, [addresses]);
  return found;
}

import { useEffect, useState } from 'react';
import { encodeB64Img } from '../app/helpers/display';
import { pictureHeaders } from './parts/ImageFast';

/** Pictures as data addresses. One that cannot be had is left out, and so is one that comes twice. */
export async function loadPictures(addresses: readonly string[]): Promise<string[]> {
  const loaded: string[] = [];
  const waiting = addresses.entries();
  // Two at a time: they are large, and what is on screen loads too.
  const worker = async () => {
    for (const [index, address] of waiting)
      loaded[index] = await encodeB64Img(address, pictureHeaders(address)).catch(() => '');
  };
  await Promise.all([worker(), worker()]);
  return [...new Set(loaded.filter(Boolean))];
}

/** The pictures that will be shared; undefined until they are there. Ask for none while nothing can be shared. */
export function useSharePictures(addresses: readonly string[] | undefined): string[] | undefined {
  const [pictures, setPictures] = useState<string[]>();
  useEffect(() => {
    if (!addresses) return;
    let isWanted = true;
    loadPictures(addresses).then((loaded) => {
      if (isWanted) setPictures(loaded);
    });
    return () => {
      isWanted = false;
    };
  }, [addresses]);
  return pictures;
}

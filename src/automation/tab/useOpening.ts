import { useState } from 'react';
import { flashMessageShowError } from '../../app/flash';
import { checkPermissionHouse } from '../../device/rights';
import { navigateDetailCollection } from '../opening';
import type { CollectionRecord } from '../records';

/** Opens the editor of what a person taps on. A gateway may take its time to answer. */
export function useOpening() {
  const [opening, setOpening] = useState<CollectionRecord>();
  const open = async (collection: CollectionRecord) => {
    if (opening !== undefined || !checkPermissionHouse()) return;
    setOpening(collection);
    try {
      await navigateDetailCollection(collection);
    } catch (error) {
      flashMessageShowError(error);
    }
    setOpening(undefined);
  };
  return { open, opening };
}

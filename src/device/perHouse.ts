import { equalVal } from '../app/helpers/values';
import type { Id } from '../app/records';
import { currentHouse } from '../app/session';

/**
 * What is asked of the devices of the house on screen. A list of it may be open while the person goes to another
 * house, whose devices come later: they are asked then.
 */
export function askedInEachHouse(ask: () => void) {
  /** none until somebody wants to see it */
  let askedHouse: Id | undefined;
  const load = () => {
    askedHouse = currentHouse()?.id;
    ask();
  };
  return {
    load,
    onHouseLoad() {
      if (askedHouse !== undefined && !equalVal(askedHouse, currentHouse()?.id)) load();
    },
  };
}

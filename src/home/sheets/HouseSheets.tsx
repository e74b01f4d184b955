import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import type { HouseRecord } from '../../app/records';
import { currentUser } from '../../app/session';
import type { SheetHandle } from '../../components/sheets/Sheet';
import { switchHouse } from '../../house/HousePresenter';
import { ModalAddHouseNew } from '../../house/parts/ModalAddHouseNew';
import { ModalChangeHouseAnimation } from '../../house/parts/ModalChangeHouseAnimation';
import { BottomSheetHouse } from './BottomSheetHouse';

// ms after a house was chosen
const ANIMATION_STARTS = 500;
const HOUSE_CHANGES = 1800;
/** ms after the entry was pressed */
const ADD_HOUSE_OPENS = 800;

export interface HouseSheetsHandle extends Pick<SheetHandle, 'open'> {
  add: () => void;
}

/** The way to another house: the list of them, the form of a new one, and the change itself. */
export function HouseSheets({ ref }: { ref: Ref<HouseSheetsHandle> }) {
  const houses = useRef<SheetHandle>(null);
  const [isAdding, setAdding] = useState(false);
  const { chooseHouse, ...way } = useWayToHouse();
  useImperativeHandle(
    ref,
    () => ({
      open: () => houses.current?.open(),
      add: () => setAdding(true),
    }),
    [],
  );
  return (
    <>
      <BottomSheetHouse
        ref={houses}
        onAdd={() => setTimeout(() => setAdding(true), ADD_HOUSE_OPENS)}
        onChoose={chooseHouse}
      />
      <ModalAddHouseNew isVisible={isAdding} isShowGMT onHind={() => setAdding(false)} />
      <ModalChangeHouseAnimation {...way} />
    </>
  );
}

/** Takes the person to another house, behind an animation. Of several presses the last one counts. */
function useWayToHouse() {
  const [targetHouse, setTargetHouse] = useState<HouseRecord>();
  const [isVisible, setIsVisible] = useState(false);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const chooseHouse = (house: HouseRecord) => {
    const user = currentUser();
    setTargetHouse(house);
    timers.current.forEach(clearTimeout);
    timers.current = [
      setTimeout(() => setIsVisible(true), ANIMATION_STARTS),
      setTimeout(() => {
        // He may have signed out on the way.
        if (currentUser()?.id === user?.id) switchHouse(house);
      }, HOUSE_CHANGES),
    ];
  };
  return { chooseHouse, targetHouse, isVisible, setIsVisible };
}

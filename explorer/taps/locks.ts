import { UNLOCK } from '../../simulator/devices/platformLocks';
import { addHubLock, addPlatformLock } from '../../simulator/houses/locks';
import { deviceOf, lockStateOf, routes, translate } from '../app';
import { now } from '../engine/clock';
import { lasting } from '../engine/incidents';
import { SLOWEST_REQUEST, serverEvents } from '../events';
import { hasSucceeded } from '../phone/messages';
import { buttons, isFree, press } from '../phone/screen';
import type { Build, States, Use } from './device';
import { pressButton } from './uses';

const NAME = 'Front door';
const unlockLabel = () => translate('slock.unlockName', { name: NAME });
/** A long press on the button that unlocks */
const hold = () => {
  const button = buttons().find(([text]) => text === unlockLabel())?.[1];
  return !!button && isFree(button) && void button.props.onLongPress();
};
const stateOf = ({ isOpen }: { isOpen: boolean }) => (isOpen ? 'unlocked' : 'locked');

/** A lock that the phone reaches through a hub */
export const hubLock: Build = (world, house, room) => {
  const { hub, lock } = addHubLock(world, house, room, NAME);
  const real = () => stateOf(lock.state);
  return {
    device: hub,
    isMoving: true,
    parts: { lock: { record: NAME, real, shown: lockStateOf } },
    uses: [
      pressButton(translate('slock.unlockIt'), { lock: 'unlocked' }),
      pressButton(translate('slock.lockIt'), { lock: 'locked' }),
    ],
    others: {
      'someone turns its knob': () => {
        lock.model.events?.turn?.(lock);
        return { lock: real() };
      },
    },
    meaning: ({ hubsvxslock, msg }): States => {
      const { smartlook, unlock } = hubsvxslock === 11 ? JSON.parse(String(msg)) : {};
      return smartlook === 1 ? { lock: unlock ? 'unlocked' : 'locked' } : {};
    },
    replyCode: 12,
    page: routes.KEY_NAME_NAV_SMART_LOCK_SCREEN,
  };
};

/** A lock that the phone opens over Bluetooth or through its hub, whichever the user chooses */
export const nearbyLock: Build = (...place) => {
  const { lock } = addHubLock(...place, NAME);
  const real = () => stateOf(lock.state);
  // Without a connection, the button only starts a search, and the app says so.
  const wish = (state: string) => () => ({ lock: deviceOf(NAME).devicesBle ? state : undefined });
  return {
    device: lock,
    isMoving: true,
    parts: { lock: { record: NAME, real, shown: lockStateOf } },
    uses: [
      { what: 'presses the lock', wish: wish('unlocked'), act: () => press(unlockLabel()) },
      { what: 'holds the lock', wish: wish('locked'), act: hold },
      pressButton(translate('slock.unlockIt'), { lock: 'unlocked' }),
      pressButton(translate('slock.lockIt'), { lock: 'locked' }),
    ],
    others: {
      'someone turns its knob': () => {
        lock.model.events?.turn?.(lock);
        return { lock: real() };
      },
    },
    meaning: ({ smartlook, unlock }) =>
      smartlook === 1 ? { lock: unlock ? 'unlocked' : 'locked' } : {},
    page: routes.KEY_NAME_NAV_SMART_LOCK_SCREEN,
  };
};

/** ms */
const CONNECTIONS = [1000, 4000, 20_000];

/** A lock of the lock platform, which the phone opens over Bluetooth or through the platform's cloud. It reports nothing. */
export const platformLock: Build = (world, house, room) => {
  const { lock } = addPlatformLock(world, house, room, NAME);
  const real = () => stateOf(lock.state);
  /** When the user has last unlocked it */
  let pressedAt = 0;
  const unlock = (label: string): Use => ({
    ...pressButton(label, { lock: 'unlocked' }),
    act() {
      const isPressed = press(label);
      if (!isPressed) return false;
      // It has locked itself since the last time.
      lock.state.isOpen = false;
      pressedAt = now();
    },
  });
  /** The app only says when it has unlocked it. */
  const shown = () =>
    hasSucceeded(translate('RIVOLock.controlOk'), pressedAt) ? 'unlocked' : undefined;
  return {
    device: lock,
    isMoving: true,
    parts: { lock: { record: NAME, real, shown } },
    uses: [
      unlock(unlockLabel()),
      unlock(translate('slock.remoteUnlock')),
      {
        what: 'holds the lock',
        wish: () => ({ lock: 'locked' }),
        act() {
          // An earlier “unlocked” says nothing about what follows.
          pressedAt = Number.POSITIVE_INFINITY;
          return hold();
        },
      },
    ],
    others: {},
    // Commands reach it through the server of the lock platform.
    events: [
      ...serverEvents,
      lasting('the phone needs long to connect to the lock, for …', 6, CONNECTIONS, () => {
        if (lock.behaviour === 'normal') lock.behaviour = 'late';
        return () => {
          if (lock.behaviour === 'late') lock.behaviour = 'normal';
        };
      }),
    ],
    travelTime: SLOWEST_REQUEST,
    isByCloud: true,
    meaning: ({ smartrivolock }) => (smartrivolock === UNLOCK ? { lock: 'unlocked' } : {}),
    page: routes.KEY_NAME_NAV_SMART_RIVOLOCK_SCREEN,
  };
};

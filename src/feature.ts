import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { DeviceRecord, HouseRecord, RoomRecord, UserRecord } from './app/records';
import type { SliceReducer } from './app/slice';
import type { HomeInitReply } from './app/start';
import type { Effect, RootState } from './app/store';
import type { FeatureTexts, TextKey } from './app/texts/translate';
import type { AutomationShelf } from './automation/shelf';
import type { Bench } from './device/bench';
import type { DeviceFamily } from './device/family';
import type { FirmwareReader } from './device/firmware';
import type { HouseSource } from './device/houseSource';
import type { GatewayReplies } from './device/lan/replies';
import type { TopicReader } from './device/mqtt/topics';
import type { DeviceReplies } from './device/replies';
import type { Roads } from './device/roads';

/**
 * Gives a component when it is first shown: `component: () => RoomScreen`. Its module is loaded only then.
 */
// biome-ignore lint/suspicious/noExplicitAny: each screen types its own props
export type Load<Props = any> = () => ComponentType<Props>;

export interface Screen {
  component: Load;
  options?: NativeStackNavigationOptions;
}

export interface Tab {
  component: Load;
  /** text key of its name, which screen readers speak */
  label: TextKey;
  icon: string;
  /** place in the tab bar, from the left */
  order: number;
  isPresent?: (state: RootState) => boolean;
}

/**
 * All the ways in which a feature extends the app. Each feature has one manifest, `feature.ts`, and one
 * line in `features.ts`; nothing is registered by a module merely being loaded.
 */
export interface Feature {
  /** members of the store's state, by their key */
  // biome-ignore lint/suspicious/noExplicitAny: slices of all types
  slices?: Record<string, SliceReducer<any>>;
  /** what follows an action once the state has changed (storing a cache, telling another slice) */
  effects?: Record<string, Effect>;
  texts?: FeatureTexts;
  /** by route key */
  screens?: Record<string, Screen>;
  /** by route key */
  tabs?: Record<string, Tab>;
  /** always mounted above the screens */
  overlays?: ComponentType[];
  families?: DeviceFamily[];
  /** ways to a device beside the broker and the gateway */
  roads?: Roads;
  /** reads what devices of several families say alike, by code; their families see every word without it */
  deviceReplies?: DeviceReplies;
  /** reads what gateways answer, by code; the families of their devices see every word without it */
  gatewayReplies?: GatewayReplies;
  /** finds devices that are heard though they stand in no room of this house */
  bench?: Bench;
  /** keeps the user's houses, with which the devices come */
  houseSource?: HouseSource;
  /** reads the firmware versions that devices report */
  firmware?: FirmwareReader;
  /** what works by itself beside the automations, for their tab */
  automationShelf?: AutomationShelf;
  /** Readers of broker messages that belong to no device, by the first segment of their topic. */
  topics?: Record<string, TopicReader>;

  /** Brings saved state back at every start, before the first screen. One that fails stops no other. */
  restore?: () => Promise<void> | void;
  /** After a login, and at a start with a saved user. */
  onSignIn?: (user: UserRecord) => Promise<void> | void;
  /**
   * Ends what the user leaves behind: subscriptions, sessions in other clouds, the synchronous store. One
   * that fails stops no other. Slices and storage are cleared by themselves afterwards.
   */
  onSignOut?: (user: UserRecord | null) => Promise<void> | void;
  /**
   * When a person has chosen a house, and at a start with a saved one: forget what was made for the house
   * before, show what is stored for this one.
   */
  onHouseChange?: (house: HouseRecord) => Promise<void> | void;
  /** The server has taken new devices into the user's care; its reply holds their records. */
  onDevicesAdd?: (records: DeviceRecord[]) => Promise<void> | void;
  /** The owner has removed a device: let go of what refers to it in other devices. Its family sorts out the rest. */
  onDeviceRemove?: (device: DeviceRecord) => Promise<void> | void;
  /** When the rooms of the current house have been loaded from the server and stored. */
  onHouseLoad?: (rooms: RoomRecord[]) => Promise<void> | void;
  /** Takes its sections of the reply with which the server answers the start of the home screen. */
  onStartReply?: (reply: HomeInitReply, house: { id: string | number }) => Promise<void> | void;
  /** The home screen is there for the first time since the sign-in or the start. */
  onHomeOpen?: (user: UserRecord) => Promise<void> | void;
  /** Somebody has pulled the home screen down, to have everything anew. */
  onHomeRefresh?: () => Promise<void> | void;
  /** Opens a link from outside when it is one of its own. Links are outside input: check every value. */
  onLink?: (url: string) => void;
  /** Asks the server whether the user's session still holds and calls `onEnd` when it does not. */
  checkSession?: (onEnd: () => void) => Promise<void> | void;
  /** The person was asked whether the app may find devices nearby (iOS). */
  onNearbyPermission?: (granted: boolean) => void;
  /** Takes a push message; true when it needs no further handling. */
  onPush?: (message: PushMessage) => boolean;
}

/** A push message, received while the app is open or tapped in the notice list. */
export interface PushMessage {
  title?: string;
  body?: string;
  imageUrl?: string;
  data: Record<string, string>;
  /** the topic it was sent to */
  from?: string;
  isTapped: boolean;
  /** it came while the app was open, which has put the tapped notice into the list itself */
  isLocal?: boolean;
}

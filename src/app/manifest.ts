import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { Load } from './load';
import type { DeviceRecord, HouseRecord, RoomRecord, UserRecord } from './records';
import type { SliceReducer } from './slice';
import type { HomeInitReply } from './start';
import type { Effect, RootState } from './store';
import type { FeatureTexts, TextKey } from './texts/translate';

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

/** The ways in which a feature extends the shell: state, texts, screens, and what it does at which moment. */
export interface AppManifest {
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
  onHouseChange?: (house: HouseRecord | null) => Promise<void> | void;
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

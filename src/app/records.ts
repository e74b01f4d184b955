/**
 * The records that the whole app passes around. The server sends ids and most numbers as texts: compare
 * them with `equalVal`. What the server sends stands here; a field that one family alone fills stands beside its code:
 * `declare module '../app/records' { interface DeviceRecord { lockMode?: number } }`
 */

export type Id = string | number;
/** A flag or number that arrives as a number or as its text. */
export type Numeric = string | number;

/** Key or IV of AES: four bytes a word, big-endian. */
export interface WordArray {
  words: number[];
  sigBytes: number;
}

export interface DeviceMetaEntry {
  id: string;
  meta_key: string;
  data_id?: string;
  value: string;
  timecreate?: string;
  timeupdate?: string;
}

/** Keys and address of a device in its gateway's network. */
export interface GatewayMeta {
  name?: string;
  /** AES key of the network's frames */
  netkey: string;
  /** AES IV of the network's frames */
  appkey: string;
  device_addr: number;
  devkey?: string;
  iv_index?: number;
}

/** One channel of a device. The channels of one device share `root_id` and both topics. */
export interface DeviceRecord {
  id: string;
  root_id: string;
  /** the device's kind (`ROOT_TYPE_*`), also the key of its command frames */
  root_type: string;
  /** number of the channel in its device, from "1" */
  index_in_root: string;
  name: string;
  type: string;
  type_user?: Numeric;
  /** "on" or "off", or the state as JSON text (doors, sensors, locks) */
  value?: string;
  /** a `DeviceStatus` code */
  status?: number;
  /** commands go here */
  topicsub: string;
  /** replies come from here */
  topicpub: string;
  /** gateway children: reply topic of their gateway */
  topicPubGateway?: string;
  room_id?: string;
  room_name?: string;
  index_in_room?: Numeric;
  num_device?: Numeric;
  index_root?: Numeric;
  suggest?: Numeric;
  index_suggest?: Numeric;
  root_extra?: string;
  /** 1 own device, 2 shared with the user */
  device_role?: Numeric;
  share_permission?: Numeric;
  /** JSON text of the single rights that the user holds on a shared device */
  permission?: string | string[];
  permissions?: unknown[];
  version?: Numeric;
  versionBle?: Numeric;
  fw_extra?: string | null;
  gg_access?: Numeric;
  timecreate?: string;
  timeconfig?: string;
  last_online?: string;
  timeactive?: string;
  warranty?: string;
  warranty_period?: string;
  warranty_view?: string;
  data_extra?: DeviceDataExtra | '';
  enable_notify?: Numeric;
  notify_offline?: string;
  /** JSON text: the time windows of time-limited users */
  limit_use?: string;
  confirm_turn?: string;
  /** server-side online flag of Wi-Fi sensors */
  state?: number;
  isNewBleCode?: Numeric;
  is_hidden?: Numeric;
  device_brands?: unknown;
  /** what a remote commands */
  category?: { id: Id } | null;
  camera_extra?: unknown;
  meta?: DeviceMetaEntry[];
  gateway_info?: DeviceMetaEntry;
  gateway_child_info?: DeviceMetaEntry;

  // what the app adds
  /** raw signal level of the last information frame */
  streng?: number;
  /** signal bars, 0 to 4 */
  strength?: number;
  /** "on" or "off", of an air-conditioner's remote */
  value_state?: string;
  /** the state of an air-conditioner as its remote has sent it last */
  AC?: { power?: Numeric; temp?: Numeric };
  aesKey?: WordArray;
  aesIV?: WordArray;
  macble?: { ios?: string; android?: string };
  /** the linked Bluetooth peripheral */
  devicesBle?: { id: string } | null;
  idBle?: string;
  isBleConnecting?: boolean;
  isScanBle?: boolean;
  isDevicePendingConfig?: number;
  gatewayv2?: boolean;
  pass?: string | 0;
  ip?: string;
  ssid?: string;
  mac?: string;
  mac_bt?: string;
  /** percent */
  battery?: Numeric;
  /** how far a door, gate or blind is open */
  percent?: Numeric;
  isRequiteUpdateEsp?: boolean;
  isRequiteUpdateBle?: boolean;
}

/** Settings of a device that the server keeps. Change them through `changeDataExtra` only. */
export interface DeviceDataExtra {
  netkey?: string;
  index?: Numeric;
  ledRole?: Numeric;
  noHS?: unknown;
  content?: Record<string, unknown>;
  hubId?: string;
  listTopicPub?: string[];
  type_list?: Numeric;
  camera_info?: Record<string, unknown>;
  gate_info?: unknown;
  [member: string]: unknown;
}

export interface RoomRecord {
  id: Id;
  name: string;
  index?: Numeric;
  icon?: Numeric;
  color?: string;
  img?: string;
  is_hidden?: Numeric;
  /** "1" for the room that takes devices removed from other rooms */
  default_room?: Numeric;
  camera_info?: { id: Id; [member: string]: unknown } | null;
  devices: DeviceRecord[];
}

export interface HeaderDevice {
  root_id: string;
  status: Numeric;
  device_id?: Id;
  device_name?: string;
  [member: string]: unknown;
}

export interface HouseRecord {
  id: Id;
  name: string;
  address?: string;
  /** "GMT+07:00" */
  timezone?: string;
  is_hostel?: Numeric;
  /** 1 own house, 2 shared with the user */
  home_role?: Numeric;
  /** of a house shared with the user: 1 once he has accepted */
  active?: Numeric;
  share_permission?: Numeric;
  user_home_id?: Id;
  user_name?: string;
  email?: string;
  phone?: string;
  rooms: RoomRecord[];
  header_data?: {
    sensor_header?: HeaderDevice;
    aptomat_header?: HeaderDevice;
    sdoor_header?: HeaderDevice;
  };
  u_receive_name?: string;
  u_receive_phone?: string;
  u_receive_email?: string;
  isTransferHouse?: boolean;
  isReceivedHouse?: boolean;
}

/** The signed-in user as the server sends him. Without `token_id` and `id` there is no user. */
export interface UserRecord {
  id: Id;
  token_id: string;
  phone?: string;
  email?: string;
  name?: string;
  avatar?: string;
  /** other names for the two */
  full_name?: string;
  username?: string;
  profile_picture?: string;
  image?: string;
  birth_day?: string;
  sex?: Numeric;
  role_id?: Numeric;
  isHasCamera2v?: Numeric;
  isHasTTlock?: Numeric;
  user_extra?: string;
}

/** One account that signed in on this phone, for a quick return. */
export interface SavedAccount {
  phone: string;
  password: string;
  callingCode: Numeric;
  codeText: string;
  p: string;
  id: Id;
}

export interface MqttServerEntry {
  server: string;
  /** the port of the devices; the app itself always uses 8080 */
  port: number;
  user: string;
  pass: string;
}

/** The reply of every request to the maker's API. It succeeded when `status` is truthy. */
export interface Reply<T = unknown> {
  status: unknown;
  data: T;
  message?: string;
  error_code?: Numeric;
}

export interface HomeBackground {
  /** "default", a picture's name or its address */
  uri: string;
  textColor: string;
  fromServer?: boolean;
  id?: string;
}

/** Numbers of items that wait for the user. */
export interface NotifyCounters {
  deviceReceive: Numeric;
  homeNotActive: Numeric;
  inviteJoinThiefTeam: Numeric;
  notifyAppUnread: Numeric;
  inviteJoinRfTeam: Numeric;
  devicesNearWarrantyExpiration: Numeric;
  homeReceivedTransfers: Numeric;
  homeTransfers: Numeric;
}

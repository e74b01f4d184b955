import { getPasswordVizoCameraByUsername, getUsernameVizoCamera } from '../app/cloudNames';
import type { Id, UserRecord } from '../app/records';
import { md5Hex } from '../app/secure';
import { send, Unreadable } from '../app/server/exchange';
import { readData } from '../app/server/read';
import { settings } from '../app/settings';
import { translate } from '../app/texts/translate';

/**
 * The client of the camera maker's cloud. Every user has an account there, whose name and password follow from
 * his own; the cameras that he may watch stand in it.
 */

/** paths of its requests */
export const ApisVizo = {
  register: '/userregPhone/v1',
  addDevice: '/mdadd/v1',
  removeDevice: '/mdrm/v1',
  listDevice: '/mdlist/v1',
  devstatus: '/devstatus/v1',
  usersearch: '/usersearch/v1',
  mdsharelist: '/mdsharelist/v1',
  mdshareadd: '/mdshareadd/v1',
  mdshareaccept: '/mdshareaccept/v1',
  mdsharedel: '/mdsharedel/v1',
} as const;

const DONE = 2000;
/** The cloud has refused. */
export class CloudRefusal extends Error {
  override toString = () => this.message;
  constructor(
    /** its own word for why, which it shares with no other reason */
    word: string,
    readonly code?: number,
  ) {
    super(word);
  }
}
const EXISTS = 4101;
/** The camera is in an account already. */
export const isKnownCamera = (error: unknown) =>
  error instanceof CloudRefusal && error.code === EXISTS;
const isKnownAccount = (error: unknown) =>
  error instanceof CloudRefusal && error.message === 'REG_USER_EXIST';

/** ms */
const LIMIT = 5000;
const MOST = 10_000_000;
let count = 0;

/** No two requests have the same, however fast they follow each other. */
function nextTime() {
  count = (count % (MOST - 1)) + 1;
  return String(count).padStart(7, '0') + Date.now();
}

const { uuid, appKey, appSecret, moveCard } = settings.cameraCloud;

type Fields = Record<string, string | number>;

function parse(text: string): { code?: number; msg?: string; data?: unknown } {
  try {
    return JSON.parse(decodeURIComponent(text)) ?? {};
  } catch {
    // What a parser says helps nobody.
    return {};
  }
}

/** Sends a request; fails with `CloudRefusal`, or with `Unheard`. */
export async function postWrexApi<T>(
  fields: Fields,
  path: (typeof ApisVizo)[keyof typeof ApisVizo],
): Promise<T> {
  const time = nextTime();
  const signature = md5Hex(uuid + appKey + appSecret + time + moveCard);
  const { text } = await send(
    `${settings.services.cameraCloud}${path}/${time}/${signature}.rs`,
    {
      method: 'POST',
      headers: {
        'X-Custom-Header': 'foobar',
        'Content-Type': 'application/x-www-form-urlencoded',
        ...{ uuid, appKey },
      },
      body: Object.entries(fields)
        .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
        .join('&'),
    },
    LIMIT,
  );
  const { code, msg, data } = parse(text);
  if (code === DONE) return readData(path, data) as T;
  if (code === undefined) throw new Unreadable();
  throw new CloudRefusal(msg ?? translate('has_an_error'), code);
}

/** The name and password of a person's account, as a form has them. */
export const loginOf = (user: UserRecord) => {
  const uname = getUsernameVizoCamera(user);
  return { uname, upass: getPasswordVizoCameraByUsername(uname) };
};

/** Makes sure that a person has an account there. */
export async function registerVizoAccount(person: UserRecord) {
  const { uname: name, upass: password } = loginOf(person);
  try {
    await postWrexApi({ name, confirmPass: password, password }, ApisVizo.register);
  } catch (error) {
    if (!isKnownAccount(error)) throw error;
  }
}

export const addVizoCameraToServerWrex = (user: UserRecord, cameraId: string) =>
  postWrexApi(
    {
      ...{ port: 34567, nickname: 'VKO_VIZO', uuid: cameraId, username: 'admin', password: '' },
      ...{ type: 24, ...loginOf(user) },
    },
    ApisVizo.addDevice,
  );
export const removeDeviceVizoCameraToServerWrex = (user: UserRecord, cameraId: string) =>
  postWrexApi({ ...loginOf(user), uuid: cameraId }, ApisVizo.removeDevice);
/** The serial numbers of the cameras in a person's account. */
export const getListDeviceFromServerWrex = async (user: UserRecord) =>
  (
    (await postWrexApi<{ data?: { uuid: string }[] } | null>(loginOf(user), ApisVizo.listDevice))
      ?.data ?? []
  ).map(({ uuid }) => uuid);

// Sharing

export interface CameraShareItem {
  /** of the camera */
  uuid: string;
  /** of the share */
  id: Id;
  /** with which the phone's SDK takes the camera */
  deviceToken?: { AdminToken?: string };
}
/** The cameras that others share with the user. */
export const getListDeviceByVizoShare = async (user: UserRecord) =>
  (await postWrexApi<CameraShareItem[] | null>(loginOf(user), ApisVizo.mdsharelist)) ?? [];

export const userVizoSearch = async (user: UserRecord, search: string) =>
  (await postWrexApi<{ id: Id }[] | null>({ ...loginOf(user), search }, ApisVizo.usersearch)) ?? [];

export const acceptShare = (user: UserRecord, shareId: Id) =>
  postWrexApi({ ...loginOf(user), devId: shareId }, ApisVizo.mdshareaccept);

export const shareVizoCamera = (user: UserRecord, shareUuid: string, acceptId: Id) =>
  postWrexApi(
    { ...loginOf(user), shareUuid, acceptId, powers: '', permissions: '' },
    ApisVizo.mdshareadd,
  );

export const cancelShareVizoCamera = (user: UserRecord, cameraId: string) =>
  postWrexApi({ ...loginOf(user), devId: cameraId }, ApisVizo.mdsharedel);

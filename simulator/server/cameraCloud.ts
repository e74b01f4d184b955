import { md5 } from '../ciphers';
import { isCloudCamera } from '../devices/cameras';
import { table, type World } from '../world';
import { type Answer, open, Plain, Refusal, type Requests } from './request';

/** The app as the cloud knows it. */
const APP = {
  uuid: '4e0b7a91c63d4f58a2e7d0195bc8f36a',
  appKey: 'b81d5f2c07ea4639905fc4d7e1a6382b',
  appSecret: '60c9e3b7f4a1485d9b2e7f05d8c1a36e',
  moveCard: 4,
};

interface CloudAccount {
  id: string;
  password: string;
  /** serial numbers of the cameras that stand in it */
  cameras: Set<string>;
}
interface Offer {
  id: string;
  uuid: string;
  /** names of the accounts */
  from: string;
  to: string;
  isAccepted?: true;
}
const cloud = table(() => ({
  accounts: new Map<string, CloudAccount>(),
  offers: [] as Offer[],
  /** what the maker's register says of who has taken which camera into use: account names by serial number */
  register: new Map<string, string>(),
  /** signatures of this world's requests: none is taken twice */
  seen: new Set<string>(),
}));

export const cameraAccounts = (world: World) => cloud(world).accounts;
/** What owners let others watch. */
export const cameraOffers = (world: World) => cloud(world).offers;

/** Makes an account, as the app does for somebody who gets his first camera. */
export function addCameraAccount(world: World, name: string, cameras: string[] = []) {
  const id = String(world.newId());
  const account = { id, password: md5(name), cameras: new Set(cameras) };
  for (const serial of cameras) cloud(world).register.set(serial, name);
  cameraAccounts(world).set(name, account);
  return account;
}

class CloudError extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}
const DEV_EXIST = new CloudError(4101, 'DEV_EXIST');

interface Asked {
  world: World;
  form: Record<string, string>;
  user: CloudAccount;
}

const answers: Record<string, (asked: Asked) => unknown> = {
  mdadd({ form: { uuid = '', uname: _, upass: __, ...camera }, user }) {
    if (user.cameras.has(uuid)) throw DEV_EXIST;
    user.cameras.add(uuid);
    return { ...camera, uuid, mAccount: false, createTime: Date.now(), pid: '', devType: 0 };
  },
  mdlist: ({ user }) => ({ data: [...user.cameras].map((uuid) => ({ uuid })) }),
  mdrm: ({ form, user }) => void user.cameras.delete(form.uuid ?? ''),
  mdeditPass: () => undefined,
  devstatus: ({ world, form }) =>
    (form.uuids ?? '').split(';').map((uuid) => {
      const isThere = (world.devices.get(uuid)?.mood ?? 'silent') !== 'silent';
      return { uuid, status: isThere ? '1' : '0' };
    }),
  usersearch({ world, form: { search = '' } }) {
    const found = cameraAccounts(world).get(search);
    return found ? [{ id: found.id, name: search }] : [];
  },
  mdsharelist: ({ world, form }) =>
    cloud(world)
      .offers.filter(({ to }) => to === form.uname)
      .map(({ uuid, id, isAccepted }) => ({
        ...{ uuid, id },
        // Nobody can watch a camera before he has accepted it.
        deviceToken: { AdminToken: isAccepted ? `token-of-${uuid}` : '' },
      })),
  mdshareadd({ world, form: { uname = '', shareUuid = '', acceptId } }) {
    const [to] = [...cameraAccounts(world)].find(([, { id }]) => id === acceptId) ?? [];
    if (!to) throw new CloudError(5005, 'USER_NOT_EXIST');
    const id = String(world.newId());
    cloud(world).offers.push({ id, uuid: shareUuid, from: uname, to });
  },
  mdshareaccept({ world, form: { uname, devId } }) {
    const offer = cloud(world).offers.find(({ id, to }) => to === uname && id === devId);
    if (!offer) throw new CloudError(5005, 'SHARE_NOT_EXIST');
    offer.isAccepted = true;
  },
  mdsharedel({ world, form: { uname, devId } }) {
    const kept = cloud(world);
    kept.offers = kept.offers.filter(({ from, uuid }) => from !== uname || uuid !== devId);
  },
};

function register(world: World, { name = '', password, confirmPass }: Record<string, string>) {
  if (cameraAccounts(world).has(name)) throw new CloudError(5005, 'REG_USER_EXIST');
  if (password !== confirmPass) throw new CloudError(4011, 'Two passwords do not match');
  addCameraAccount(world, name).password = password ?? '';
}

/** The cloud answers with what its codes mean, every sign of it escaped. */
const telling = (data: unknown, code = 2000, msg = '') =>
  new Plain(encodeURIComponent(JSON.stringify({ code, msg, data })), 'text/plain');

/** A request to the camera maker's cloud, by its path: "mdadd/v1/<time>/<signature>.rs". */
export const cameraCloudAt = ([name = '', , time = '', file = '']: string[]): Answer =>
  open(({ world, fields }) => {
    const { accounts, seen } = cloud(world);
    const signature = md5(APP.uuid + APP.appKey + APP.appSecret + time + APP.moveCard);
    try {
      if (file !== `${signature}.rs` || seen.has(file))
        throw new CloudError(5005, 'Wrong signature');
      seen.add(file);
      if (name === 'userregPhone') return telling(register(world, fields));
      const user = accounts.get(fields.uname ?? '');
      if (user?.password !== fields.upass || !user)
        throw new CloudError(4000, 'Incorrect username or password');
      const answer = answers[name];
      if (!answer) throw new CloudError(5005, `Nothing answers to ${name}`);
      return telling(answer({ world, form: fields, user }));
    } catch (error) {
      if (!(error instanceof CloudError)) throw error;
      return telling(null, error.code, error.message);
    }
  });

const UNKNOWN_CAMERA = 'Thiết bị không tồn tại trên hệ thống';

/** The maker's own register of the cameras that he has sold. */
export const cameraServer: Requests = {
  'UserDevice/add': ({ world, fields: { serial = '', user_id = '' } }) => {
    const camera = world.devices.get(serial);
    // The app knows this sentence, whatever its language.
    if (!camera || !isCloudCamera(camera))
      throw new Refusal({ en: UNKNOWN_CAMERA, vi: UNKNOWN_CAMERA });
    cloud(world).register.set(serial, user_id);
  },
  'UserDevice/listDeviceOfUser': ({ world, fields: { user_id } }) =>
    [...cloud(world).register].flatMap(([serial, name]) => (name === user_id ? [{ serial }] : [])),
  'Device/add': () => null,
};

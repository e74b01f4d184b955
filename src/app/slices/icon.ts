import type { Id } from '../records';
import { ApiUrlTable } from '../server/urls';
import { keep, RESET_USER, slice } from '../slice';
import type { HomeInitReply, IconEntry } from '../start';
import type { Thunk } from '../store';

/** An icon that the server keeps; records name it by its id. */
interface ServerIcon {
  id: Id;
  image: { uri: string };
}

/** Each list is null until the server has sent it. */
interface IconState {
  listIcon: ServerIcon[] | null;
  /** of automations */
  iconCollection: ServerIcon[] | null;
  /** of the buttons of infrared remotes */
  iconButtonIR: ServerIcon[] | null;
  iconRoom: ServerIcon[] | null;
}

declare module '../store' {
  interface RootState {
    icon: IconState;
  }
}

const list =
  (field: keyof IconState, address: (name: string) => string) =>
  (state: IconState, { icons }: { icons: IconEntry[] }): IconState => {
    const before = state[field];
    const after = icons.map(({ id, name }) => ({ id, image: { uri: address(name) } }));
    // The server sends its lists with every start; an unchanged one draws no icon anew.
    return JSON.stringify(before) === JSON.stringify(after) ? state : { ...state, [field]: after };
  };
const inFolder = (folder: string) => (name: string) =>
  ApiUrlTable.urlImageByName(`${folder}/${name}`);

export const iconReducer = slice<IconState>(
  { listIcon: null, iconCollection: null, iconButtonIR: null, iconRoom: null },
  {
    [RESET_USER]: keep,
    INIT_ICON: list('listIcon', inFolder('icon_device')),
    INIT_ICON_COLLECTION: list('iconCollection', inFolder('icon_scene')),
    INIT_ICON_BUTTON_IR: list('iconButtonIR', inFolder('icon_ir')),
    INIT_ICON_ROOM: list('iconRoom', (name) => ApiUrlTable.urlGetIconRoom(name)),
  },
);

export const initIcon = (icons: IconEntry[]) => ({ type: 'INIT_ICON', icons });
export const initIconCollection = (icons: IconEntry[]) => ({ type: 'INIT_ICON_COLLECTION', icons });
export const initIconButtonIR = (icons: IconEntry[]) => ({ type: 'INIT_ICON_BUTTON_IR', icons });
export const initIconRoom = (icons: IconEntry[]) => ({ type: 'INIT_ICON_ROOM', icons });

/** The server's lists of all icons, as it sends and the phone keeps them. */
export type IconSections = Partial<NonNullable<HomeInitReply['dataImage']>>;

export const initIcons =
  ({ icon_device, icon_room, icon_scene, icon_ir }: IconSections): Thunk =>
  (dispatch) => {
    dispatch(initIcon(icon_device ?? []));
    dispatch(initIconRoom(icon_room ?? []));
    dispatch(initIconCollection(icon_scene ?? []));
    dispatch(initIconButtonIR(icon_ir ?? []));
  };

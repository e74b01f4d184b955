import { equalVal } from '../../app/helpers/values';
import type { Id, Numeric } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { type Palette, ThemeColor } from '../../app/theme/palette';
import { useIsConnected } from '../../app/useIsConnected';
import type { IconViewProps } from '../../components/IconView';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';

/** Shown without a network; they follow the order of the server's icons, whose first one has the id 1. */
const builtIn = Object.values(SvgRegistry.Room).map((svgComponent, index) => ({
  id: index + 1,
  svgComponent,
}));

export interface RoomIcon extends Pick<IconViewProps, 'svgComponent' | 'image'> {
  id: Id;
}

/** The icons that a room can have: the server's, or the phone's own while there is no network. */
export function useRoomIcons(): readonly RoomIcon[] {
  const icons = useAppSelector((state) => state.icon.iconRoom);
  const isConnected = useIsConnected();
  return isConnected && icons?.length ? icons : builtIn;
}

/** The icon of a room's number; the first one for a room without. */
export const iconOf = (icons: readonly RoomIcon[], number: Numeric | undefined) =>
  icons.find(({ id }) => equalVal(id, Number(number) || 1)) ??
  (icons === builtIn ? builtIn[0] : undefined);

export const roomColors = (palette: Palette): string[] => Object.values(palette.roomColor);

/**
 * The colour of a room's card. One that was chosen in the other theme shows as its counterpart in this one;
 * a room without a colour takes that of its place.
 */
export function roomColorOf(color: string | undefined, index: number, palette: Palette): string {
  const colors = roomColors(palette);
  const chosen = Object.values(ThemeColor)
    .map((theme) => roomColors(theme).indexOf(color ?? ''))
    .find((place) => place >= 0);
  return (chosen === undefined && color) || (colors[(chosen ?? index) % colors.length] as string);
}

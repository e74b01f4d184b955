import type { SvgDrawing } from '../../app/drawing';
import type { Id } from '../../app/records';
import { useAppSelector } from '../../app/store';
import { type Palette, ThemeColor } from '../../app/theme/palette';
import { useIsConnected } from '../../app/useIsConnected';
import { SvgRegistry } from '../../components/pictures/SvgRegistry';

const drawings: SvgDrawing[] = Object.values(SvgRegistry.Room);
/** They follow the order of the server's icons, whose first one has the id 1. */
const builtIn: RoomIcon[] = drawings.map((_, index) => ({ id: index + 1 }));

interface RoomIcon {
  id: Id;
  /** the server's picture; the phone's own drawing stands in for it */
  image?: { uri: string };
}

/** The icons that a room can have: the server's, or the phone's own while there is no network. */
export function useRoomIcons(): readonly RoomIcon[] {
  const icons = useAppSelector((state) => state.icon.iconRoom);
  const isConnected = useIsConnected();
  return isConnected && icons?.length ? icons : builtIn;
}

/** The phone's drawing for the number of an icon; the first one for a number that it does not know. */
export const drawingOf = (number: number) => (drawings[number - 1] ?? drawings[0]) as SvgDrawing;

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

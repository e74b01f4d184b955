import type { ReactNode } from 'react';
import type { RoomRecord } from '../../app/records';
import { translate } from '../../app/texts/translate';
import { Message } from '../../components/Message';
import { ImageRegistry } from '../../components/pictures/ImageRegistry';
import { ScreenFrame } from '../../components/ScreenFrame';
import { useRoom } from '../useRoom';

export interface RoomRoute {
  route: { params: { room: RoomRecord } };
}

interface IfRoomProps extends RoomRoute {
  children: (room: RoomRecord) => ReactNode;
}

/** Shows the screen of a room while there is that room: another phone may delete it. */
export function IfRoom({ route, children }: IfRoomProps) {
  const room = useRoom(route.params.room);
  if (room) return children(room);
  return (
    <ScreenFrame title={route.params.room.name}>
      <Message picture={ImageRegistry.noData} text={translate('roomGone')} />
    </ScreenFrame>
  );
}

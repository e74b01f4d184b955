import { toDate } from '../../app/helpers/dates';
import { writeMoment, writeTime } from '../../app/written';

/** What somebody has said, in the form in which both chats show it. */
export interface ChatMessage {
  id: string;
  isOwn: boolean;
  text: string;
  /** addresses of pictures; a message has them or a text */
  images: string[];
  /** as the service writes it */
  time: string;
}

/** Whether the user himself has said this: a text, or pictures. */
export const isSaid = ({ isOwn, text, images }: ChatMessage, content: readonly string[]) =>
  isOwn && (images.length ? images : [text]).join() === content.join();

/** Joins lists that are newest first. A message may come twice: when it is said, and with the history. */
export function join(newer: readonly ChatMessage[], older: readonly ChatMessage[]): ChatMessage[] {
  const known = new Set(newer.map(({ id }) => id));
  return [...newer, ...older.filter(({ id }) => !known.has(id))];
}

/** Of today's messages only the time, in the phone's own. */
export function timeText(time: string, now = new Date()): string {
  const isToday = toDate(time).toDateString() === now.toDateString();
  return isToday ? writeTime(time) : writeMoment(time, now);
}

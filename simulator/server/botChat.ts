import type { Socket } from 'socket.io';
import { table, type World } from '../world';
import { open, Refusal, type Requests } from './request';

/** ms in which the bot thinks */
const THINKING = 900;
const BOT = 5;

interface Message {
  uuid: string;
  /** JSON of a list */
  content: string;
  type: string;
  /** of the bot */
  zov_id?: number;
  created_at: string;
}
interface Talk {
  /** oldest first */
  messages: Message[];
  lines: Set<Socket>;
}

/** By the session's id, which is all that tells whose talk it is. */
const talks = table(() => new Map<string, Talk>());

function talkOf(world: World, session: unknown): Talk {
  if (typeof session !== 'string' || session.length < 30)
    throw new Refusal({ en: 'This is no session.', vi: 'Phiên không hợp lệ.' });
  const talk = talks(world).get(session) ?? { messages: [], lines: new Set<Socket>() };
  talks(world).set(session, talk);
  return talk;
}

const tell = ({ lines }: Talk, event: string, data?: object) => {
  for (const line of lines) line.emit(event, { data });
};

function say(world: World, talk: Talk, content: unknown, type: string, zov_id?: number) {
  const message = {
    uuid: `message-${world.newId()}`,
    content: JSON.stringify(content),
    ...{ type, zov_id, created_at: new Date().toISOString() },
  };
  talk.messages.push(message);
  tell(talk, 'revecive', message);
}

const answers: [RegExp, string][] = [
  [
    /timer|hẹn giờ/i,
    'Open the switch, choose “Timers”, then the plus sign. https://demo.sovelan.example/',
  ],
  [/share|chia sẻ/i, 'Open the device’s information page and choose “Share”.'],
];
const answerTo = (text: string) =>
  answers.find(([question]) => question.test(text))?.[1] ??
  'I am still learning. The shop can help you further.';

export const botChat: Requests = {
  'bot/get_history': open(({ world, fields }) => {
    const { messages } = talkOf(world, fields.session_id);
    const first = messages.findIndex(({ uuid }) => uuid === fields.startUuid);
    const older = fields.startUuid ? messages.slice(0, Math.max(first, 0)) : messages;
    return older.slice(-Number(fields.limit));
  }),
  'bot/send_message': open(({ world, fields }) => {
    const { session_id, content, type = 'text' } = fields as Record<string, unknown>;
    const talk = talkOf(world, session_id);
    say(world, talk, content, String(type));
    tell(talk, 'typing');
    const timer = setTimeout(() => {
      tell(talk, 'end_typing');
      const answer = type === 'img' ? 'What a nice picture!' : answerTo(String(content));
      say(world, talk, [answer], 'text', BOT);
    }, THINKING);
    world.atEnd(() => clearTimeout(timer));
    return true;
  }),
};

export function joinBotChat(world: World, line: Socket) {
  try {
    const { lines } = talkOf(world, line.handshake.auth.token);
    lines.add(line);
    line.on('disconnect', () => lines.delete(line));
  } catch {
    line.disconnect();
  }
}

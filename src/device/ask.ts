import { ROOT_TYPE_GATEWAY } from '../app/constants/kinds';
import { equalVal } from '../app/helpers/values';
import type { DeviceRecord, Numeric } from '../app/records';
import { currentUser } from '../app/session';
import type { DeviceReply, Frame } from './family';
import { getRootType } from './frameKey';
import { controlDeviceLan } from './lan/connection';
import { isDeviceLan } from './lan/gateway';
import { doubtConnection } from './mqtt/doubt';
import { sendCommand } from './mqtt/send';

/** ms */
const PATIENCE = 5000;

export interface Question {
  device: DeviceRecord;
  /** the command frame, as its builder gives it */
  command: string;
  /**
   * Codes that answer, when the device answers with another one than it was asked; or any word, of a device that does
   * not repeat what it was told.
   */
  answers?: readonly number[] | 'any';
  /** In place of the comparison with what was asked: the right link, the result of the right setting. */
  isAnswer?: (reply: Frame) => boolean;
  /** ms; 5000 when left out */
  timeout?: number;
  /** another road than the usual one */
  send?: (device: DeviceRecord, command: string) => boolean;
}

/** The device says that it has not done what the rest of its answer repeats. */
export const hasRefused = ({ result }: Frame): boolean => equalVal(result as Numeric, 0);

/** By the road that reaches the device now. False when there is none. */
export const sendToDevice = (device: DeviceRecord, command: string): boolean =>
  isDeviceLan(device.root_type) ? controlDeviceLan(device, command) : sendCommand(device, command);

interface Pending {
  question: Question;
  answer: (reply: Frame) => void;
}
const pending = new Set<Pending>();

/** A device that stayed silent, or a command that could not be handed to any road. */
export class NoAnswer extends Error {}

/** Every phone in the house hears every reply. One that names another person answers him. */
const isToOther = ({ u }: Frame, asked: Frame) =>
  !!u && String(u) !== String(asked.u ?? currentUser()?.id);

/** One that repeats a member of the question with another value (channel, id) answers another question. */
const repeats = (reply: Frame, asked: Frame, key: string) =>
  Object.entries(asked).every(
    ([member, value]) =>
      member === key ||
      typeof value === 'object' ||
      reply[member] === undefined ||
      String(reply[member]) === String(value),
  );

function isAnswerTo({ device, command, answers, isAnswer }: Question, reply: Frame) {
  const asked: Frame = JSON.parse(command);
  const key = ROOT_TYPE_GATEWAY in asked ? ROOT_TYPE_GATEWAY : getRootType(device);
  const codes: readonly unknown[] | 'any' = answers ?? [asked[key]];
  return (
    (codes === 'any' || codes.includes(reply[key])) &&
    !isToOther(reply, asked) &&
    (isAnswer ? isAnswer(reply) : repeats(reply, asked, key))
  );
}

/**
 * Sends a command and waits for the device's answer to it. Whether the device agreed stands in the
 * answer; without one in time it fails with `NoAnswer`.
 */
export function askDevice(question: Question): Promise<Frame> {
  const { device, command, timeout = PATIENCE, send = sendToDevice } = question;
  // The builders give no text for a device whose address is unknown.
  if (!command) return Promise.reject(new NoAnswer());
  return new Promise((resolve, reject) => {
    const waiting: Pending = {
      question,
      answer: (reply) => {
        end();
        resolve(reply);
      },
    };
    let timer: ReturnType<typeof setTimeout> | undefined;
    const end = () => {
      clearTimeout(timer);
      pending.delete(waiting);
    };
    pending.add(waiting);
    if (!send(device, command)) {
      end();
      reject(new NoAnswer());
    } else if (pending.has(waiting))
      timer = setTimeout(() => {
        end();
        doubtConnection();
        reject(new NoAnswer());
      }, timeout);
  });
}

/** As `askDevice`, for who has to know at once whether a road took the command. */
export function tryToAsk(question: Question): { isSent: boolean; answer: Promise<Frame> } {
  const { send = sendToDevice } = question;
  let isSent = false;
  const sendNoting = (device: DeviceRecord, command: string) => {
    isSent = send(device, command);
    return isSent;
  };
  const answer = askDevice({ ...question, send: sendNoting });
  return { isSent, answer };
}

/** Hands a reply to whoever asked for it. One that the broker had kept was given to an earlier question. */
export function answerQuestions({ devices, frame, isStored }: DeviceReply) {
  if (isStored) return;
  for (const waiting of [...pending]) {
    const { question, answer } = waiting;
    const isFromIt = devices.some(({ root_id }) => root_id === question.device.root_id);
    if (isFromIt && isAnswerTo(question, frame)) answer(frame);
  }
}

import { brokerKeys, open } from '../ciphers';

/** How a phone sends fields to a device's HTTP server. */
export type Body = 'query' | 'json' | 'form';

type Fields = Record<string, unknown>;

const isGiven = (value: unknown) => value !== undefined && value !== '';

/** Older devices don't know the broker, so they can't connect without its address and login. */
export const hasBroker = ({ server, port, su, sp }: Fields) =>
  isGiven(server) && Number(port) > 0 && isGiven(su) && isGiven(sp);

/** The topic on which a device receives its commands; undefined if it couldn't reply. */
export const topicOf = ({ sub, pub }: Fields): string | undefined =>
  isGiven(sub) && pub === `${sub}/ok` ? String(sub) : undefined;

const decrypted = (text: unknown) => open(Buffer.from(String(text), 'base64'), brokerKeys);
/** Like `topicOf`, for encrypted topics. */
export const encryptedTopicOf = ({ sub, pub }: Fields): string | undefined =>
  isGiven(sub) && isGiven(pub) ? topicOf({ sub: decrypted(sub), pub: decrypted(pub) }) : undefined;

/** A Wi-Fi password has at least 8 characters; open networks have none. */
export const isWrongPassword = (password = '') => password !== '' && password.length < 8;

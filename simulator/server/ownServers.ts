import { table } from '../world';

/** Gives a reply, an object as JSON, or nothing for what it does not know. */
type OwnServer = (
  path: string,
  fields: Record<string, string>,
) => object | string | undefined | Promise<string | undefined>;

/** The HTTP servers that devices have in the network of the house, by their addresses there. */
export const ownServers = table(() => new Map<string, OwnServer>());

/** µs that the word of a device costs in a house with so many channels. */
export interface Words {
  size: number;
  /** all in one room, and in ten: the change of its record, and the whole way from the sealed message */
  one: { change: number; reply: number };
  ten: { change: number; reply: number };
  /** a store that copies its whole map at each change */
  copying: number;
}

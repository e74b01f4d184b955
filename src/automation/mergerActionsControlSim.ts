/**
 * Joins what two frames tell the channels of a SIM switch, an action code a channel and 0 for those left
 * alone; the later frame wins.
 */
export function mergerActionsControlSim(into: unknown, from: unknown): number[] {
  if (!Array.isArray(into)) return Array.isArray(from) ? from : [0, 0, 0, 0];
  if (!Array.isArray(from)) return into;
  return into.map((action, at) => from[at] || action);
}

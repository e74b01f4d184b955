import type { DeviceRecord } from '../../app/records';
import type { ControlResult } from '../family/family';
import type { Wish } from '../family/messages';
import { Command } from '../reach/commands';
import type { Failure } from '../reach/unreachable';
import { latestRecord } from '../records/lookup';
import { mayControl } from '../rights/rights';
import { watchExpiry } from './expiry';

interface Options {
  wish?: Wish;
  /** Whether the user controls several devices with the same tap, such as a room */
  isTogether?: boolean;
  /** ms until it's the device's turn */
  delay?: number;
  /** Sends the command. The record is the latest one. */
  transmit: (device: DeviceRecord) => ControlResult;
  /** Tells the user why it has failed. `denied`: the owner has withdrawn the permission */
  tell: (reason: Failure | 'denied', attempt: Attempt) => void;
}

/**
 * What the user has decided for one device. The command waits until `command.leave` is called, or until a newer one for the
 * device leaves. It's only sent if the decision still stands. Then the device has to reply.
 */
export class Attempt {
  readonly command: Command;
  isSent = false;
  private wasAllowed: boolean;
  private hasExpired = watchExpiry();

  constructor(
    readonly device: DeviceRecord,
    private options: Options,
  ) {
    this.wasAllowed = mayControl(device);
    this.command = new Command(device, options.wish, options.isTogether);
    this.command.wait(this.send);
  }

  private send = () => {
    const { command, options, device } = this;
    const now = latestRecord(device);
    if (command.isReplaced) return command.end();
    // The owner may have withdrawn the permission while the command was waiting.
    if (this.wasAllowed && !mayControl(now)) return this.drop('denied');
    if (this.hasExpired(options.delay)) return this.drop('late');
    const result = command.transmit(() => options.transmit(now));
    if (!result) return this.drop('offline');
    if (result === 'handled') return command.end();
    this.isSent = true;
    command.expectReply(result, (loss) => options.tell(loss, this));
  };

  /**
   * Call this if the command can't be sent. The user is told, unless they have decided something newer. `wasLost`: it was sent
   * at once, but over a connection that turned out to be broken.
   */
  drop(reason: Failure | 'denied', wasLost = false) {
    const { command } = this;
    // It may have left with a newer command.
    if (command.stage !== 'waiting' && !(wasLost && command.stage === 'sent')) return;
    if (command.waitsForNewer()) return;
    command.drop();
    if (command.isLatest()) this.options.tell(reason, this);
  }
}

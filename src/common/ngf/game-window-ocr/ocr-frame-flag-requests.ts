/*
 * Tracks a flag request from the key press to its answer. An accepted press is both pending and
 * active: the next frame ends the first state through take, and the answer ends the second through
 * complete, or cancel ends both. Time is passed in by the caller.
 */
import { randomUUID } from 'node:crypto';

export const UPGRADE_CHECK_FRAME_FLAG = 'd4_upgrade_check';
export const UPGRADE_CHECK_SIGNAL_TYPENAME = 'Diablo4UpgradeCheckPayload';
export const OCR_FRAME_FLAG_COOLDOWN_MS = 500;
export const OCR_FRAME_FLAG_BUSY_TIMEOUT_MS = 20_000;

const OCR_FRAME_FLAG_BY_HOTKEY = new Map([['upgrade-check', UPGRADE_CHECK_FRAME_FLAG]]);

export interface FrameFlagRequest {
  readonly flag: string;
  /** Becomes the uuid of the frame's event, by which the backend answers. */
  readonly uuid: string;
  readonly requestedAt: number;
}

type RejectionReason = 'pending' | 'busy' | 'cooldown';

export interface HotkeyOutcome {
  accepted?: FrameFlagRequest;
  rejections: { hotkey: string; reason: RejectionReason }[];
}

/** One press of a flag hotkey marks the next frame; the next press counts once that has been answered. */
export class OcrFrameFlagRequests {
  /**
   * Keys seen down and not yet released, so that repeated states of one press count once.
   */
  readonly #held = new Set<string>();
  /** Accepted, and not yet taken by a frame. */
  #pending: FrameFlagRequest | undefined;
  /** Accepted, and not yet answered. */
  #active: FrameFlagRequest | undefined;
  /**
   * Minus infinity lets a first press at time 0 through the cooldown.
   */
  #lastAcceptedAt = -Infinity;

  onHotkeyStates(states: Readonly<Record<string, string>>, now: number): HotkeyOutcome {
    const outcome: HotkeyOutcome = { rejections: [] };
    for (const [hotkey, state] of Object.entries(states)) {
      if (state === 'released') {
        this.#held.delete(hotkey);
        continue;
      }
      const flag = OCR_FRAME_FLAG_BY_HOTKEY.get(hotkey);
      if (!flag || this.#held.has(hotkey)) continue;
      // Marked before the obstacle is looked for: a refused press stays refused until the key is
      // released and pressed again.
      this.#held.add(hotkey);
      const reason = this.#obstacle(now);
      if (reason) outcome.rejections.push({ hotkey, reason });
      else outcome.accepted = this.#accept(flag, now);
    }
    return outcome;
  }

  take(): FrameFlagRequest | undefined {
    const request = this.#pending;
    this.#pending = undefined;
    return request;
  }

  complete(uuid: string): void {
    if (this.#active?.uuid === uuid) this.#active = undefined;
  }

  cancel(uuid: string): void {
    if (this.#pending?.uuid === uuid) this.#pending = undefined;
    this.complete(uuid);
  }

  /**
   * A pending request has no time limit and blocks until a frame takes it or it is cancelled. An
   * active one blocks for less than 20 seconds, so a lost answer does not block the hotkey for
   * good.
   */
  #obstacle(now: number): RejectionReason | undefined {
    if (this.#pending) return 'pending';
    if (this.#active && now - this.#active.requestedAt < OCR_FRAME_FLAG_BUSY_TIMEOUT_MS) return 'busy';
    return now - this.#lastAcceptedAt < OCR_FRAME_FLAG_COOLDOWN_MS ? 'cooldown' : undefined;
  }

  #accept(flag: string, now: number): FrameFlagRequest {
    this.#lastAcceptedAt = now;
    // Both fields hold the same object, hence the same uuid for the frame and for its answer.
    return (this.#pending = this.#active = { flag, uuid: randomUUID(), requestedAt: now });
  }
}

/*
 * Decides which OCR frames of one game reach the event bus and in what form. A frame passes when
 * its text differs from the last one sent or when a flag hotkey has asked for it. Presses, answers
 * and cancellations arrive over the same bus and are kept by OcrFrameFlagRequests, from which each
 * handled frame takes the open request, if there is one. The bus subscriptions last until the
 * object is disposed.
 */
import { randomUUID } from 'node:crypto';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { DesktopEventBusKeys } from '@corvantile/corv-shared/desktop/events/desktop-events';
import { GameDateEventSources } from '@corvantile/corv-shared/desktop/events/game-events';
import type { OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Logger } from '@corvantile/framework/log-levels';
import type { Clock } from '@corvantile/framework/time/clock';
import { OcrFrameFlagRequests, UPGRADE_CHECK_SIGNAL_TYPENAME } from './ocr-frame-flag-requests';
import { frameTextSignature, toOcrPayload } from './ocr-payload';

/** Turns the frames of one capture into game-data events: those whose text has changed, and those that are flagged. */
export class OcrFrameEvents implements Disposable {
  readonly #game: string;
  readonly #bus: BaseEventBus;
  readonly #clock: Clock;
  readonly #logger: Logger;
  readonly #frameFlagRequests = new OcrFrameFlagRequests();
  readonly #subscriptions = new DisposableStack();
  /**
   * Undefined until the first event, so that even a first frame without text, whose signature is
   * the empty string, counts as changed.
   */
  #lastFrameSignature: string | undefined;

  constructor(game: string, bus: BaseEventBus, clock: Clock, logger: Logger) {
    this.#game = game;
    this.#bus = bus;
    this.#clock = clock;
    this.#logger = logger;
    this.#followFlagRequests();
  }

  handleOcrFrame(frame: OcrFrame): void {
    // Taken before the comparison, so a request is met by the very next frame even if its text has
    // not changed.
    const request = this.#frameFlagRequests.take();
    const signature = frameTextSignature(frame);
    if (!request && signature === this.#lastFrameSignature) return;
    // Flagged frames are remembered as well; an unflagged frame with the same text right after one
    // is dropped.
    this.#lastFrameSignature = signature;

    const now = this.#clock.now();
    const payload = toOcrPayload(frame, request?.flag);
    // A flagged frame goes out under the request's uuid, so that the answer can be matched to it.
    // A timestamp of 0 is replaced by the clock's time.
    this.#bus.dispatchEvent(DesktopEventBusKeys.GAME_DATA_EVENT, {
      uuid: request?.uuid ?? randomUUID(),
      timestamp: frame.timestamp || now,
      game: this.#game,
      type: GameDateEventSources.OCR,
      payload,
    });
    if (!request) return;
    const { flag, uuid, requestedAt } = request;
    this.#logger.info(
      `flagged frame sent: flag=${flag} uuid=${uuid} lines=${frame.lines.length} after=${now - requestedAt}ms`,
    );
    this.#logger.info(`flagged frame payload: uuid=${uuid}`, payload);
  }

  [Symbol.dispose](): void {
    this.#subscriptions.dispose();
  }

  #followFlagRequests(): void {
    const { HOTKEY_CHANGED_STATE_ELECTRON, USER_SIGNAL, NGF_OCR_FRAME_FLAG_CANCELLED } = CommonEventBusKeys;
    this.#subscriptions.use(
      this.#bus.addEventListener(HOTKEY_CHANGED_STATE_ELECTRON, (states, game) => {
        if (game === this.#game) this.#onHotkeyStates(states);
      }),
    );
    this.#subscriptions.use(
      this.#bus.addEventListener(USER_SIGNAL, ({ payload }) => {
        // Signals are not filtered by game: the uuid decides, and one that is not the active
        // request's changes nothing.
        if (payload.__typename === UPGRADE_CHECK_SIGNAL_TYPENAME)
          this.#frameFlagRequests.complete(payload.eventUuid);
      }),
    );
    this.#subscriptions.use(
      this.#bus.addEventListener(NGF_OCR_FRAME_FLAG_CANCELLED, ({ game, uuid }) => {
        // The uuid is checked at run time, so a cancellation without a proper one is ignored and
        // not logged.
        if (game !== this.#game || typeof uuid !== 'string') return;
        this.#logger.info(`frame flag cancelled: uuid=${uuid}`);
        this.#frameFlagRequests.cancel(uuid);
      }),
    );
  }

  #onHotkeyStates(states: Record<string, string>): void {
    const { accepted, rejections } = this.#frameFlagRequests.onHotkeyStates(states, this.#clock.now());
    for (const { hotkey, reason } of rejections) {
      this.#logger.info(`frame flag press ignored: hotkey=${hotkey} reason=${reason}`);
    }
    if (!accepted) return;
    const { flag, uuid } = accepted;
    this.#logger.info(`frame flag requested: flag=${flag} uuid=${uuid}`);
    // Sent when the request is already recorded, so a listener may cancel it from within its
    // handler.
    this.#bus.dispatchEvent(CommonEventBusKeys.NGF_OCR_FRAME_FLAG_REQUESTED, {
      game: this.#game,
      flag,
      uuid,
    });
  }
}

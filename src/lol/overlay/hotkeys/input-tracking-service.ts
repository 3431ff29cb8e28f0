/*
 * Registers a hotkey for each readable level-up binding in the game's settings, and announces a
 * press on the event bus with the ability's key. A start loads the settings, checks that it is
 * still wanted, and registers; a stop cancels a start that is still loading and removes what was
 * registered. The generation counter and the started flag are the state that both share.
 */
import { BaseDynamicHotkeysManager } from '@corvantile/common/game-controllers/hotkeys/base-dynamic-hotkeys-manager';
import type { OverlayManagerService } from '@corvantile/common/services/overlay-manager-service/overlay-manager-service.types';
import { Generation } from '@corvantile/framework/async/generation';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import { SkillKey } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { GameClientSettings, GameHotkey } from '@corvantile/game-lol/client/game-settings';
import { LolEventBusKeys } from '@corvantile/game-lol/events';
import { lolManifest } from '@corvantile/game-lol/manifest';
import type { LolGameSettingsServiceImpl } from '../../client/game-settings/lol-game-settings-service';
import { getLogger, LolLoggingCategory } from '../../logging';
import { parseRiotKeysToOverlayHotkey } from './game-key-names';

type GameSettings = Pick<LolGameSettingsServiceImpl, 'ensureDataLoaded'>;

/**
 * Watches the game's own keys for levelling up an ability, so that the skill highlighter can answer a press before
 * the next poll tells of it. The keys still reach the game.
 */
export class LolOverlayInputTrackingServiceImpl extends BaseDynamicHotkeysManager {
  protected readonly gameIds = lolManifest.gameIds;
  readonly #bus: BaseEventBus;
  readonly #gameSettings: GameSettings;
  readonly #runs = new Generation();
  #isStarted = false;

  constructor(
    bus: BaseEventBus,
    gameSettings: GameSettings,
    overlays: Pick<OverlayManagerService, 'getHotkeys'>,
  ) {
    super(overlays, getLogger(LolLoggingCategory.LolOverlayInputTrackingService));
    this.#bus = bus;
    this.#gameSettings = gameSettings;
  }

  /** Asks for the bindings each time: the player may have changed them since the last match. */
  async start(): Promise<void> {
    this.logger.info('start');
    // Taken before the wait: a stop during the load advances the generation, and this start then
    // ends without registering keys for a match that is over.
    const isWanted = this.#runs.current();
    const settings = await this.#gameSettings.ensureDataLoaded();
    if (!isWanted()) return;
    // Tested after the wait, because two starts may load at once. Nothing awaits between here and
    // the setting of the flag, so the second one finds it set.
    if (this.#isStarted) return this.logger.info('already started');
    if (!this.isHotkeysApiAvailable())
      return this.logger.warn('Hotkeys API not available, ability level-up tracking disabled');
    // The flag is still false on this path and on the one above, so a later start tries again.
    if (!settings) return this.logger.warn('Ability hotkeys not loaded from game settings');
    this.#isStarted = true;
    this.#registerAll(settings);
    this.logger.info(`Registered ${this.getRegisteredHotkeysCount()} ability level-up hotkeys`);
  }

  stop(): void {
    this.logger.info('stop');
    // Needed even when nothing is registered, since a start may still be loading.
    this.#runs.next();
    this.#isStarted = false;
    this.logger.info(`Unregistered ${this.unregisterAllHotkeys()} ability level-up hotkeys`);
  }

  #registerAll({
    evtLevelSpell1: q,
    evtLevelSpell2: w,
    evtLevelSpell3: e,
    evtLevelSpell4: r,
  }: GameClientSettings): void {
    this.logger.debug('Ability level-up hotkeys loaded from game settings', { q, w, e, r });
    const slots = [
      [SkillKey.Q, q],
      [SkillKey.W, w],
      [SkillKey.E, e],
      [SkillKey.R, r],
    ] as const;
    // The name is made of the ability's slot and the binding's place, which keeps several keys for
    // one ability apart: the third binding for R is lol-ability-lvlup-3-2. An ability without
    // bindings is passed over.
    slots.forEach(([skillKey, combinations], slot) =>
      combinations?.forEach((keys, index) =>
        this.#register(`lol-ability-lvlup-${slot}-${index}`, keys, skillKey),
      ),
    );
  }

  #register(name: string, combination: GameHotkey, skillKey: SkillKey): void {
    if (combination.length === 0) return;
    const hotkey = parseRiotKeysToOverlayHotkey(name, combination);
    if (!hotkey) return this.logger.warn('Failed to parse hotkey combination', { combination, skillKey });
    const isRegistered = this.registerHotkey(hotkey, (_hotkey, state) => {
      // The release is ignored, so that one keystroke doesn't count as two level-ups.
      if (state !== 'pressed') return;
      this.logger.debug('Ability level up by hotkey - dispatching event', { skillKey });
      this.#bus.dispatchEvent(LolEventBusKeys.LOL_ABILITY_LEVEL_UP_HOTKEY_PRESSED, { skillKey });
    });
    if (isRegistered) this.logger.debug('Ability hotkey registered', { name, skillKey, combination });
  }
}

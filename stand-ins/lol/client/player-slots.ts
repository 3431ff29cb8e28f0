/*
 * Keeps the champion, spell and rune choices of a Swiftplay lobby and answers the requests that
 * read or replace them. `open()` fills the list, a write may then replace it, and `runesFor()`
 * compares a slot with the rune page tied to the same champion. Slots and pages change
 * independently, so the two can disagree. Whether a request is allowed depends on the flow session
 * in the shared resources.
 */
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import { jsonParseSafe } from '@corvantile/corv-shared/common/utils/encoding';
import type { LcuPerks } from '@corvantile/game-lol/client/lcu-state';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { LcuPlayerSlot, LolApiPerksPageData } from '@corvantile/game-lol/client/payloads';
import { QueueId } from '@corvantile/game-lol/client/queue-ids';
import { CHAMPIONS } from '../data-set/champions';
import { OWN_PLAYER } from '../data-set/players';
import { clientError, noContent } from './answers';
import type { Resources } from './resources';
import type { RunePages } from './rune-pages';

/** The two champions that the player has chosen for Swiftplay. */
const CHOSEN = [
  { championId: OWN_PLAYER.champion.riotId, positionPreference: 'MIDDLE', spell1: 4, spell2: 14 },
  { championId: CHAMPIONS[0]!.riotId, positionPreference: 'UNSELECTED', spell1: 4, spell2: 7 },
];

/** In Swiftplay's lobby champions, spells and runes are chosen before the search. */
export class PlayerSlots {
  readonly #resources: Resources;
  readonly #pages: RunePages;
  /**
   * Its emptiness is what `open()` checks: a written list survives into later lobbies unless it
   * has no entries.
   */
  #slots: LcuPlayerSlot[] = [];

  constructor(resources: Resources, pages: RunePages) {
    this.#resources = resources;
    this.#pages = pages;
    resources.set(LcuUri.SWIFTPLAY_PREFERENCES, {
      data: { slotsByQueueId: { [QueueId.LOL_SWIFTPLAY]: CHOSEN } },
      schemaVersion: 1,
    });
  }

  /** Every lobby has the champions of the last one. */
  open(): void {
    // Before the early return, so that a tied page deleted since the last lobby is made anew. The
    // perks below also need `tiedTo()` to find one.
    for (const { championId } of CHOSEN) this.#pages.tieTo(championId);
    if (this.#slots.length > 0) return;
    this.#slots = CHOSEN.map((slot) => ({
      ...slot,
      perks: JSON.stringify(perksOf(this.#pages.tiedTo(slot.championId)!)),
      skinId: slot.championId * 1000,
    }));
  }

  read(): Response {
    return this.#phase ? Response.json(this.#slots) : clientError(404, 'LOBBY_NOT_FOUND');
  }

  /** Takes the whole list. */
  write(slots: LcuPlayerSlot[]): Response {
    if (!this.#phase) return clientError(404, 'LOBBY_NOT_FOUND');
    if (this.#phase === 'InProgress') return clientError(400, 'A game is running');
    if (isDeepEqual(slots, this.#slots)) return clientError(400, 'Put slots request matches current slots');
    // The pages stay as they are, so new runes in a slot make `runesFor()` answer undefined until
    // the tied page has the same ones.
    this.#slots = slots;
    return noContent();
  }

  /** The match takes his runes from the lobby, and only if his page agrees. */
  runesFor(championId: number): number[] | undefined {
    const slot = this.#slots.find((one) => one.championId === championId);
    const page = this.#pages.tiedTo(championId);
    const perks = jsonParseSafe<LcuPerks>(slot?.perks);
    // The two styles count as well: the same runes under another `perkStyle` give undefined.
    return page && isDeepEqual(perks, perksOf(page)) ? perks?.perkIds : undefined;
  }

  /** Undefined outside Swiftplay. */
  get #phase(): string | undefined {
    const session = this.#resources.get<{ phase: string; gameData: { queue: { id: number } } }>(
      LcuUri.FLOW_SESSION,
    );
    // Without a session the left side is undefined and matches no queue, so requests get the same
    // 404 as in another queue.
    return session?.gameData.queue.id === QueueId.LOL_SWIFTPLAY ? session.phase : undefined;
  }
}

function perksOf({ selectedPerkIds, primaryStyleId, subStyleId }: LolApiPerksPageData): LcuPerks {
  return { perkIds: selectedPerkIds, perkStyle: primaryStyleId, perkSubStyle: subStyleId };
}

/*
 * Draws the cards of the offer that is open at the given moment, or gives an empty string when
 * none is. The offer's names become cards by lookup, and `offer` sets them in the layout of the
 * mode.
 */
import { QueueGameMode } from '@corvantile/game-lol/client/queue-ids';
import { AUGMENTS } from '../../lol/data-set/augments';
import { ITEMS } from '../../lol/data-set/items';
import type { LolMoment } from './lol-moment';
import { ARENA_CARDS, type Card, EDGES, MAYHEM_CARDS, offer } from './offer';
import { WIDTH } from './shapes';

/** What Arena or Mayhem has the player choose from, while it does. */
export function lolOffer({ game, time, width }: LolMoment): string {
  const open = game.plot.offers.find(({ at, pickedAt }) => time >= at && time < pickedAt);
  if (!open) return '';
  const isArena = game.match.mode.queue.gameMode === QueueGameMode.ARENA;
  // The layouts are measured for a width of 1920, so a window of 2560 shifts the cards by 320 to
  // keep them in the middle.
  return offer(isArena ? ARENA_CARDS : MAYHEM_CARDS, open.names.map(cardOf), (width - WIDTH) / 2);
}

function cardOf(name: string): Card {
  const augment = AUGMENTS.find((one) => one.name === name);
  if (augment)
    return {
      picture: `arena-augments-v2/${augment.riotId}.png`,
      name,
      edge: EDGES[augment.rarity],
      words: augment.description,
    };
  // Items come second, so an augment wins where both share a name. A name in neither list throws
  // at `item.riotId`.
  const item = ITEMS.find((one) => one.name === name)!;
  return {
    picture: `game-items/${item.riotId}.png`,
    name,
    edge: EDGES.Prismatic,
    words: item.effect ?? '',
  };
}

import type { Cue, Track } from '../../scripted-games/match-timeline';
import { augmentBySlug } from '../data-set/augments';
import { championBySlug } from '../data-set/champions';
import { itemBySlug } from '../data-set/items';
import { OWN_PLAYER, type Player } from '../data-set/players';
import type { GameProgram, Reports } from './game-program';
import { AUGMENT_OFFERS, ITEM_OFFER, offerAt, type Piece, standingIn } from './plot';
import { CHOICE_SECONDS, hasBoughtAt, type Match, type Round, roundAt, startOfRound } from './script';

/** How far into the loading screen the provider names the first player. */
const ROSTER_DELAY_SECONDS = 10;

/**
 * The match itself. However far the time jumps, the provider reports only the round that it lands in, and so
 * raises no notification of a round in between; every offer of augments is played, since the app counts them.
 */
export function roundsTrack(match: Match, program: GameProgram): Track {
  const { scenes } = match;
  const lastSecond = scenes['end-of-game'] - 1;
  let isShopVisible = true;

  async function report(): Promise<void> {
    const { time } = match;
    if (time < 0 || time > lastSecond) return;
    const hasItemOffer = offerAt(time) === 'items';
    await program.report({
      ...roundReports(match, roundAt(time), hasBoughtAt(time)),
      'match_info/item_select': numbered('item', hasItemOffer ? ITEM_OFFER.slugs.map(itemBySlug) : []),
    });
    const hasOffer = offerAt(time) !== undefined;
    if (isShopVisible === hasOffer) await program.showShop((isShopVisible = !hasOffer));
  }

  /** The user's own name comes first, and the others' when all have loaded. */
  const meetOneself = () =>
    program.report({ 'roster/player_status': rosterOf(match.players.filter(isOwn), '1-1') });

  return {
    cues: [
      [scenes.loading + ROSTER_DELAY_SECONDS, meetOneself],
      [0, report],
      ...augmentCues(program),
      [lastSecond, report],
    ],
    moved: report,
  };
}

function augmentCues(program: GameProgram): Cue[] {
  const noOffer = numbered(
    'augment',
    Array.from({ length: 3 }, () => ({ riotapi: '' })),
  );
  return AUGMENT_OFFERS.flatMap(({ round, slugs }, index): Cue[] => {
    const offer = numbered('augment', slugs.map(augmentBySlug));
    const picks = AUGMENT_OFFERS.slice(0, index + 1).map((earlier) => augmentBySlug(earlier.slugs[0]!));
    const pick = { 'augments/picked_augment': numbered('slot', picks), 'augments/me': noOffer };
    return [
      [startOfRound(round), () => program.report({ 'augments/me': offer })],
      [startOfRound(round) + CHOICE_SECONDS, () => program.report(pick)],
    ];
  });
}

const isOwn = ({ puuid }: Player) => puuid === OWN_PLAYER.puuid;

/** The provider's lists of players are records with their names as keys. */
function rosterOf(players: readonly Player[], round: Round) {
  const { health } = standingIn(round);
  return Object.fromEntries(
    players.map((player, place) => [
      player.gameName,
      { tag_line: player.tagLine, health: health[place], rank: place + 1, localplayer: isOwn(player) },
    ]),
  );
}

/** How each player's last fight went. */
function outcomesOf(players: readonly Player[]) {
  return Object.fromEntries(
    players.map(({ gameName, tagLine }, place) => [
      gameName,
      { tag_line: tagLine, outcome: place % 2 ? 'defeat' : 'victory' },
    ]),
  );
}

function roundReports({ players }: Match, round: Round, hasBought: boolean): Reports {
  const { board, bench, shop, xp, gold } = standingIn(round);
  const roster = rosterOf(players, round);
  const own = roster[OWN_PLAYER.gameName]!;
  const forSale = shop.map((slug, slot) =>
    hasBought && slot === 0 ? { riotapi: 'Sold' } : championBySlug(slug),
  );
  return {
    'roster/player_status': roster,
    ...(round !== '1-1' && { 'match_info/round_outcome': outcomesOf(players) }),
    'me/summoner_name': OWN_PLAYER.gameName,
    'me/xp': xp,
    'me/gold': gold,
    'me/health': own.health,
    'me/rank': own.rank,
    'board/board_pieces': piecesOf('cell', board),
    'bench/bench_pieces': piecesOf('slot', bench),
    'store/shop_pieces': numbered('slot', forSale),
    'match_info/round_type': { stage: round },
  };
}

function piecesOf(place: string, pieces: Piece[]) {
  return Object.fromEntries(
    pieces.map(([slug, stars], index) => [
      `${place}_${index + 1}`,
      { name: championBySlug(slug).riotapi, level: String(stars) },
    ]),
  );
}

/** The provider's lists are records with the keys "slot_1", "slot_2" and so on. */
function numbered(prefix: string, entries: { riotapi: string }[]) {
  return Object.fromEntries(
    entries.map(({ riotapi }, index) => [`${prefix}_${index + 1}`, { name: riotapi }]),
  );
}

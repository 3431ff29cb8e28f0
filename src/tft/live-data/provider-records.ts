/*
 * Turns the provider's loosely typed values into the records that the live data service keeps. A
 * value may be JSON text or an object already, so the parse functions come first and reduce wrong
 * kinds to null; the format functions then look names up in the loaded set's dictionaries. The
 * functions keep no state: what was known before is passed in as an argument. Null mostly stands
 * for "not known", while an empty list says that a report came and held nothing usable.
 */
import { jsonParseSafe } from '@corvantile/common/utils/encoding';
import { isPlainRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { parseJson } from '@corvantile/framework/text/json';
import type {
  TftAugmentChoiceRaw,
  TftItemShopItem,
  TftLiveAugments,
  TftLiveAugmentsRaw,
  TftMeInfo,
  TftPickedAugmentsRaw,
  TftPiecesRaw,
  TftPlayerTagline,
  TftShopChampion,
} from '@corvantile/game-tft/live-data/records';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import { getLogger, TftLoggingCategory } from '../logging';

const logger = getLogger(TftLoggingCategory.TftLiveGameDataService);

/**
 * Cut off before an augment is looked up, so that "A_combo" finds the record of "A".
 */
export const COMBO_AUGMENTS_POSTFIX = '_combo';

/** One category of an update or a snapshot. */
export type Values = Nullable<Readonly<Record<string, unknown>>>;

/** The set's records by the game's own identifier; none before the set has loaded. */
type Dictionary<Entry> = Nullable<Readonly<Record<string, Entry | undefined>>>;
type ChampionDictionary = Dictionary<TftConnectedChampion>;
type AugmentDictionary = Dictionary<TftAugment>;

/** What the service reads of the provider's "match_info". */
export interface TftMatchInfo {
  /**
   * Null means that the update says nothing of it, which is not the same as false for a match that
   * is over.
   */
  inProgress: boolean | null;
  roundOutcome: Record<string, unknown> | null;
  /** Stage and round, such as "2-2". */
  round: string | null;
}

/** JSON text that does not parse counts as missing. */
function parse(value: unknown): unknown {
  return typeof value === 'string' ? jsonParseSafe<unknown>(value) : value;
}

/**
 * The text "80" gives 80 and "0" gives 0. A quoted number inside the JSON text stays a string and
 * gives null.
 */
function parseNumber(value: unknown): number | null {
  const parsed = parse(value);
  return typeof parsed === 'number' ? parsed : null;
}

/** The empty text counts as missing. */
function textOf(value: unknown): string | null {
  return typeof value === 'string' && value ? value : null;
}

/**
 * Checks that the value is a record but not its fields. The type argument is the caller's
 * assumption, so fields still need a check of their own.
 */
export function parseRecord<Parsed extends object>(value: unknown): Parsed | null {
  const parsed = parse(value);
  return isPlainRecord(parsed) ? (parsed as Parsed) : null;
}

/**
 * Differs from parseRecord in that text which does not parse is logged, with the place it was
 * meant for.
 */
export function parsePieces(value: unknown, place: 'BOARD' | 'BENCH' | 'STORE'): TftPiecesRaw | null {
  try {
    // The empty text skips the parser and ends as null without an entry in the log.
    const parsed = value && typeof value === 'string' ? parseJson(value) : value;
    return isPlainRecord(parsed) ? (parsed as TftPiecesRaw) : null;
  } catch (error) {
    logger.error(`${place} event data parsing failed`, error);
    return null;
  }
}

function lookUp<Entry>(dictionary: Dictionary<Entry>, name: unknown): Entry | null {
  if (!dictionary || typeof name !== 'string' || !name) return null;
  // The name comes from outside. Without the check for an own property, "constructor" would find
  // what the dictionary inherits from Object.prototype.
  return Object.hasOwn(dictionary, name) ? (dictionary[name] ?? null) : null;
}

/** Pieces that are no champions of the set, such as training dummies, are left out. */
export function formatLiveDataChampions(
  pieces: TftPiecesRaw | null,
  champions: ChampionDictionary,
): TftConnectedChampion[] | null {
  // Null while pieces or set are missing; an empty list when both are there and no piece is a
  // champion.
  if (!pieces || !champions) return null;
  // Copies are kept: two "T_Pip" on the board give the same record twice. Who needs each champion
  // once has to reduce the list.
  return Object.values(pieces).flatMap((piece) => lookUp(champions, piece?.name) ?? []);
}

/**
 * Expects the game's identifier, not the slug. Gives 0 when there is no copy or no readable level.
 */
export function findChampionMaxLvl(pieces: TftPiecesRaw, name: string): number {
  const copies = Object.values(pieces).filter((piece) => piece?.name === name);
  return copies.reduce((highest, piece) => Math.max(highest, starsOf(piece?.level)), 0);
}

function starsOf(level: unknown): number {
  // The type is checked first because String() can throw on an object. "2" gives 2, while "x"
  // gives NaN and so 0.
  return ((typeof level === 'string' || typeof level === 'number') && parseInt(String(level), 10)) || 0;
}

export function getOwnedChampionHighestLvl(owned: (TftPiecesRaw | null)[], name: string): number | null {
  // An unknown place adds no level and a known one adds at least 0. Board 2 and bench 3 give 3,
  // and two unknown places give null; Math.max of nothing would be -Infinity.
  const levels = owned.flatMap((pieces) => (pieces ? findChampionMaxLvl(pieces, name) : []));
  return levels.length > 0 ? Math.max(...levels) : null;
}

/** A slot whose champion has been bought is named "Sold", which no champion is. */
export function formatShopChampions(
  slots: TftPiecesRaw,
  owned: (TftPiecesRaw | null)[],
  champions: ChampionDictionary,
): TftShopChampion[] {
  return Object.entries(slots).flatMap(([key, slot]) => {
    const slug = lookUp(champions, slot?.name)?.slug;
    if (!slug) return [];
    // The number is taken from the key, "slot_2" giving 2, so slots that were left out do not
    // shift the others.
    const slotNumber = parseInt(key.split('_')[1] ?? '', 10);
    // The assertions hold because lookUp finds a record for a non-empty text name and for nothing
    // else.
    return { slug, slotNumber, ownedHighestLvl: getOwnedChampionHighestLvl(owned, slot!.name!) };
  });
}

/** An update carries one figure; the others stay. */
export function formatMeInfo(me: Values, before: TftMeInfo | null): TftMeInfo {
  // The fallback uses ?? and not ||, so a reported 0 for gold replaces the former figure. The
  // record for xp is replaced as a whole, not merged.
  return {
    rank: parseNumber(me?.rank) ?? before?.rank ?? null,
    health: parseNumber(me?.health) ?? before?.health ?? null,
    gold: parseNumber(me?.gold) ?? before?.gold ?? null,
    summonerName: textOf(me?.summoner_name) ?? before?.summonerName ?? null,
    xp: parseRecord(me?.xp) ?? before?.xp ?? null,
  };
}

export function formatMatchInfo(info: Values): TftMatchInfo {
  const matchState = parseRecord<{ in_progress?: unknown }>(info?.match_state);
  return {
    inProgress: typeof matchState?.in_progress === 'boolean' ? matchState.in_progress : null,
    roundOutcome: parseRecord(info?.round_outcome),
    round: textOf(parseRecord<{ stage?: unknown }>(info?.round_type)?.stage),
  };
}

/**
 * Goes one way: players may be fewer than the known ones, and an empty list gives true. Name and
 * tag both have to match.
 */
export function areAllAmong(
  players: readonly TftPlayerTagline[],
  known: readonly TftPlayerTagline[],
): boolean {
  return players.every((player) =>
    known.some(({ playerName, tagline }) => playerName === player.playerName && tagline === player.tagline),
  );
}

export function formatTaglines(playersByName: Record<string, unknown> | null): TftPlayerTagline[] {
  return Object.entries(playersByName ?? {}).flatMap(([playerName, player]) => {
    // Entries that are no records or have no tag are dropped, since a name without its tag does
    // not make a whole player.
    const tagline = isPlainRecord(player) && textOf(player.tag_line);
    return tagline ? { playerName, tagline } : [];
  });
}

export function formatItemShopItems(itemSelect: unknown): TftItemShopItem[] | null {
  const items = Object.entries(parseRecord<TftPiecesRaw>(itemSelect) ?? {}).flatMap(([key, item]) => {
    // "item_2" gives 2; "item_x" gives NaN and is dropped below, where it would otherwise upset
    // the sorting.
    const slotNumber = parseInt(key.replace('item_', ''), 10);
    const name = textOf(item?.name);
    return name && !Number.isNaN(slotNumber) ? { slotNumber, name } : [];
  });
  // Sorting in place touches no one else's data, as flatMap has just made this list. An offer
  // without a usable item becomes null.
  return items.length > 0 ? items.sort((a, b) => a.slotNumber - b.slotNumber) : null;
}

function findAugment(choice: TftAugmentChoiceRaw | undefined, augments: AugmentDictionary) {
  const name = choice?.name;
  // The name "_combo" alone becomes the empty text, which lookUp answers with null.
  return typeof name === 'string' ? lookUp(augments, name.replace(COMBO_AUGMENTS_POSTFIX, '')) : null;
}

export function formatAugmentsLiveData(
  offer: TftLiveAugmentsRaw | null,
  augments: AugmentDictionary,
): TftLiveAugments | null {
  // With both there, the three places are kept even if a choice is unknown: "A_combo", "C",
  // "_combo" give a record, null and null.
  if (!offer || !augments) return null;
  return {
    augment1: findAugment(offer.augment_1, augments),
    augment2: findAugment(offer.augment_2, augments),
    augment3: findAugment(offer.augment_3, augments),
  };
}

export function formatPickedAugmentsLiveData(
  picks: TftPickedAugmentsRaw | null,
  augments: AugmentDictionary,
): TftAugment[] | null {
  if (!picks || !augments) return null;
  // The slots are read by name, so the picks come in slot order whatever the order of the keys.
  // Empty or unknown slots are closed up.
  const slots = [picks.slot_1, picks.slot_2, picks.slot_3, picks.slot_4];
  return slots.flatMap((choice) => findAugment(choice, augments) ?? []);
}

/**
 * Looks at the raw names and needs no set, so an augment that the set does not know still makes an
 * offer filled.
 */
export function isAugmentsDataEmpty(offer: TftLiveAugmentsRaw | null): boolean {
  return !(offer?.augment_1?.name || offer?.augment_2?.name || offer?.augment_3?.name);
}

/** A player may swap single choices of an offer; between two offers the game reports an empty one. */
export function isNewAugmentsSelectionRound(
  before: TftLiveAugmentsRaw | null,
  offer: TftLiveAugmentsRaw | null,
): boolean {
  // Depends on the caller passing the report directly before this one, the empty ones included.
  // From A, B, C to B, A, C is false; from an empty offer to A, B, C is true.
  return isAugmentsDataEmpty(before) && !isAugmentsDataEmpty(offer);
}

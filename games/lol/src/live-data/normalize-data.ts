/*
 * Turns one answer of the running game into the app's own live state, with the client's names and
 * the static item data worked in. `normalizeData` first settles the players' names, then finds the
 * user's side, and only then builds the players, because their team colour depends on that side;
 * the events come last and are unmasked with the finished players. Names, raw players and finished
 * players share one order, so an index means the same player in all three. The functions keep no
 * state: what must survive from one record to the next comes in as `last`.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { getStrEnumValues, validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Rolename, SkillKey, TeamKind } from '../api/dynamic/enums.generated';
import type { LcuState, LcuTeamMember } from '../client/lcu-state';
import { normalizeChampionName } from '../client/live-players';
import { QueueGameMode } from '../client/queue-ids';
import { normalizeGameEvents } from './game-events';
import type { LiveApiItem, LiveApiPlayer, LiveGameData, LolLiveData } from './live-client-data';
import type { LiveActivePlayer, LiveGameNormalizedData, LivePlayer, LivePlayerItem } from './live-game-state';
import { unmaskEvents } from './unmask-events';

/** What the live state reads of an item in the static content. */
export interface LiveStaticItem {
  riotId?: Nullable<number>;
  cost?: Nullable<number>;
  /** 1 for an item without components. */
  depth?: Nullable<number>;
  /** Slugs; the first is the main type. */
  type?: Nullable<readonly string[]>;
  gameOverlayNotification?: Nullable<string>;
}

export type ItemTypes = readonly { slug?: Nullable<string> }[];

/**
 * Both lists are compared by slug with an item's main type, not with its other types.
 */
export interface LiveItemsSettings {
  coreItems?: Nullable<ItemTypes>;
  itemsNotification?: Nullable<ItemTypes>;
}

export type ItemsById = ReadonlyMap<Nullable<number>, LiveStaticItem>;

type Timed = { gameData: LiveGameData };
type PlayerNames = Pick<LivePlayer, 'riotId' | 'gameName'>;

/** The bot lane's quest moves the boots here, which the game doesn't list. */
export const QUEST_BOOTS_SLOT = 7;
/** In seconds. Boots that go sooner were given back to the shop. */
const EARLIEST_QUEST_END = 8 * 60;

const NO_SCORES = { assists: 0, creepScore: 0, deaths: 0, kills: 0, wardScore: 0 };

/** `last` is what came of the record before. */
export function normalizeData(
  lcuState: Nullable<Pick<LcuState, 'allies' | 'enemies'>>,
  data: LolLiveData,
  gameItems: ItemsById,
  itemsSettings: LiveItemsSettings,
  last?: Pick<LiveGameNormalizedData, 'players'>,
): LiveGameNormalizedData {
  const members = lcuState ? [...lcuState.allies, ...lcuState.enemies] : [];
  // Names come first, since `normalizeActivePlayer` may have to look the user up in them. Without
  // client state `members` is empty, and humans whom the game shows get empty names.
  const names = tellNamesakesApart(namePlayers(data.allPlayers, members), data.activePlayer);
  const activePlayer = normalizeActivePlayer(data, names);
  const players = data.allPlayers.map((player, orderIndex): LivePlayer => ({
    championSlug: normalizeChampionName(player.rawChampionName),
    ...(player.runes && { runes: player.runes }),
    ...(player.summonerSpells && { summonerSpells: player.summonerSpells }),
    championName: player.championName.toLowerCase(),
    ...names[orderIndex]!,
    isBot: player.isBot ?? false,
    isDead: player.isDead,
    level: player.level,
    team: player.team === activePlayer.teamSide ? TeamKind.BLUE : TeamKind.RED,
    teamSide: player.team,
    scores: { ...NO_SCORES, ...player.scores },
    position: validateStrEnumValue(Rolename, player.position),
    items: [
      ...player.items.flatMap((item) => normalizeItem(item, gameItems, itemsSettings) ?? []),
      ...findQuestBoots(player, last?.players[orderIndex], data, gameItems),
    ],
    orderIndex,
  }));
  const hasTwoTeams = data.gameData.gameMode !== QueueGameMode.ARENA;
  const gameEvents = unmaskEvents(normalizeGameEvents(data.events), players, activePlayer, hasTwoTeams);
  return { activePlayer, gameData: data.gameData, players, gameEvents };
}

export function getGameTime({ gameData }: Timed): number {
  return gameData.gameTime;
}

/**
 * Equal times pass, so the same moment may come twice; after 120 seconds a record at 119 is
 * refused.
 */
export function isDataUpToDate(previous: Nullable<Timed>, next: Nullable<Timed>): boolean {
  if (!next) return false;
  return !previous || getGameTime(previous) <= getGameTime(next);
}

export function isFirstData(previous: Nullable<Timed>, next: Nullable<Timed>): boolean {
  return !previous && Boolean(next);
}

function normalizeActivePlayer(
  { activePlayer, allPlayers, gameData }: LolLiveData,
  names: readonly PlayerNames[],
): LiveActivePlayer {
  const { riotId, currentGold, level, fullRunes } = activePlayer;
  // Arena gets an empty list, which says that there are no runes; in other modes missing runes
  // leave `generalRunesIds` out altogether.
  const runes = fullRunes?.generalRunes ?? (gameData.gameMode === QueueGameMode.ARENA ? [] : undefined);
  const abilities: LiveActivePlayer['abilities'] = {};
  for (const key of getStrEnumValues(SkillKey)) {
    const ability = activePlayer.abilities?.[key];
    if (ability) abilities[key] = { abilityLevel: ability.abilityLevel ?? 0, id: ability.id };
  }
  // If neither search finds the user, the index is -1, the lookup gives undefined and the side
  // falls back to ORDER.
  return {
    ...(runes && { generalRunesIds: runes.map(({ id }) => id) }),
    riotId,
    gameName: parseUserRiotId(riotId).gameName ?? '',
    currentGold,
    level,
    abilities,
    team: TeamKind.BLUE,
    // Once the client has told that name, a user whom the game hides has it too.
    teamSide:
      (findByRiotId(allPlayers, riotId) ?? allPlayers[names.findIndex((one) => one.riotId === riotId)])
        ?.team ?? 'ORDER',
    killStreak: 0,
  };
}

/** The client's spelling holds, since the rest of the app knows the players by it. */
function namePlayers(players: readonly LiveApiPlayer[], members: readonly LcuTeamMember[]): PlayerNames[] {
  // Members whom the game doesn't list by Riot ID: the candidates for its hidden players and bots,
  // who can then be matched by champion alone.
  const strangers = members.filter(({ riotId }) => !findByRiotId(players, riotId));
  return players.map((player) => {
    const isHidden = !player.riotId;
    const slug = normalizeChampionName(player.rawChampionName);
    // A bot's name holds its place in the list, which changes.
    const unnamed = isHidden || player.isBot ? strangers : [];
    const member =
      findByRiotId(members, player.riotId) ??
      unnamed.find(({ selectedChampionSlug }) => selectedChampionSlug === slug);
    // Half a pair counts as none below. A human whom the game shows but the client doesn't list
    // ends with two empty names.
    const [riotId, gameName] = [member?.riotId ?? '', member?.gameName ?? ''];
    if (riotId && gameName) return { riotId, gameName };
    if (isHidden) return { riotId: '', gameName: player.championName };
    if (!player.isBot) return { riotId, gameName };
    const botName = `${player.championName} Bot`;
    return { riotId: botName, gameName: botName };
  });
}

/** Events know the players by their game names. The user keeps his, and whoever shares one goes by his Riot ID. */
function tellNamesakesApart(
  names: readonly PlayerNames[],
  user: Pick<LiveActivePlayer, 'riotId'>,
): PlayerNames[] {
  return names.map((one) => {
    // With `Twin#1` as the user and `Twin#2` beside him, the user stays `Twin` and the other
    // becomes `Twin#2`. Entries without a Riot ID keep the shared name, as there is nothing to
    // tell them apart by.
    const isShared = names.some((other) => other !== one && other.gameName === one.gameName);
    return isShared && one.riotId && one.riotId !== user.riotId ? { ...one, gameName: one.riotId } : one;
  });
}

function findByRiotId<Named extends { riotId?: string }>(
  list: readonly Named[],
  riotId: Nullable<string>,
): Named | undefined {
  const wanted = riotId?.toLowerCase();
  // The check of `wanted` keeps an empty ID from matching the hidden players, whose IDs are empty
  // too.
  return list.find((entry) => wanted && entry.riotId?.toLowerCase() === wanted);
}

/** The last pair that was listed. What is bought in that slot stays unseen. */
function findQuestBoots(
  { position, items }: LiveApiPlayer,
  last: LivePlayer | undefined,
  { gameData }: Timed,
  gameItems: ItemsById,
): LivePlayerItem[] {
  const isPair = (id: number) => gameItems.get(id)?.type?.includes('boots') ?? false;
  // Holds from 480 seconds on; at 479 boots that left the list are simply gone.
  if (position !== 'BOTTOM' || gameData.gameTime < EARLIEST_QUEST_END) return [];
  if (!last || items.some(({ itemID }) => isPair(itemID))) return [];
  // A pair carried over once is in `last.items` the next time, and so lasts from record to record
  // as long as the game lists no boots. The copy leaves the earlier record untouched.
  return last.items
    .filter(({ itemId }) => isPair(itemId))
    .map((pair) => ({ ...pair, slot: QUEST_BOOTS_SLOT }));
}

function normalizeItem(
  { canUse, consumable, count, slot, displayName, itemID }: LiveApiItem,
  gameItems: ItemsById,
  { coreItems, itemsNotification }: LiveItemsSettings,
): LivePlayerItem | null {
  const known = gameItems.get(itemID);
  // `normalizeData` drops the null, so items unknown to the static content don't appear.
  if (!known) return null;
  const [mainType] = known.type ?? [];
  const isAmong = (types: Nullable<ItemTypes>) =>
    !!mainType && !!types?.some(({ slug }) => slug === mainType);
  const notification = known.gameOverlayNotification;
  // A main type among the core ones is not enough: an item of depth 1 or of no known depth is not
  // core. For notifications `force-show` and `force-hide` outrank the type.
  return {
    canUse,
    consumable,
    count,
    slot,
    // The game marks an item that the champion Ornn has upgraded with a picture.
    displayName: displayName.replace('%i:ornnIcon%', "Ornn's"),
    itemId: itemID,
    totalCost: known.cost ?? 0,
    isCoreItem: isAmong(coreItems) && (known.depth ?? 0) >= 2,
    shouldShowNotification:
      notification === 'force-show' || (notification !== 'force-hide' && isAmong(itemsNotification)),
  };
}

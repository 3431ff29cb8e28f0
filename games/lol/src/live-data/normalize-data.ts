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

export interface LiveItemsSettings {
  coreItems?: Nullable<ItemTypes>;
  itemsNotification?: Nullable<ItemTypes>;
}

export type ItemsById = ReadonlyMap<Nullable<number>, LiveStaticItem>;

type Timed = { gameData: LiveGameData };

const NO_SCORES = { assists: 0, creepScore: 0, deaths: 0, kills: 0, wardScore: 0 };

export function normalizeData(
  lcuState: Nullable<Pick<LcuState, 'allies' | 'enemies'>>,
  data: LolLiveData,
  gameItems: ItemsById,
  itemsSettings: LiveItemsSettings,
): LiveGameNormalizedData {
  const activePlayer = normalizeActivePlayer(data);
  const members = lcuState ? [...lcuState.allies, ...lcuState.enemies] : [];
  const players = data.allPlayers.map((player, orderIndex): LivePlayer => ({
    championSlug: normalizeChampionName(player.rawChampionName),
    ...(player.runes && { runes: player.runes }),
    ...(player.summonerSpells && { summonerSpells: player.summonerSpells }),
    championName: player.championName.toLowerCase(),
    ...namesOf(player, members),
    isBot: player.isBot ?? false,
    isDead: player.isDead,
    level: player.level,
    team: player.team === activePlayer.teamSide ? TeamKind.BLUE : TeamKind.RED,
    teamSide: player.team,
    scores: { ...NO_SCORES, ...player.scores },
    position: validateStrEnumValue(Rolename, player.position),
    items: player.items.flatMap((item) => normalizeItem(item, gameItems, itemsSettings) ?? []),
    orderIndex,
  }));
  return { activePlayer, gameData: data.gameData, players, gameEvents: normalizeGameEvents(data.events) };
}

export function getGameTime({ gameData }: Timed): number {
  return gameData.gameTime;
}

export function isDataUpToDate(previous: Nullable<Timed>, next: Nullable<Timed>): boolean {
  if (!next) return false;
  return !previous || getGameTime(previous) <= getGameTime(next);
}

export function isFirstData(previous: Nullable<Timed>, next: Nullable<Timed>): boolean {
  return !previous && Boolean(next);
}

function normalizeActivePlayer({ activePlayer, allPlayers, gameData }: LolLiveData): LiveActivePlayer {
  const { riotId, currentGold, level, fullRunes } = activePlayer;
  const runes = fullRunes?.generalRunes ?? (gameData.gameMode === QueueGameMode.ARENA ? [] : undefined);
  const abilities: LiveActivePlayer['abilities'] = {};
  for (const key of getStrEnumValues(SkillKey)) {
    const ability = activePlayer.abilities?.[key];
    if (ability) abilities[key] = { abilityLevel: ability.abilityLevel ?? 0, id: ability.id };
  }
  return {
    ...(runes && { generalRunesIds: runes.map(({ id }) => id) }),
    riotId,
    gameName: parseUserRiotId(riotId).gameName ?? '',
    currentGold,
    level,
    abilities,
    team: TeamKind.BLUE,
    teamSide: findByRiotId(allPlayers, riotId)?.team ?? 'ORDER',
    killStreak: 0,
  };
}

/** The client's spelling holds, since the rest of the app knows the players by it. */
function namesOf(player: LiveApiPlayer, members: LcuTeamMember[]): Pick<LivePlayer, 'riotId' | 'gameName'> {
  const member = findByRiotId(members, player.riotId);
  const [riotId, gameName] = [member?.riotId ?? '', member?.gameName ?? ''];
  if (!player.isBot || (riotId && gameName)) return { riotId, gameName };
  const botName = `${player.championName} Bot`;
  return { riotId: botName, gameName: botName };
}

function findByRiotId<Named extends { riotId?: string }>(list: Named[], riotId: string): Named | undefined {
  const wanted = riotId.toLowerCase();
  return list.find((entry) => entry.riotId?.toLowerCase() === wanted);
}

function normalizeItem(
  { canUse, consumable, count, slot, displayName, itemID }: LiveApiItem,
  gameItems: ItemsById,
  { coreItems, itemsNotification }: LiveItemsSettings,
): LivePlayerItem | null {
  const known = gameItems.get(itemID);
  if (!known) return null;
  const [mainType] = known.type ?? [];
  const isAmong = (types: Nullable<ItemTypes>) =>
    !!mainType && !!types?.some(({ slug }) => slug === mainType);
  const notification = known.gameOverlayNotification;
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

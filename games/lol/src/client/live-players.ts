import { isRecord, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { isStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { TeamMatePosition } from './champ-select';
import type { LcuPerks } from './lcu-state';

/** What the client state reads of a player in the running game. */
export interface LiveTeamsPlayer {
  /** Empty for a hidden player. */
  riotId: string;
  /** "ORDER" or "CHAOS". */
  team: string;
  isBot?: boolean;
  position?: Nullable<string>;
  championName?: string;
  rawChampionName?: string;
  /** In Arena, these two can be null or hold only an error text. */
  summonerSpells?: unknown;
  runes?: unknown;
}

/** What the client state reads of the running game's data. */
export interface LiveTeamsData {
  gameData?: Nullable<{ gameTime: number }>;
  allPlayers?: Nullable<readonly LiveTeamsPlayer[]>;
  activePlayer?: Nullable<{ riotId?: Nullable<string> }>;
}

export interface LiveSummonerInfo {
  isBot: boolean;
  team: string;
  riotId: string;
  championSlug: string;
  championName?: string;
  position?: TeamMatePosition;
  spells: string[];
  perks: LcuPerks;
}

/** What the game writes for a player in its streamer mode. */
export const HIDDEN_RIOT_ID = '#';

/** These upgrade themselves during a game, and then go by other names. */
const SPELL_ALIASES = new Map([
  ['S12_SummonerTeleportUpgrade', 'SummonerTeleport'],
  ['SummonerSmiteAvatarUtility', 'SummonerSmite'],
  ['SummonerSmiteAvatarOffensive', 'SummonerSmite'],
  ['SummonerSmiteAvatarDefensive', 'SummonerSmite'],
]);

/** The game writes "game_character_displayname_Ahri" for most champions and "Character_Aatrox_Name" for some. */
export function normalizeChampionName(rawChampionName: Nullable<string>): string {
  if (!rawChampionName) return 'unknown';
  const name = rawChampionName.toLowerCase();
  if (name.startsWith('character')) return name.split('_')[1] ?? 'unknown';
  return name.replace('game_character_displayname_', '');
}

/**
 * The user's name in a match. After a change of name, the client tells the old one until it is opened anew. Its
 * spelling holds, and its name where the game tells no whole one.
 */
export function riotIdOfUser(told: Nullable<string>, inGame: Nullable<string>): Nullable<string> {
  const isRenamed = told?.toLowerCase() !== inGame?.toLowerCase() && parseUserRiotId(inGame).tagLine;
  return isRenamed ? inGame : told || inGame;
}

export function mapLiveDataPlayersToSummonerInfo(allPlayers: readonly LiveTeamsPlayer[]): LiveSummonerInfo[] {
  return allPlayers.map((player) => ({
    isBot: player.isBot ?? false,
    team: player.team,
    riotId: player.riotId === HIDDEN_RIOT_ID ? '' : player.riotId,
    championSlug: normalizeChampionName(player.rawChampionName),
    championName: player.championName,
    position: isStrEnumValue(TeamMatePosition, player.position) ? player.position : undefined,
    spells: mapSpells(player.summonerSpells),
    perks: mapPerks(player.runes),
  }));
}

function mapSpells(summonerSpells: unknown): string[] {
  return recordsIn(summonerSpells).flatMap(({ rawDisplayName }) => {
    if (!rawDisplayName || typeof rawDisplayName !== 'string') return [];
    const slug = rawDisplayName.replaceAll(/GeneratedTip_SummonerSpell_(.+)_DisplayName/g, '$1');
    return SPELL_ALIASES.get(slug) ?? slug;
  });
}

function mapPerks(runes: unknown): LcuPerks {
  const idOf = (rune: unknown) => (isRecord(rune) && typeof rune.id === 'number' ? rune.id : undefined);
  const { primaryRuneTree, secondaryRuneTree } = isRecord(runes) ? runes : {};
  return {
    perkIds: recordsIn(runes).flatMap((rune) => idOf(rune) ?? []),
    perkStyle: idOf(primaryRuneTree) ?? 0,
    perkSubStyle: idOf(secondaryRuneTree) ?? 0,
  };
}

function recordsIn(value: unknown): Record<string, unknown>[] {
  return isRecord(value) ? Object.values(value).filter(isRecord) : [];
}

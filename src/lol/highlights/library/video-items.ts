/*
 * Turns stored highlight records into the items that the web app shows, and weekly reports into
 * messages that hold such items. Each record is converted on its own: times become whole seconds,
 * the ids become video and thumbnail addresses, and the players are split into allies and enemies,
 * which processTeam then describes. Roles come first from the client's team lists, the rest of a
 * team entry from the live game data.
 */
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { formatUserRiotId, parseUserRiotId } from '@corvantile/corv-shared/common/utils/summoner-name.utils';
import { Rolename, TeamKind } from '@corvantile/game-lol/api/dynamic/enums.generated';
import type { LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import { processPostGameDamageStats } from '@corvantile/game-lol/highlights/damage-stats';
import type {
  HighlightDamage,
  HighlightRecord,
  WeeklyHighlightsReport,
} from '@corvantile/game-lol/highlights/highlight-record';
import type { WeeklyReportMessage } from '@corvantile/game-lol/highlights/highlights-bridge';
import {
  getHLThumbnailURL,
  getHLVideoURL,
  type HighlightTeamEntry,
  type VideoHighlightItem,
} from '@corvantile/game-lol/highlights/video-item';
import type { LivePlayer } from '@corvantile/game-lol/live-data/live-game-state';
import { validateQueue } from '@corvantile/game-lol/rules/match/queues';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LoLGameHighlightsService);

export function processVideoHighlightItems(records: readonly HighlightRecord[]): VideoHighlightItem[] {
  return records.map(processVideoHighlightItem);
}

export function toReportMessage(report: WeeklyHighlightsReport): WeeklyReportMessage {
  // Only the highlights are converted; the other fields of the report pass through as they are.
  return { ...report, highlights: processVideoHighlightItems(report.highlights) };
}

export function processVideoHighlightItem(record: HighlightRecord): VideoHighlightItem {
  const { id, matchId, score, gameName, tagLine, cdnId } = record;
  // A record of the earlier edition may lack them, and must not cost the user the whole list.
  const { gameState, lcuState }: Partial<HighlightRecord> = record;
  // Without a game state both teams come out empty, and isAlly is not called at all.
  const players = gameState?.players ?? [];
  // Goes by team, whereas playerTeam below is read from teamSide.
  const isAlly = ({ team }: LivePlayer) => team === gameState?.activePlayer.team;
  // A missing score counts as 0 and so gives 'negative'. Times stored in milliseconds are rounded
  // after the division: dateAt 1500 becomes 2.
  return {
    id,
    index: record.index,
    shared: Boolean(cdnId),
    dateAt: Math.round(record.dateAt / SECOND),
    duration: Math.round((record.realAfterMs - record.realBeforeMs) / SECOND),
    startedAt: Math.round(record.startTime),
    videoUrl: getHLVideoURL(matchId, id),
    videoBgUrl: getHLThumbnailURL(matchId, id),
    positivityType: (score ?? 0) > 0 ? 'positive' : 'negative',
    alliesTeam: processTeam(players.filter(isAlly), lcuState?.allies),
    enemiesTeam: processTeam(
      players.filter((player) => !isAlly(player)),
      lcuState?.enemies,
    ),
    riotId: formatUserRiotId(gameName, tagLine),
    participatedSummonerRiotIDs: record.participants?.flatMap((player) => player?.riotId || []),
    playerTeam: gameState?.activePlayer.teamSide === 'ORDER' ? TeamKind.BLUE : TeamKind.RED,
    gameQueueType: validateQueue(lcuState?.queueType) ?? undefined,
    championSlug: record.championSlug,
    gameName,
    tagLine,
    region: record.region,
    matchId,
    tags: record.tags,
    score,
    damageDealt: chartOf(record.damageDealt),
    damageReceived: chartOf(record.damageReceived),
    description: record.description,
    isDescriptionPlaceholder: record.isDescriptionPlaceholder,
    cdnId,
  };
}

function chartOf(damage: HighlightDamage | undefined): HighlightDamage | null {
  // Without damage data the item holds null, not a chart of zeros.
  return damage ? processPostGameDamageStats(damage, damage.duration) : null;
}

export function processTeam(
  team: readonly LivePlayer[],
  lcuTeam: readonly LcuTeamMember[] | undefined,
): HighlightTeamEntry[] {
  // Champions are compared only for a player without a Riot ID. One whose ID is not in the
  // client's list gets no role here, even if the champion would match.
  const roleOf = ({ riotId, championSlug }: LivePlayer) =>
    // The game hides some names.
    lcuTeam?.find((one) => (riotId ? one.riotId === riotId : one.selectedChampionSlug === championSlug))
      ?.role;
  // The client's role goes before the live position, and UNKNOWN is used when both are absent.
  return team.map((player) => ({
    slug: player.championSlug,
    name: player.championName,
    ...namesOf(player),
    level: player.level,
    rolename: roleOf(player) ?? player.position ?? Rolename.UNKNOWN,
    items: player.items.map(({ itemId }) => itemId),
  }));
}

function namesOf({ riotId, isBot, championName }: LivePlayer): { gameName: string; tagLine: string } {
  const names = parseUserRiotId(riotId);
  // Comes before the bot check, so a bot whose ID parses keeps that name; one with an ID such as
  // 'Zed' becomes 'Zed Bot'.
  if (names.gameName !== null) return names;
  if (isBot) return { gameName: `${championName} Bot`, tagLine: '' };
  // The player stays in the team with empty names, so the entry is not lost.
  logger.error('[processTeam] invalid riotId ', { riotId: riotId ?? '', championName });
  return { gameName: '', tagLine: '' };
}

/*
 * Turns one live companion state into four blocks: the player's team, the enemy team, the bans and
 * the bench. A team member becomes one row, put together from whatever summoner and champion data
 * is present, with helpers for the champion note, the counter picks and the rank. Nothing is kept
 * between calls, so a new state yields new elements.
 */
import { rolenameIcon, summonerTierImage } from '@corvantile/game-lol/format/game-images';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import type {
  LcMemberChampion,
  LcSummonerStats,
  LcTeamMember,
} from '@corvantile/game-lol/live-companion/lc-team';
import { block, box, chip, face, inWords, percent, picture, spellIcons } from './pieces';

export function teams({ alliesTeam, enemiesTeam, bans, benchChampions, player }: LcState) {
  const rows = (team: LcTeamMember[]) => team.map((member) => memberRow(member, player.riotId));
  return [
    block('lc-allies', 'Your team', rows(alliesTeam)),
    block('lc-enemies', 'Enemy team', rows(enemiesTeam)),
    block(
      'lc-bans',
      'Bans',
      [...bans.allies, ...bans.enemies].map(({ slug }) => face(slug)),
    ),
    block(
      'lc-bench',
      'Bench',
      benchChampions?.map(({ championSlug, aramStats }) => chip([championSlug], percent(aramStats?.winRate))),
    ),
  ];
}

function memberRow({ summoner, champion }: LcTeamMember, ownRiotId: string | null): HTMLElement {
  // 'UNKNOWN' counts as no role, so the name then stands without a role icon.
  const role = summoner?.role === 'UNKNOWN' ? undefined : summoner?.role;
  const row = box(
    'member',
    face(champion?.slug),
    spellIcons(summoner?.spells),
    box(
      'who',
      box('name', role && picture('icon', rolenameIcon(role), role), summoner?.gameName || 'Hidden player'),
      box('note', champion ? describeChampion(champion) : summoner?.picking && 'Picking…'),
    ),
    counterPicks(champion),
    rank(summoner?.player),
  );
  // A member without a summoner gives undefined here, which strictly equals neither a string nor
  // null, so such a row is not marked as the player's own.
  row.classList.toggle('own', summoner?.riotId === ownRiotId);
  return row;
}

function describeChampion({ staticData, dynamicData }: LcMemberChampion): string {
  // ARAM stats win over Rift stats when both exist. A win rate that is missing or 0 leaves just
  // the champion's name.
  const winRate = (dynamicData?.aramStats ?? dynamicData?.riftStats)?.winRate;
  return winRate ? `${staticData.name} · wins ${percent(winRate)}` : `${staticData.name}`;
}

function counterPicks(champion: LcTeamMember['champion']) {
  const picks = champion?.dynamicData?.counterPicks;
  // `!!` makes the result false, not 0 or undefined, when there are no picks.
  return (
    !!picks?.length &&
    box('counters', box('note', 'Beaten by'), ...picks.map((pick) => face(pick.matchupSlug)))
  );
}

function rank(stats: LcSummonerStats | undefined) {
  const solo = stats?.queuesStats?.find(({ virtualQueue }) => virtualQueue === 'RANKED_SOLO');
  // No stats at all gives undefined, and so no rank element. Stats without a solo queue tier give
  // 'Unranked'.
  if (!solo?.rank?.tier) return stats && box('rank note tier', 'Unranked');
  const { tier, division } = solo.rank;
  // `trim` removes the space that a missing division would leave behind the tier.
  const name = box('tier', `${inWords(tier)} ${division ?? ''}`.trim());
  name.style.color = `var(--lol-tier-${tier.toLowerCase()})`;
  return box(
    'rank',
    picture('emblem', summonerTierImage(tier), tier),
    box('', name, box('note', `${solo.wins} W · ${solo.losses} L`)),
  );
}

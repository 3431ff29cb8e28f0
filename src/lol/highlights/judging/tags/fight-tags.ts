import type { HighlightTagSlug as Tag } from '@corvantile/game-lol/highlights/tags';
import { isChampionKillEvent, type LiveGameEvent } from '@corvantile/game-lol/live-data/game-events';
import type { MatchFacts } from '../match-facts';
import { isActiveSummonerAssist, tagsWhere } from './event-tags';

/** Flags, since a player can have several roles in one clip. */
const EventRole = { NONE: 0, KILLER: 1, VICTIM: 2, ASSIST: 4 } as const;

const MASTER_ASSISTS = 3;

/** The shape of a fight, from all champion kills of the clip, with the player or without. */
export function fightTags(events: readonly LiveGameEvent[], facts: MatchFacts): Tag[] {
  const { playerName } = facts;
  const { allies, enemies } = calcParticipants(events, facts);
  const assists = events.filter((event) => isActiveSummonerAssist(event, playerName));
  return tagsWhere({
    'master-assist': assists.length >= MASTER_ASSISTS,
    duel: allies.size === 1 && enemies.size === 1,
    skirmish: allies.size === 2 && enemies.size >= 2,
    teamfight: allies.size >= 3 && enemies.size >= 3,
    // A group catches a lone enemy and loses nobody, or the same befalls the player.
    'pick-off':
      allies.size >= 2 &&
      allies.has(playerName) &&
      !isThereVictims(allies) &&
      enemies.size === 1 &&
      isThereVictims(enemies),
    'picked-off':
      allies.size === 1 &&
      allies.get(playerName) === EventRole.VICTIM &&
      enemies.size >= 2 &&
      !isThereVictims(enemies),
  });
}

/** Roles by name. Turrets and minions are on neither side. */
function calcParticipants(events: readonly LiveGameEvent[], { alliesTeam, enemyTeam }: MatchFacts) {
  const [allies, enemies] = [new Map<string, number>(), new Map<string, number>()];
  const account = (name: string, role: number) => {
    const side = alliesTeam.includes(name) ? allies : enemyTeam.includes(name) ? enemies : undefined;
    side?.set(name, (side.get(name) ?? EventRole.NONE) | role);
  };
  for (const kill of events.filter(isChampionKillEvent)) {
    account(kill.victimGameName, EventRole.VICTIM);
    account(kill.killerGameName, EventRole.KILLER);
    for (const name of kill.assistersGameNames) account(name, EventRole.ASSIST);
  }
  return { allies, enemies };
}

function isThereVictims(side: ReadonlyMap<string, number>): boolean {
  return [...side.values()].some((roles) => (roles & EventRole.VICTIM) !== 0);
}

import {
  getTurretSide,
  isChampionKillEvent,
  isFistBloodEvent,
  isInhibitorKillEvent,
  isMonsterKillEvent,
  isMultikillEvent,
  isTurretKillEvent,
  type LiveGameEvent,
} from './game-events';
import type { TeamSide } from './live-client-data';
import type { LiveActivePlayer, LivePlayer } from './live-game-state';

type Deed = Extract<LiveGameEvent, { assistersGameNames: string[] }>;

const opponentOf = (side: TeamSide): TeamSide => (side === 'ORDER' ? 'CHAOS' : 'ORDER');

/**
 * Gives the players in the game's events the `gameName` by which the rest of the app knows them. The game leaves their
 * tag lines out, and in streamer mode calls them by their champions, so a name may fit several. With two teams, the
 * others in the event tell whose deed it was. What is still in doubt is the user's.
 */
export function unmaskEvents(
  events: readonly LiveGameEvent[],
  players: readonly LivePlayer[],
  user: Pick<LiveActivePlayer, 'riotId' | 'teamSide'>,
  hasTwoTeams: boolean,
): LiveGameEvent[] {
  // A record holds hundreds of names, of few players.
  const candidates = new Map<string, LivePlayer[]>();

  function candidatesFor(name: string): LivePlayer[] {
    const known = candidates.get(name);
    if (known) return known;
    const champion = name.toLowerCase();
    const found = players.filter((player) => isNamed(player, name) || player.championName === champion);
    candidates.set(name, found);
    return found;
  }

  function realNameOf(name: string, side?: TeamSide): string {
    const all = candidatesFor(name);
    const onSide = all.filter(({ teamSide }) => teamSide === side);
    const possible = onSide.length > 0 ? onSide : all;
    const named = possible.filter((player) => isNamed(player, name));
    const found = named.length > 0 ? named : possible;
    const player = found.length > 1 ? found.find(({ riotId }) => riotId === user.riotId) : found[0];
    return player?.gameName || name;
  }

  function canBeOf(side: TeamSide, name: string): boolean {
    const found = candidatesFor(name);
    if (found.length > 0) return found.some(({ teamSide }) => teamSide === side);
    return getTurretSide({ turretKilled: name }) !== opponentOf(side);
  }

  function sideOf(deed: Deed): TeamSide | undefined {
    if (!hasTwoTeams) return undefined;
    // Who fought a monster that the enemy then stole is among its assisters too.
    const isStolen = isMonsterKillEvent(deed) && deed.stolen;
    const doers = [deed.killerGameName, ...(isStolen ? [] : deed.assistersGameNames)];
    const possible = (['ORDER', 'CHAOS'] as const).filter(
      (side) => doers.every((name) => canBeOf(side, name)) && canBeOf(opponentOf(side), targetOf(deed)),
    );
    if (possible.length === 1) return possible[0];
    // Where two players with one name have fought each other, the user counts as the winner.
    return possible.length === 2 && isChampionKillEvent(deed) ? user.teamSide : undefined;
  }

  let lastKill = { name: '', realName: '' };
  return events.map((event) => {
    const { name, realName } = lastKill;
    // These two repeat the killer of the kill before them.
    if (isFistBloodEvent(event))
      return event.recipient === name.toLowerCase() ? { ...event, recipient: realName.toLowerCase() } : event;
    if (isMultikillEvent(event))
      return event.killerGameName === name ? { ...event, killerGameName: realName } : event;

    const side = sideOf(event);
    const killerGameName = realNameOf(event.killerGameName, side);
    const assistersGameNames = event.assistersGameNames.map((assister) => realNameOf(assister, side));
    if (!isChampionKillEvent(event)) return { ...event, killerGameName, assistersGameNames };
    lastKill = { name: event.killerGameName, realName: killerGameName };
    const victimGameName = realNameOf(event.victimGameName, side && opponentOf(side));
    return { ...event, killerGameName, assistersGameNames, victimGameName };
  });
}

function isNamed({ riotId, gameName }: LivePlayer, name: string): boolean {
  return name !== '' && [gameName, riotId, riotId.split('#')[0]].includes(name);
}

function targetOf(deed: Deed): string {
  if (isChampionKillEvent(deed)) return deed.victimGameName;
  if (isTurretKillEvent(deed)) return deed.turretKilled;
  return isInhibitorKillEvent(deed) ? deed.inhibKilled : '';
}

/*
 * Carries what the client says of the user himself into `player`: first his Riot ID, region and
 * role, then his champion. A change raises a flag and clears the data that belonged to the old
 * role or champion. The champion is looked up by `player.riotId`, so the identity has to be
 * settled before it.
 */
import type { LcuState, LcuTeamMember } from '@corvantile/game-lol/client/lcu-state';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { getSummonerFromList, getTeamMemberByRiotId, isSameSlug } from './member-lookups';
import type { LcSession } from './session';

export function processObservableSummoner({ state: { player }, flags }: LcSession, client: LcuState): void {
  if (!client.observableSummoner) return;
  // An empty Riot ID keeps the last known one, hence `||`. The region gives way only when it is
  // null or undefined.
  const riotId = client.observableSummoner.riotId || player.riotId;
  const region = client.observableSummoner.region ?? player.summonerRegion;
  if (riotId !== player.riotId || region !== player.summonerRegion) flags.add('playerInfoChanged');
  player.riotId = riotId;
  player.summonerRegion = region;

  const role = getSummonerFromList(riotId, client.allies)?.role;
  // A user who is not among the allies, or has no role there, keeps his last role and the picks
  // made for it.
  if (!role || role === player.role) return;
  player.role = role;
  flushRoleBasedObservableSummonerData(player);
  flags.add('playerRoleChanged');
}

/** Call it after the allies are converted. A player who takes back an announced champion keeps it, and its builds. */
export function processObservableSummonerChampion({ state, flags }: LcSession, client: LcuState): void {
  const { player } = state;
  const champion =
    getTeamMemberByRiotId(state.alliesTeam, player.riotId)?.champion ??
    unknownChampionOf(getSummonerFromList(player.riotId, client.allies));
  if (!champion) return;
  // The plain comparison covers two null slugs, which `isSameSlug` calls different. Without it, a
  // champion known by id alone would count as changed on every pass, and its builds would be
  // cleared each time.
  const hasSameSlug = champion.slug === player.championSlug || isSameSlug(champion.slug, player.championSlug);
  if (champion.id === player.championId && hasSameSlug) return;
  player.championId = champion.id;
  player.championSlug = champion.slug;
  flushChampionBasedObservableSummonerData(player);
  state.matchupInsights = null;
  flags.add('playerChampionChanged');
}

/** On a patch day the content may lack a champion. The last one's advice would be wrong; the game knows the slug. */
function unknownChampionOf(member: LcuTeamMember | undefined) {
  // An id of 0 means no champion, so `||` passes over it: a locked or selected champion comes
  // first, then a hovered one, then null.
  const id = member?.selectedChampion || member?.pickingChampion || null;
  const slug = member?.selectedChampionSlug ?? null;
  return id || slug ? { id, slug } : null;
}

function flushChampionBasedObservableSummonerData(player: LcPlayer): void {
  player.defaultBuilds = null;
  player.buildOptions = null;
  player.importedBuild = null;
  player.playingAgainst = null;
  player.championCombos = null;
  player.gamePlan = null;
}

function flushRoleBasedObservableSummonerData(player: LcPlayer): void {
  player.skillToFocus = null;
  player.metaPick = null;
  player.pocketPick = null;
  player.performancePick = null;
  player.poorPerformanceBan = null;
  player.roleBan = null;
}

/*
 * Carries bans and bench champions from the client's state into the session's, and raises a flag
 * only when they differ from the last ones converted. The raw values are kept on the session for
 * that comparison, as the state holds looked-up champions instead.
 */
import { isDeepEqual } from '@corvantile/corv-shared/common/utils/deep-equal';
import type { LcuState } from '@corvantile/game-lol/client/lcu-state';
import { lookUp } from '@corvantile/game-lol/rules/content';
import type { LcSession } from './session';
import type { ChampionsById } from './team-members';

export function processBans(session: LcSession, { bans }: LcuState, champions: ChampionsById): void {
  // Without champions nothing is remembered either, so the same bans are converted once the
  // dictionary is there.
  if (!champions || isDeepEqual(bans, session.bans)) return;
  session.bans = bans;
  session.state.bans = { allies: lookUp(bans.allies, champions), enemies: lookUp(bans.enemies, champions) };
  session.flags.add('bansChanged');
}

export function processBenchChampions(
  session: LcSession,
  { benchChampions }: LcuState,
  champions: ChampionsById,
): void {
  if (!champions || !benchChampions || isDeepEqual(benchChampions, session.benchChampions)) return;
  session.benchChampions = benchChampions;
  session.state.benchChampions = lookUp(benchChampions, champions).flatMap(({ slug }) =>
    slug ? { championSlug: slug, aramStats: session.aramChampions.get(slug) ?? null } : [],
  );
  session.flags.add('benchChampionsChanged');
}

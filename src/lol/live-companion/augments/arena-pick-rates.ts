import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { ArenaAugmentPickRate } from '@corvantile/game-lol/live-companion/augment-offers';
import type { ArenaAugment } from '@corvantile/game-lol/rules/builds/arena-augments';
import { formatPrismaticItem } from '@corvantile/game-lol/rules/builds/build-options';
import { calcPickRate } from '@corvantile/game-lol/rules/builds/build-stats';
import type { LcDesktopBuild } from '@corvantile/game-lol/rules/builds/lc-builds';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { CommonGameItem } from '@corvantile/game-lol/rules/items/items';
import { getLogger, LolLoggingCategory } from '../../logging';

const logger = getLogger(LolLoggingCategory.LolLcArenaAugmentsServiceImpl);

/** In percent: an augment that no build lists is picked by hardly anybody. */
const UNLISTED_PICK_RATE = 0.9;

/** A prismatic item is picked as often as the build that it is the core of. */
export function itemPickRates(
  builds: readonly LcDesktopBuild[],
  itemsByRiotId: Dict<CommonGameItem>,
): ArenaAugmentPickRate[] {
  return builds.flatMap((build) => {
    const item = formatPrismaticItem(build, itemsByRiotId);
    const pickRate = calcPickRate(build.stats?.matchCount, build.stats?.totalMatches);
    return item && pickRate ? { isPrismaticItem: true, riotId: item.riotId, name: item.name, pickRate } : [];
  });
}

/** For each augment, the mean over all rounds of all builds that list it. */
export function augmentPickRates(
  builds: readonly LcDesktopBuild[],
  augments: readonly ArenaAugment[],
): ArenaAugmentPickRate[] {
  const listed = builds
    .flatMap(({ augmentOptions }) => augmentOptions ?? [])
    .flatMap((round) => round?.augments ?? []);
  const totals = new Map<number, { sum: number; count: number }>();
  for (const { id, pickRate } of listed.filter(isDef)) {
    const { sum = 0, count = 0 } = totals.get(id) ?? {};
    if (pickRate) totals.set(id, { sum: sum + pickRate, count: count + 1 });
    else logger.error('prepareAugmentsPickRates: no pick rate', { id });
  }
  return augments.map(({ id, name }) => {
    const total = totals.get(id);
    return {
      isPrismaticItem: false,
      riotId: id,
      name,
      pickRate: total ? total.sum / total.count : UNLISTED_PICK_RATE,
    };
  });
}

/*
 * Checks how builds from the backend and from the editors are brought into one form and grouped by
 * game mode. The fixtures give complete builds, and each test overrides just the fields that it is
 * about. The ids then show which builds came through and in what order.
 */
import { expect, test } from 'vitest';
import type { ChampionBuildFragment } from '../../api/dynamic/operations.generated';
import type { LolChampionCustomBuildFragment } from '../../api/static/operations.generated';
import { backendBuild, customBuild, ITEMS, PERKS, SPELLS } from './builds.fixture';
import {
  type LcDesktopBuild,
  mapChampionBuildsForAllRoles,
  mapChampionCustomBuildToLcDesktopBuild,
} from './lc-builds';

/**
 * Mirrors what the backend returns under one alias: a default build with the given id, and the
 * further options beside it.
 */
const entry = (id: number, ...options: ChampionBuildFragment[]) => ({
  activeFilters: null,
  build: backendBuild({ id }),
  buildsOptions: { options },
});
const idsOf = (builds: LcDesktopBuild[]) => builds.map(({ id }) => id);

test("an editors' build takes the form that an import needs", () => {
  // The keys Q, W, E, Q, R become 1, 2, 3, 1, 4. The spell and the item without an id are gone,
  // and of the three stages just Core is left.
  expect(mapChampionCustomBuildToLcDesktopBuild(customBuild(), SPELLS)).toEqual(
    backendBuild({
      id: expect.stringMatching('^ahri-burst$'),
      type: 'RECOMMENDED',
      patch: '16.1',
      items: [{ type: 'Core', items: [3], slots: null, timeToTarget: 900 }],
      skillOrder: [1, 2, 3, 1, 4],
      spells: [4, 14],
      stats: null,
    }),
  );
});

// Each row spoils one field of a build that would otherwise pass. Role and skill keys are
// case-sensitive, so 'mid' and 'q' are enough to have the build dropped.
test.each<Partial<LolChampionCustomBuildFragment>>([
  { role: 'mid' },
  { skillOrder: ['Q', 'q'] },
  { skillOrder: null },
  { spells: null },
  { perks: [] },
])("an editors' build with %j is dropped", (flaw) => {
  expect(mapChampionCustomBuildToLcDesktopBuild(customBuild(flaw), SPELLS)).toBeNull();
});

test("builds are grouped by mode, and the editors' follow those for Summoner's Rift", () => {
  const lol = {
    topBuildOptions: entry(1, backendBuild({ id: 11, type: 'MATCHUP_SPECIFIC' })),
    jungleBuildOptions: entry(2, backendBuild({ id: 21 })),
    midBuildOptions: { activeFilters: null, build: null, buildsOptions: null },
    aramBuildOption: entry(3, backendBuild({ id: 31 })),
    nexusBlitzJungleBuildOptions: entry(4),
    nexusBlitzAdcBuildOptions: entry(5),
  };
  // The first editors' build has no slug, hence no id to go by, and must not appear in any group.
  const builds = mapChampionBuildsForAllRoles(
    { championSlug: 'ahri', data: { lol } },
    [customBuild({ slug: null }), customBuild()],
    SPELLS,
    PERKS,
    ITEMS,
  );

  const runesPath = {
    keystone: { name: 'Perk 11', riotId: '11' },
    secondary: { name: 'Perk 20', riotId: '20' },
  };
  // The order comes from the list of aliases in the code, not from the keys of `lol`: jungle (2)
  // precedes top (1). The empty mid entry adds nothing.
  expect(idsOf(builds.summonersRiftBuilds.defaultBuilds)).toEqual([2, 1, 'ahri-burst']);
  // Item 3 is what the fixture lists as FirstCore. The editors' build has no such list after its
  // conversion, so its `mythicItem` is null.
  expect(builds.summonersRiftBuilds.buildOptions).toMatchObject([
    { id: 21, runesPath, mythicItem: { riotId: 3, name: 'Staff' } },
    { id: 11, runesPath: null, mythicItem: null },
    { id: 'ahri-burst', runesPath, mythicItem: null },
  ]);
  // The comparison is exact here: options outside Summoner's Rift must not gain `runesPath` or
  // `mythicItem`.
  expect(builds.aramBuilds).toEqual({
    defaultBuilds: [backendBuild({ id: 3 })],
    buildOptions: [backendBuild({ id: 31 })],
  });
  expect(idsOf(builds.nexusBlitzBuilds.defaultBuilds)).toEqual([5, 4]);
  expect(builds.arenaBuilds).toEqual({ defaultBuilds: [], buildOptions: [] });
});

test("the backend's builds are offered when the content store didn't answer", () => {
  const data = { lol: { midBuildOptions: entry(1, backendBuild({ id: 2 })) } };
  // Without the dictionaries the options are still returned; just the two looked-up fields are
  // null.
  const builds = mapChampionBuildsForAllRoles({ championSlug: 'ahri', data }, null, null, null, null);
  expect(builds.summonersRiftBuilds.buildOptions).toMatchObject([
    { id: 2, runesPath: null, mythicItem: null },
  ]);
});

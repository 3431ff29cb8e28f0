/*
 * Answers the content store's queries, one resolver per content type. Most hand a function to
 * contents, so the records are built when asked for and not when the resolvers are made. Entries
 * that belong to a game set are repeated for each served set by inEverySet, the others are listed
 * once.
 */
import { DAY } from '@corvantile/corv-shared/common/consts/time';
import { Difficulty } from '@corvantile/game-tft/types/compositions';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { contents } from '../../backends/content-store';
import type { Resolvers } from '../../backends/graphql-backends';
import type { TftDataSet } from '../data-set/data-set';
import { OVERRIDE_QUEUE_ID, OVERRIDE_SET, PATCHES, SERVED_SETS, SETS_BY_VERSION } from '../data-set/patches';
import { PLAY_STYLES } from '../data-set/play-styles';
import { BADGES } from '../data-set/players';
import { SUMMONED_UNIT, SYNERGIES } from '../data-set/synergies';
import { augmentRecord, championRecord, itemRecord, synergyRecord, withId } from './static-records';

/**
 * Two served sets and 60 entries give 120 records, set by set. The index starts at 0 again in each
 * set, so an entry has the same index in all of them. The list is passed as a function to put off
 * reading the data set until then.
 */
function inEverySet<Entry>(
  list: () => readonly Entry[],
  recordOf: (entry: Entry, gameSet: GameSet, index: number) => object,
) {
  return contents(() =>
    SERVED_SETS.flatMap((gameSet) => list().map((entry, index) => recordOf(entry, gameSet, index))),
  );
}

/** The content store. `data` is asked at each request, so that the set can be exchanged. */
export function staticResolvers(data: () => TftDataSet, cdnUrl: string): Resolvers {
  // Only champions, items, augments and abilities come from data. Patches, synergies, badges and
  // play styles are constants, so exchanging the data set leaves them as they are. A badge's
  // priority is its place in the list, counted from 1.
  return {
    queryAppSettingsV1Contents: contents(() => [{ gameSetsMapping: SETS_BY_VERSION }]),
    queryGameSetOverridesV1Contents: contents(() => [{ set: OVERRIDE_SET, id: OVERRIDE_QUEUE_ID }]),
    queryPatchesContents: contents(() =>
      PATCHES.map((patch) => {
        // Rounds down to the start of the current UTC day before going back whole days. At 15:00
        // UTC, a patch with daysAgo 2 is dated 00:00 UTC two days before, so release dates move
        // along with the clock.
        const midnight = (Math.floor(Date.now() / DAY) - patch.daysAgo) * DAY;
        return { ...patch, releaseDate: new Date(midnight).toISOString() };
      }),
    ),

    queryChampionsV1Contents: inEverySet(
      () => data().champions,
      (champion, gameSet, index) => championRecord(champion, gameSet, index, cdnUrl),
    ),
    queryGameItemsV1Contents: inEverySet(() => data().items, itemRecord),
    queryHextechAugmentsContents: inEverySet(() => data().augments, augmentRecord),
    querySynergiesV1Contents: inEverySet(() => SYNERGIES, synergyRecord),
    queryChampionsSummonedUnitsV1Contents: contents(() => [withId(SUMMONED_UNIT)]),
    queryBadgesV1Contents: contents(() =>
      BADGES.map((badge, index) => ({ ...badge, priority: index + 1, category: 'habit' })),
    ),
    queryTeamCompTagsV1Contents: contents(() =>
      PLAY_STYLES.map((style) => ({ ...style, isAllowedInPublicComps: true })),
    ),

    // The app asks for these and reads none.
    queryChampionAbilitiesV1Contents: inEverySet(
      () => data().champions.flatMap(({ ability }) => ability ?? []),
      (ability, gameSet) => ({ ...withId(ability), gameSet }),
    ),
    queryTeamCompDifficultyV1Contents: contents(() =>
      Object.entries(Difficulty).map(([name, slug]) => ({ name, slug, isAllowedInPublicComps: true })),
    ),
    queryGameItemCategoryV1Contents: contents(() => []),
    queryGameStagesV1Contents: contents(() => []),
  };
}

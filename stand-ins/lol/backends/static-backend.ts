/*
 * Maps the names of the content store's queries to lists of records. Champions, items, runes and
 * augments come from the data set that `data` returns, and the record functions give them the
 * store's form. The helpers at the end add what needs more than one record, such as matchups, tier
 * list picks and a second search for spells.
 */
import { DefaultRoleNames } from '@corvantile/game-lol/types/roles';
import { contents } from '../../backends/content-store';
import type { Resolvers } from '../../backends/graphql-backends';
import { count } from '../../backends/invented-figures';
import { buildsOf } from '../data-set/builds';
import { type Champion, CHAMPIONS } from '../data-set/champions';
import type { LolDataSet } from '../data-set/data-set';
import { adviceAgainst, matchupTips } from '../data-set/guides';
import { GENERAL_HIGHLIGHT_TEXTS, HIGHLIGHT_TEXTS } from '../data-set/highlight-texts';
import { OWN_PLAYER } from '../data-set/players';
import { SPELLS } from '../data-set/spells';
import {
  abilityRecord,
  championRecord,
  comboRecords,
  customBuildRecord,
  DIFFICULTIES,
  gamePlanRecords,
  itemRecord,
  named,
  runeRecord,
  spellRecord,
} from './static-records';

/**
 * Shared by the champion tiers and the tier list picks, so that both speak of the same skill
 * level.
 */
const SKILL_LEVEL = 'low-elo';

/** The content store. `data` is asked at each request, so that the set can be exchanged. */
export function staticResolvers(data: () => LolDataSet): Resolvers {
  // `flatMap` lets `recordsOf` return one record or a list: a champion with two roles can give two
  // game plans, and an empty list leaves the champion out. `data()` is called inside the function
  // given to `contents`, not here, or the first set would be kept for good.
  const perChampion = (recordsOf: (champion: Champion) => object | object[]) =>
    contents(() => data().champions.flatMap(recordsOf));
  // A single text of each kind serves as both intro and body in the placeholder record.
  const { positive, negative } = GENERAL_HIGHLIGHT_TEXTS;
  // Spells, highlight texts, the expert guide, the tier list picks and the player's side of
  // matchups come from fixed lists, so another data set doesn't change them. The ARAM balance
  // moves in steps of five: a drawn -2 becomes -10. In the ARAM champion augments a champion who
  // is not a mage still has a record, with an empty list.
  return {
    queryChampionsV1Contents: perChampion(championRecord),
    queryChampionsAbilitiesV1Contents: perChampion(({ abilities }) => abilities.map(abilityRecord)),
    queryChampionCombosV1Contents: perChampion(comboRecords),
    queryChampionsRoleDataV1Contents: perChampion(gamePlanRecords),
    queryChampionsMatchupsV1Contents: perChampion(matchupsAgainst),
    queryChampionsWinLaneAdvicesV1Contents: perChampion((champion) => ({
      championSlug: champion.slug,
      roles: champion.roles,
      advices: adviceAgainst(champion).map((text) => ({ text })),
    })),
    // Editors write builds for champions that have no statistics yet; the others have only a draft.
    queryChampionsBuildsV1Contents: perChampion((champion) => ({
      ...customBuildRecord(champion, buildsOf(champion).usual),
      isPublished: champion.tier === null,
    })),
    queryChampionTiersV1Contents: perChampion(({ slug, roles, tier }) => ({
      slug,
      riftTiers: roles.map((role) => ({ role, tier, skillLevel: SKILL_LEVEL })),
    })),
    queryChampionsAramBalanceV1Contents: perChampion(({ slug }) => ({
      championSlug: slug,
      damageDealt: 5 * count(`${slug} dealt`, -2, 2),
      damageReceived: 5 * count(`${slug} received`, -2, 2),
    })),
    queryLolChampionsExpertGuidesContents: contents(() => [
      {
        championSlug: OWN_PLAYER.champion.slug,
        championRoles: [OWN_PLAYER.role],
        difficulty: [DIFFICULTIES.hard],
      },
    ]),
    queryTierListContentV1Contents: contents(() => [{ riftInfographics: DefaultRoleNames.map(metaPickOf) }]),

    queryGameItemsV1Contents: contents(() => data().items.map(itemRecord)),
    queryAppSettingsV1Contents: contents(() => [
      {
        gameOverlayCoreItems: [named('legendary'), named('mythic')],
        gameOverlayItemsShowNotifications: [named('legendary'), named('mythic')],
      },
    ]),
    queryRunesV1Contents: contents(() => data().runes.map(runeRecord)),
    querySummonersSpellsV1Contents: spellContents,

    queryChampionsAugmentsV1Contents: contents(() => data().augments),
    // In Mayhem's records `tier` is the rarity, and `rarity` the tier.
    queryAramAugmentsContents: contents(() =>
      data().augments.map((augment) => ({ ...augment, tier: augment.rarity, rarity: augment.tier })),
    ),
    queryAramChampionAugmentsContents: perChampion((champion) => ({
      championSlug: champion.slug,
      augments: data()
        .augments.filter(({ tierForMages }) => tierForMages && champion.class === 'mage')
        .map(({ riotId, tierForMages }) => ({ augmentRiotId: riotId, ranking: [tierForMages] })),
    })),

    queryHighlightsDescriptiveTextV1Contents: contents(() =>
      Object.entries(HIGHLIGHT_TEXTS).map(([tag, [intro, body]]) => ({
        tag,
        intros: [{ text: intro }],
        bodies: [{ body }],
      })),
    ),
    queryDescriptiveTextPlaceholderV1Contents: contents(() => [
      {
        positiveIntros: [positive],
        positiveBodies: [positive],
        negativeIntros: [negative],
        negativeBodies: [negative],
      },
    ]),
  };
}

/**
 * Made once for the module, as the spells are not part of the exchangeable set.
 */
const allSpells = contents(() => SPELLS.map(spellRecord));

/** The game has two ids for a spell, 4 and `SummonerFlash`, and the app filters `riotId` by either. */
function spellContents(list: Parameters<typeof allSpells>[0]) {
  // The filter is tried as it came, which finds a spell asked for by its number.
  const found = allSpells(list);
  // With no hit the same filter is tried on `slug`, which finds `SummonerFlash`. `replace` with a
  // text changes the first occurrence alone, so a filter that names `riotId` twice is not fully
  // rewritten. If this search fails too, the empty list is the answer.
  return found.length > 0
    ? found
    : allSpells({ ...list, filter: list.filter?.replace('/riotId/', '/slug/') });
}

function matchupsAgainst(enemy: Champion) {
  // Just the enemy's first role is used, for both sides of the matchup.
  const [role] = enemy.roles;
  // A player's champion qualifies when that role is anywhere among its roles. An enemy with no one
  // else in the role gives an empty list, which `perChampion` flattens away. The tips are joined
  // into one text with a line for each.
  return CHAMPIONS.filter((own) => own !== enemy && own.roles.includes(role)).map((own) => ({
    playerChampion: own.slug,
    role,
    enemyChampion: enemy.slug,
    enemyRole: role,
    matchupTips: matchupTips(own, enemy).join('\n'),
  }));
}

function metaPickOf(role: Champion['roles'][number]) {
  // Takes the last champion in the list that has a tier and plays the role, so the order of
  // `CHAMPIONS` decides the pick. Without such a champion the slug is undefined.
  return {
    role,
    skillLevel: SKILL_LEVEL,
    championSlug: CHAMPIONS.findLast(({ roles, tier }) => tier && roles.includes(role))?.slug,
  };
}

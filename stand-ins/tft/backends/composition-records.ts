/*
 * Turns a composition of the data set into the records that the dynamic backend serves: the
 * composition itself, with a guide if it has one, and its measured statistics. Both rely on the
 * order of the team: the first champion is the carry, the second the tank, and the last ones are
 * those that substitutes replace. Figures that the data set lacks are invented from a text that
 * contains the slug.
 */
import type { TftCompositionState } from '@corvantile/game-tft/api/dynamic/enums.generated';
import { getStringByGameSet } from '@corvantile/game-tft/rules/game-sets';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { count, figure } from '../../backends/invented-figures';
import { type Champion, CHAMPIONS } from '../data-set/champions';
import type { Composition } from '../data-set/compositions';
import { ITEMS } from '../data-set/items';
import { CURRENT_PATCH } from '../data-set/patches';
import { formationOf, substitutesFor, traitsOf } from './teams';

export function compositionRecord(
  composition: Composition,
  set: GameSet,
  state: TftCompositionState,
  cdnUrl: string,
) {
  // A whenToMake of null marks a composition without a guide: description and guide are then null
  // as well, and hasGuide is false.
  const { slug, team, whenToMake } = composition;
  const [carry, tank] = team;
  return {
    ...composition,
    id: `composition-${slug}`,
    description:
      whenToMake &&
      `${carry?.name} deals the damage while ${tank?.name} holds the front. Give them their items first, and keep ${carry?.name} away from the enemy's Shades.`,
    set: getStringByGameSet(set),
    patch: CURRENT_PATCH,
    playstyle: composition.playStyle,
    state,
    isExported: true,
    rating: count(`${slug} rating`, 3, 240),
    userVote: 'TFT_COMPOSITION_VOTE_NONE',
    createdAt: '2026-01-05T09:00:00Z',
    updatedAt: '2026-01-12T09:00:00Z',
    formation: formationOf(team, set),
    hasGuide: whenToMake !== null,
    guide: whenToMake && guideOf(composition, set, cdnUrl),
  };
}

/** The team before its dear champions can be had: others stand in for them. */
function teamUpTo(team: readonly Champion[], cost: number, size: number): Champion[] {
  // The team's own champions stand first, so a substitute is taken only where too few of them are
  // cheap enough. With a cost of 2 and a size of 4, a team with three such champions gets one
  // substitute. The result is shorter than size if both run out.
  return [...team, ...substitutesFor(team, CHAMPIONS)]
    .filter((champion) => champion.cost <= cost)
    .slice(0, size);
}

function guideOf({ slug, team, whenToMake, augments }: Composition, set: GameSet, cdnUrl: string) {
  // Early means four champions of cost 2 at most, mid six of cost 3 at most.
  const [early, mid] = [teamUpTo(team, 2, 4), teamUpTo(team, 3, 6)];
  const carry = team[0]!;
  const substitutes = substitutesFor(team, CHAMPIONS);
  // A component needed for two items appears twice here; the carousel removes such repeats before
  // it takes four.
  const components = carry.items.flatMap(({ buildsFrom }) => buildsFrom);
  // Alternatives share the first component of the carry's first item. Emblems and items the carry
  // already has are left out, and a carry without items gets none.
  const otherItems = ITEMS.filter(
    (item) => !item.grants && !carry.items.includes(item) && item.buildsFrom.includes(components[0]!),
  );
  return {
    compositionId: `composition-${slug}`,
    whenToMake,
    carousel: { items: [...new Set(components)].slice(0, 4) },
    augments: { augments },
    alternatives: {
      champions: team.slice(-2).map((base, index) => ({ base: [base], alternative: [substitutes[index]] })),
      items: [{ champion: carry, items: otherItems.slice(0, 3) }],
    },
    early: {
      advice: `Let ${early[0]?.name} hold the first items.\nBuy pairs, and do not roll before you have 50 gold.`,
      formation: formationOf(early, set, 'early'),
    },
    mid: {
      advice: `Reach level 6 at 3-2 and bring ${mid[0]?.name} to two stars.\nIf you fall below 50 health, roll until your front row holds.`,
      formation: formationOf(mid, set, 'mid'),
    },
    video: {
      previewURL: `${cdnUrl}/assets/tft/images/champions/thumbnail/${set}/${carry.slug}.png`,
      videoURL: `${cdnUrl}/assets/common/video/${slug}.mp4`,
    },
  };
}

/** `rank` is the composition's place in the list, from 0. */
export function statisticsRecord({ slug, team, tier }: Composition, set: GameSet, rank: number) {
  // The place worsens by 0.27 per rank and starts again after five: rank 2 gives 3.6 + 0.54 =
  // 4.14, rank 5 is back at 3.6, each plus a few invented hundredths. At 4.14 the win rate below
  // is 0.125 + 0.36 * 0.09 = 0.157.
  const avgPlace = 3.6 + 0.27 * (rank % 5) + figure(`${slug} place`, 0, 9) / 100;
  const traits = traitsOf(team);
  // A positive difference means a worse place than the team's own, a negative one a better place.
  const variation = (members: Champion[], difference: number) => ({
    avgPlace: avgPlace + difference,
    traits: traitsOf(members),
    formation: formationOf(members, set),
  });
  // Three substitutes at most, so at most three variations per level. Level 8 keeps the first
  // seven champions and adds 0.12, 0.27 and 0.42 to the place; level 9 keeps eight and changes it
  // by -0.95, -0.75 and -0.55.
  const substitutes = substitutesFor(team, CHAMPIONS).slice(0, 3);
  return {
    id: `statistics-${slug}`,
    slug: `${slug}-statistics`,
    top2Traits: { trait1Slug: traits[0]?.slug, trait2Slug: traits[1]?.slug },
    tier,
    avgPlace,
    // An average team ends in place 4.5, wins one match of eight and reaches the top four in every second.
    winRate: 0.125 + (4.5 - avgPlace) * 0.09,
    top4Rate: 0.5 + (4.5 - avgPlace) * 0.17,
    pickRate: figure(`${slug} picks`, 15, 85) / 100,
    traits,
    formation: formationOf(team, set),
    details: {
      data: {
        variationLvl8: substitutes.map((other, index) =>
          variation([...team.slice(0, 7), other], 0.12 + 0.15 * index),
        ),
        variationLvl9: substitutes.map((other, index) =>
          variation([...team.slice(0, 8), other], -0.95 + 0.2 * index),
        ),
      },
    },
  };
}

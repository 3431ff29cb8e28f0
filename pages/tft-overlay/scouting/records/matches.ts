/*
 * Reshapes the raw match histories of a lobby's players into lists ready to draw, grouped by Riot
 * ID. Each match goes through one formatter, which hands traits and units to a helper of their own
 * and resolves slugs through the dictionaries of the given set. A slug that the set does not know
 * drops out of its list, and the rest of the match stays. The input is not changed, and nothing is
 * kept between calls.
 */
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import type { Received } from '@corvantile/framework/bridge/remote';
import type { TftProfileMatchFragment } from '@corvantile/game-tft/api/dynamic/operations.generated';
import {
  genSynergyLevelByColor,
  mapSynergyColorToTFTProfileSynergyStyle,
} from '@corvantile/game-tft/format/colors';
import type { TftCompetitorMatchHistory } from '@corvantile/game-tft/match-help/records';
import type { TftAugment } from '@corvantile/game-tft/rules/augments';
import type { TftConnectedChampion } from '@corvantile/game-tft/rules/champions';
import type { TftGameItem } from '@corvantile/game-tft/rules/items/items';
import { sortCompositionChampions } from '@corvantile/game-tft/rules/sorting';
import { genSynergyBonuses, genSynergyColor } from '@corvantile/game-tft/rules/synergies';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import type { SynergyItem } from '@corvantile/kit/tft/records';

type Match = Received<TftProfileMatchFragment>;

export interface FormattedMatch {
  id: string;
  place: number;
  synergies: SynergyItem[];
  champions: (TftConnectedChampion & { carryItems: TftGameItem[] })[];
  hextechAugments: TftAugment[];
}

/** By Riot ID. Where a player has two histories, the later one counts, unless it is empty. */
export function formatCompetitorsMatchHistories(
  entries: Iterable<Received<TftCompetitorMatchHistory>>,
  set: TftStaticData,
): Map<string, FormattedMatch[]> {
  const histories = new Map<string, FormattedMatch[]>();
  for (const { riotId, matchHistoryData: matches } of entries) {
    // An empty history is stored only as a player's first, so that the player still gets a key
    // with an empty list. A later empty one must not wipe matches already found.
    if (!riotId || (!matches?.length && histories.has(riotId))) continue;
    // Replaces the earlier list and does not merge with it. Emptiness was judged on the raw
    // matches, so a later history whose matches are all unusable still leaves an empty list.
    histories.set(riotId, matches?.flatMap((match) => formatMatch(match, set) ?? []) ?? []);
  }
  return histories;
}

function formatMatch(match: Nullable<Match>, set: TftStaticData): FormattedMatch | null {
  // A placement of 0 is refused just like a missing one.
  if (!match?.id || !match.placement) return null;
  return {
    id: match.id,
    place: match.placement,
    synergies: formatMatchSynergies(match.traits, set),
    champions: formatMatchChampions(match.units, set),
    hextechAugments:
      match.augments?.flatMap((augment) => ownValue(set.hextechAugmentsDict, augment?.slug) ?? []) ?? [],
  };
}

/** The strongest first. The style follows from the set's own bonuses; a trait that reached none is left out. */
function formatMatchSynergies(traits: Match['traits'], set: TftStaticData): SynergyItem[] {
  // Null traits go first, because the next step destructures each one.
  return (traits ?? [])
    .filter(isDef)
    .flatMap(({ slug, numUnits }) => {
      const synergy = ownValue(set.connectedSynergiesDict, slug);
      if (!synergy?.description || !synergy.bonuses) return [];
      const reached = genSynergyColor(numUnits, synergy.bonuses);
      // A known count that reaches no bonus drops the trait. A trait whose count is missing stays,
      // and then `color` may be empty. With bonuses at 2, 4 and 6, one unit drops out and five
      // units give silver.
      return reached || !isDef(numUnits) ? { synergy, reached } : [];
    })
    .toSorted((a, b) => genSynergyLevelByColor(b.reached) - genSynergyLevelByColor(a.reached))
    .map(({ synergy: { slug, name, description, bonuses }, reached }) => ({
      slug,
      name,
      description,
      bonuses: genSynergyBonuses(bonuses),
      color: reached && mapSynergyColorToTFTProfileSynergyStyle(reached),
    }));
}

function formatMatchChampions(units: Match['units'], set: TftStaticData): FormattedMatch['champions'] {
  const champions = (units ?? []).filter(isDef).flatMap(({ slug, items }) => {
    const champion = ownValue(set.connectedChampionsDict, slug);
    // Unknown items vanish from the list, while a repeated item stays repeated. The same holds for
    // units: two copies of a champion are two entries, each with its own items.
    const carryItems = items?.flatMap((item) => ownValue(set.gameItemsDict, item) ?? []) ?? [];
    return champion ? { ...champion, carryItems } : [];
  });
  return sortCompositionChampions(champions) ?? [];
}

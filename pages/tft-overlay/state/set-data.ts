// The set that is played, its content and its compositions.

import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import type { TftDynamicData } from '@corvantile/game-tft/set-data/dynamic-data';
import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import type { GameSet } from '@corvantile/game-tft/types/game-set';
import { useStore } from '@corvantile/kit/store/store';
import { getSelectedComposition } from '../compositions/selected-composition';
import { bridge, followedStore, refetchedStore, snapshot } from './bridge';
import { useTftOverlayCommonSettings } from './settings';

/**
 * The event carries the new set itself, so no second request follows it. Null means that the set
 * is not known yet, and readers have to handle that.
 */
const gameSet = followedStore<GameSet | null>({
  first: () => snapshot().dataService.gameSet ?? null,
  getter: () => bridge().dataService.getGameSet(),
  event: Event.TFT_GAME_SET_CHANGED,
  logAs: 'getGameSet',
});

export const useTftGameSet = () => useStore(gameSet);

/**
 * Unlike the game set, this content is not taken from the event, which merely triggers another
 * call of the getter. A failed call is not logged, since there is no `logAs`.
 */
const staticData = refetchedStore<TftStaticData | null>({
  first: () => snapshot().staticDataService.staticData ?? null,
  getter: () => bridge().staticDataService.getStaticData(),
  event: Event.TFT_STATIC_DATA_CHANGED,
  isLarge: true,
});

export const useTftStaticData = () => useStore(staticData);

/**
 * Has its own event, so static and dynamic content refresh independently and a reader may briefly
 * hold one without the other.
 */
const dynamicData = refetchedStore<TftDynamicData | null>({
  first: () => snapshot().dataService.dynamicData ?? null,
  getter: () => bridge().dataService.getDynamicData(),
  event: Event.TFT_DYNAMIC_DATA_CHANGED,
  isLarge: true,
});

export const useTftDynamicData = () => useStore(dynamicData);

/** The composition that the player goes for, which most hints follow. */
export function useSelectedComposition(): TeamComposition | null {
  // Only the slug is stored as the choice. The composition is looked up on each render and so
  // follows newly fetched data.
  const slug = useTftOverlayCommonSettings('selectedTeamCompositionSlug');
  return getSelectedComposition(useTftDynamicData()?.compositionsDictBySlug, slug);
}

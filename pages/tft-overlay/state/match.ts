// What the running match tells, as far as several widgets read it.

import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftItemShopItem } from '@corvantile/game-tft/live-data/records';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useEffect, useEffectEvent, useMemo } from 'react';
import { bridge, followedStore, refetchedStore, snapshot } from './bridge';

/** False on a real PC. What is made of such reports then stays away whole, with its buttons and switches. */
export const hasMatchReports = () => snapshot().hasMatchReports;

const isShopVisible = followedStore<boolean>({
  first: () => true,
  getter: () => bridge().liveDataService.getIsShopVisible(),
  event: Event.TFT_SHOP_VISIBLE_CHANGED,
});

export const useTftShopVisible = () => useStore(isShopVisible);

const offeredItems = followedStore<TftItemShopItem[] | null>({
  first: () => null,
  getter: () => bridge().liveDataService.getItemShopItems(),
  event: Event.TFT_ITEM_SHOP_ITEMS_CHANGED,
});

/** What the game offers in the place of its champion shop. */
export function useItemOffer(): TftItemShopItem[] | null {
  const items = useStore(offeredItems);
  return useTftShopVisible() ? null : items;
}

const round = createStore<string | null>({
  first: () => null,
  follow: ({ on, set }) => void on(Event.TFT_ROUND_REACHED, set),
});

/** Such as "2-2". It has no getter, so its first reader must be mounted from the page's start. */
export const useTftRoundReached = () => useStore(round);

const liveAugments = refetchedStore({
  first() {
    const { augments, augmentsRaw, augmentsSelectionRoundNumber, pickedAugments } =
      snapshot().liveDataService;
    return {
      liveAugmentsData: augments,
      liveAugmentsRawData: augmentsRaw,
      augmentsSelectionRoundNumber,
      pickedAugments,
    };
  },
  async getter() {
    const service = bridge().liveDataService;
    const [augments, augmentsRaw, augmentsSelectionRoundNumber, pickedAugments] = await Promise.all([
      service.getAugments(),
      service.getAugmentsRaw(),
      service.getAugmentsSelectionRoundNumber(),
      service.getPickedAugments(),
    ]);
    return {
      liveAugmentsData: augments,
      liveAugmentsRawData: augmentsRaw,
      augmentsSelectionRoundNumber,
      pickedAugments,
    };
  },
  event: Event.TFT_AUGMENTS_LIVE_DATA_CHANGED,
});

/** The offer of this moment, and what the player has picked so far. */
export const useTftLiveAugmentsData = () => useStore(liveAugments);

const AUGMENT_SLOTS = [1, 2, 3] as const;

/** The offer slot by slot: the augments that the set knows, and the game's own names, which are empty without one. */
export function useAugmentOffer() {
  const { liveAugmentsData, liveAugmentsRawData, augmentsSelectionRoundNumber } = useStore(liveAugments);
  return useMemo(
    () => ({
      augments: AUGMENT_SLOTS.map((slot) => liveAugmentsData?.[`augment${slot}`]),
      names: AUGMENT_SLOTS.map((slot) => liveAugmentsRawData?.[`augment_${slot}`]?.name ?? ''),
      /** 1 for the match's first offer. */
      number: augmentsSelectionRoundNumber ?? 0,
    }),
    [liveAugmentsData, liveAugmentsRawData, augmentsSelectionRoundNumber],
  );
}

/** Runs when the game begins to offer augments: what covers its cards makes way. The player may open it again. */
export function useOnAugmentOffer(onOffer: () => void): void {
  useOnBegin(useAugmentOffer().names.some(Boolean), onOffer);
}

/** Runs each time that the fact turns true. */
export function useOnBegin(isTrue: boolean, onBegin: () => void): void {
  const begin = useEffectEvent(onBegin);
  useEffect(() => {
    if (isTrue) begin();
  }, [isTrue]);
}

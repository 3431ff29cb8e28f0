import { prefetchImage } from '@corvantile/kit/images/image-cache';
import {
  tftAugmentImage,
  tftChampionIconImage,
  tftChampionThumbnailImage,
  tftGameItemImage,
} from '@corvantile/kit/tft/addresses';
import { useEffect } from 'react';
import { useTftGameSetElectron, useTftStaticDataElectron } from '../state/set-data';

/** Loads the set's pictures as soon as it is known, so that a widget opens whole, in one frame. */
export function PicturePreloader(): null {
  const gameSet = useTftGameSetElectron();
  const staticData = useTftStaticDataElectron();
  useEffect(() => {
    if (!gameSet || !staticData) return;
    const load = (address: typeof tftGameItemImage, slug?: string | null) =>
      slug && prefetchImage(address(gameSet, slug));
    for (const { slug } of staticData.gameItems ?? []) load(tftGameItemImage, slug);
    for (const { slug } of staticData.connectedChampions ?? []) {
      load(tftChampionThumbnailImage, slug);
      load(tftChampionIconImage, slug);
    }
    for (const { imageSlug } of staticData.hextechAugments ?? []) load(tftAugmentImage, imageSlug);
  }, [gameSet, staticData]);
  return null;
}

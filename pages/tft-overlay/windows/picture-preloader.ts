import type { TftStaticData } from '@corvantile/game-tft/set-data/static-data';
import { getImageCache } from '@corvantile/kit/images/image-cache';
import {
  tftAugmentImage,
  tftChampionIconImage,
  tftChampionThumbnailImage,
  tftGameItemImage,
} from '@corvantile/kit/tft/addresses';
import { useEffect } from 'react';
import { useTftGameSet, useTftStaticData } from '../state/set-data';

/** A set has a thousand pictures. All at once would stall the page, and take the line from the match. */
const PICTURES_AT_A_TIME = 4;
const PAUSE_MS = 100;

/** Loads the set's pictures as soon as it is known, so that a widget opens whole, in one frame. */
export function PicturePreloader(): null {
  const gameSet = useTftGameSet();
  const staticData = useTftStaticData();
  useEffect(() => {
    const waiting = gameSet && staticData ? picturesOf(gameSet, staticData) : [];
    void loadInTurns(waiting);
    return () => void waiting.splice(0);
  }, [gameSet, staticData]);
  return null;
}

/** The small ones first, which every widget shows. */
function picturesOf(
  gameSet: string,
  { gameItems, connectedChampions, hextechAugments }: TftStaticData,
): string[] {
  const champions = connectedChampions ?? [];
  return [
    ...champions.map(({ slug }) => tftChampionIconImage(gameSet, slug)),
    ...(gameItems ?? []).map(({ slug }) => tftGameItemImage(gameSet, slug)),
    ...(hextechAugments ?? []).flatMap(({ imageSlug }) =>
      imageSlug ? tftAugmentImage(gameSet, imageSlug) : [],
    ),
    ...champions.map(({ slug }) => tftChampionThumbnailImage(gameSet, slug)),
  ];
}

/** Takes them off the list, and so ends when that is emptied. */
async function loadInTurns(waiting: string[]): Promise<void> {
  while (waiting.length > 0) {
    const images = waiting
      .splice(0, PICTURES_AT_A_TIME)
      .map((address) => getImageCache().cacheImage(address));
    await Promise.all(images.map(untilLoadedOrFailed));
    await new Promise((resume) => setTimeout(resume, PAUSE_MS));
  }
}

function untilLoadedOrFailed(image: HTMLImageElement): Promise<unknown> {
  return new Promise((done) => {
    if (image.complete) done(null);
    for (const type of ['load', 'error']) image.addEventListener(type, done, { once: true });
  });
}

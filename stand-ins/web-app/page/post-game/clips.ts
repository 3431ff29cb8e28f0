import { formatDurationFlex } from '@corvantile/corv-shared/common/format/duration';
import { slugToTagDataMap } from '@corvantile/game-lol/highlights/tags';
import type { VideoHighlightItem } from '@corvantile/game-lol/highlights/video-item';
import { block, box } from '../live-companion/pieces';
import { element } from '../panel';

export function clips(title: string, items: readonly VideoHighlightItem[]): HTMLElement | null {
  return block('pg-clips', title, items.map(clip));
}

function clip({ videoUrl, videoBgUrl, startedAt, tags, description, positivityType }: VideoHighlightItem) {
  return box(
    `clip ${positivityType}`,
    element('video', { src: videoUrl, poster: videoBgUrl, controls: true, preload: 'none' }),
    box('tags', box('when', formatDurationFlex(startedAt)), ...tags.map(tag)),
    box('sentence', description),
  );
}

/** Some tags only steer the choice of the sentence, and have no title. */
function tag(slug: string): HTMLElement | null {
  const known = slugToTagDataMap[slug];
  return known ? box(`tag ${known.type}`, known.title) : null;
}

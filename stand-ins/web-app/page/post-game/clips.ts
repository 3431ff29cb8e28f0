import { formatDurationFlex } from '@corvantile/corv-shared/common/format/duration';
import { slugToTagDataMap } from '@corvantile/game-lol/highlights/tags';
import type { VideoHighlightItem } from '@corvantile/game-lol/highlights/video-item';
import { block, box } from '../live-companion/pieces';
import { element } from '../panel';

export function clips(title: string, items: readonly VideoHighlightItem[]): HTMLElement | null {
  // Stored clips come in the order of their ids.
  return block('pg-clips', title, items.toSorted((a, b) => a.startedAt - b.startedAt).map(clip));
}

function clip({ videoUrl, videoBgUrl, startedAt, tags, description, positivityType }: VideoHighlightItem) {
  return box(
    `clip ${positivityType}`,
    element('video', {
      crossOrigin: 'anonymous',
      src: videoUrl,
      poster: videoBgUrl,
      controls: true,
      preload: 'metadata',
    }),
    box('tags', box('when', formatDurationFlex(startedAt)), ...tags.map(tag)),
    sentence(description),
  );
}

/** Its figures stand between span tags. It holds players' names too, so it is never read as HTML. */
function sentence(description = ''): HTMLElement {
  const parts = description.split(/<\/?span>/);
  return box('sentence', ...parts.map((part, index) => (index % 2 ? element('strong', {}, part) : part)));
}

function tag(slug: string): HTMLElement | null {
  const known = slugToTagDataMap[slug];
  return known ? box(`tag ${known.type}`, known.title) : null;
}

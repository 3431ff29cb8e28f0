/*
 * Turns a token of a markdown text, given as its type and arguments, into a view: a video, a title
 * or a circled word. A type it does not know, or a token without a first argument, yields null and
 * so leaves no trace in the text.
 */
import { validateStrEnumValue } from '@corvantile/corv-shared/common/utils/enums';
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import type { ReactNode } from 'react';
import { cdnVideoSources, Videos, youTubeWatchUrl } from '../video/sources';
import { VideoPlayer } from '../video/video-player';
import { SectionTitle } from './section-title';
import styles from './markdown.module.css';

/**
 * Names that a title token may give as its colour. Any other value is handed on as it stands:
 * 'accent1' becomes '#18BD9B', while 'red' stays 'red'.
 */
const releaseNotesPalette = createDict({
  base4: '#3A3B7C',
  accent1: '#18BD9B',
  accent2: '#E01273',
  action: 'var(--lol-tier-gold)',
  secondary: '#AAABCA',
});

/** The tokens that every markdown text knows. */
export function renderMarkdownElement(type: string, [first, color]: string[]): ReactNode {
  // Drops an empty first argument too, so the cases below can count on a text.
  if (!first) return null;
  switch (type) {
    case 'cdnVideo':
      return drawCdnVideo(first);
    case 'youTubeVideo':
      return <VideoPlayer url={youTubeWatchUrl(first)} className={styles.video} />;
    case 'releaseNotesTitle':
      return (
        <SectionTitle title={first} fontSize={14} color={color && (releaseNotesPalette[color] ?? color)} />
      );
    case 'circled':
      return <span className={styles.circled}>{first}</span>;
    default:
      return null;
  }
}

function drawCdnVideo(slug: string): ReactNode {
  // The slug is free text, so it is checked against the known videos before sources are built from
  // it. An unknown one is logged and draws nothing.
  if (validateStrEnumValue(Videos, slug))
    return <VideoPlayer url={cdnVideoSources(slug)} className={styles.video} />;
  Logger.error('Unknown CDN video slug', slug);
  return null;
}

/*
 * Plays a video either from files or through YouTube, depending on whether the link yields a
 * YouTube id. Both players get the same playback props and one tracker, to which the file player
 * reports start, progress and failure.
 */
import { type CSSProperties, useEffect, useMemo, useRef } from 'react';
import { cx } from '../theme/cx';
import { youTubeIdOf } from './sources';
import { VideoTracker } from './video-tracker';
import { type Playback, YouTubePlayer } from './youtube-player';
import styles from './video-player.module.css';

export interface VideoPlayerProps extends Partial<Playback> {
  /** A file, the same video in several formats, or a YouTube watch page. */
  url: string | readonly string[];
  width?: CSSProperties['width'];
  height?: CSSProperties['height'];
  className?: string;
}

export function VideoPlayer({
  url,
  playing = false,
  controls = true,
  loop = false,
  muted = false,
  width = '100%',
  height = '100%',
  className,
}: VideoPlayerProps) {
  const sources = typeof url === 'string' ? [url] : url;
  // The first address stands for the whole list, as the link that is tracked and as the key. An
  // empty list gives an empty link, which has no YouTube id, so a file player without sources is
  // drawn.
  const link = typeof url === 'string' ? url : (url[0] ?? '');
  // The tracker lives as long as the link stays the same. The players are keyed by that link too,
  // so a new video gets a new tracker and a new element together.
  const tracker = useMemo(() => new VideoTracker(link), [link]);
  const id = youTubeIdOf(link);
  const player = { playing, controls, loop, muted, tracker, style: { width, height } };
  return (
    <div className={cx(styles.frame, className)}>
      {id ? (
        <YouTubePlayer key={link} id={id} {...player} />
      ) : (
        <FilePlayer key={link} sources={sources} {...player} />
      )}
    </div>
  );
}

interface FilePlayerProps extends Playback {
  sources: readonly string[];
  tracker: VideoTracker;
  style: CSSProperties;
}

function FilePlayer({ sources, tracker, playing, ...props }: FilePlayerProps) {
  const ref = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // `playing` is no attribute of the video element, so it is kept out of the spread props and
    // turned into calls after mounting and on each change. A refused `play()` arrives as a
    // rejected promise, which is reported to the tracker.
    if (playing) ref.current?.play().catch((error: unknown) => tracker.crashed(error));
    else ref.current?.pause();
  }, [playing, tracker]);
  return (
    <video
      ref={ref}
      preload="metadata"
      // Each of these would put a window in front of the game.
      controlsList="nofullscreen nodownload noremoteplayback"
      disablePictureInPicture
      onPlaying={() => tracker.started()}
      onTimeUpdate={({ currentTarget: video }) => tracker.progressed(video.currentTime, video.duration)}
      onError={({ target, currentTarget: video }) => {
        // A source that fails is no crash while another is left to try.
        if (target === video) tracker.crashed(video.error);
        else if (target === video.lastElementChild) tracker.crashed('No source could be played');
      }}
      {...props}
    >
      {sources.map((source) => (
        <source key={source} src={source} />
      ))}
    </video>
  );
}

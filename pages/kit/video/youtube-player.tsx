/*
 * Embeds a video in a frame and turns the messages it posts into calls on a tracker. Once the
 * frame has loaded it is greeted with two messages, and a window listener sorts what comes back
 * into errors, starts and positions. The playback flags travel in the frame's address, so changing
 * one alters the address.
 */
import { type CSSProperties, useEffect, useRef } from 'react';
import { YOUTUBE_ORIGIN } from './sources';
import type { VideoTracker } from './video-tracker';

export interface Playback {
  playing: boolean;
  controls: boolean;
  loop: boolean;
  muted: boolean;
}

interface PlayerMessage {
  event?: string;
  info?: { playerState?: number; currentTime?: number; duration?: number } | null;
}

const STATE_PLAYING = 1;

/**
 * YouTube's player in a frame, spoken to by messages. Its usual script stays out: it would run in the page that
 * holds the desktop bridge.
 */
export function YouTubePlayer({
  id,
  tracker,
  style,
  ...playback
}: Playback & { id: string; tracker: VideoTracker; style: CSSProperties }) {
  const ref = useRef<HTMLIFrameElement>(null);
  useEffect(() => {
    // Kept between messages, since one may bring a time without a duration. While it is 0 the
    // tracker counts no marks.
    let duration = 0;
    function hear({ source, origin, data }: MessageEvent): void {
      // The window may receive messages from other senders too, so both the frame's own window and
      // its origin must match.
      if (source !== ref.current?.contentWindow || origin !== YOUTUBE_ORIGIN) return;
      const { event, info } = readMessage(data);
      if (event === 'onError') tracker.crashed(info);
      duration = info?.duration ?? duration;
      if (info?.playerState === STATE_PLAYING) tracker.started();
      if (info?.currentTime !== undefined) tracker.progressed(info.currentTime, duration);
    }
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, [tracker]);

  function greet(): void {
    for (const message of [
      { event: 'listening' },
      { event: 'command', func: 'addEventListener', args: ['onError'] },
    ]) {
      ref.current?.contentWindow?.postMessage(
        JSON.stringify({ ...message, channel: 'widget' }),
        YOUTUBE_ORIGIN,
      );
    }
  }

  return (
    <iframe
      ref={ref}
      src={embedUrl(id, playback)}
      allow="autoplay; encrypted-media"
      sandbox="allow-scripts allow-same-origin"
      style={style}
      onLoad={greet}
    />
  );
}

function readMessage(data: unknown): PlayerMessage {
  try {
    // Spreading turns a parsed null into an empty object, so the caller can destructure the
    // result.
    return { ...(JSON.parse(String(data)) as PlayerMessage) };
  } catch {
    return {};
  }
}

function embedUrl(id: string, { playing, controls, loop, muted }: Playback): string {
  const flags = { autoplay: playing, controls, loop, mute: muted, rel: false, enablejsapi: true };
  const query = new URLSearchParams(Object.entries(flags).map(([name, isOn]) => [name, isOn ? '1' : '0']));
  // The player loops only over a list.
  if (loop) query.set('playlist', id);
  return `${YOUTUBE_ORIGIN}/embed/${encodeURIComponent(id)}?${query}`;
}

/*
 * Keeps the uploaded events for the caller, batch by batch. `batches` shows how the app grouped
 * them, and `events()` flattens them anew at each call, so it includes what has arrived since the
 * last one.
 */
import type { GameDataEvent } from '@corvantile/corv-shared/desktop/events/game-events';
import { jsonBody } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';

export type UploadedEvent = GameDataEvent & { sentAt: number };

const LARGEST_BATCH = 100;

/** Takes the game-data events of signed-in users. */
export async function startUploadEndpoint(context: StandInContext) {
  const site = await context.openSite();
  /** Only those that it accepted, in their order of arrival. */
  const batches: UploadedEvent[][] = [];

  context.env.GAME_EVENTS_UPLOAD_API = site.route('/api/game-data-events', (request) => {
    if (!request.headers.authorization) return new Response('Sign in first', { status: 401 });
    const { events } = jsonBody<{ events: UploadedEvent[] }>(request);
    // A batch of 100 passes. One of 101 is refused whole, and none of its events are kept.
    if (events.length > LARGEST_BATCH) return new Response('Too many events', { status: 413 });
    batches.push(events);
    return new Response(null, { status: 204 });
  });
  return { site, batches, events: () => batches.flat() };
}

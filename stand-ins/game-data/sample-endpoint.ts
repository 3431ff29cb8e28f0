/*
 * Keeps the pairs of text and screenshot that the app uploads, for the caller to read from
 * `samples`. A request is stored only after its authorization header and both its parts have been
 * checked, so a refused one leaves no trace.
 */
import type { StandInContext } from '../kit/stand-in-context';
import type { UploadedEvent } from './upload-endpoint';

export interface Sample {
  frame: UploadedEvent;
  screen: Buffer;
}

/** Takes the screenshots of signed-in users, each with the text that was read from it. */
export async function startSampleEndpoint(context: StandInContext) {
  const site = await context.openSite();
  const samples: Sample[] = [];

  context.env.GAME_SAMPLES_UPLOAD_API = site.route('/api/game-samples', async ({ headers, body }) => {
    if (!headers.authorization) return new Response('Sign in first', { status: 401 });
    // `Response` parses the multipart body. It needs the request's own content type, which holds
    // the boundary between the parts.
    const form = await new Response(Buffer.from(body), {
      headers: { 'content-type': headers['content-type'] ?? '' },
    }).formData();
    const [frame, screen] = [form.get('frame'), form.get('screen')];
    // A missing part is null and a plain text field is a string, so both fail here.
    if (!(frame instanceof File && screen instanceof File))
      return new Response('A part is missing', { status: 400 });
    samples.push({
      frame: JSON.parse(await frame.text()) as UploadedEvent,
      screen: Buffer.from(await screen.arrayBuffer()),
    });
    return new Response(null, { status: 204 });
  });
  return { site, samples };
}

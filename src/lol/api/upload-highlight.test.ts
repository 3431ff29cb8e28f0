import type { LolHighlightInput } from '@corvantile/game-lol/api/highlights/operations.generated';
import { sparse } from '@corvantile/game-lol/rules/content.fixture';
import { Site } from '@corvantile/stand-ins/kit/site';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { uploadHighlightMutation } from './upload-highlight';

const CLIP = sparse<LolHighlightInput>({ id: 'clip', video: {}, preview: {} });
const TOKEN = 'Bearer s3cret';

const upload = (url: string, token = TOKEN) =>
  uploadHighlightMutation(CLIP, token, url, new Blob(['film']), new Blob(['picture']));

test("a clip goes as one form of four parts, and the answer's body comes back whatever its status", async () => {
  await using site = await Site.start();
  const url = site.route('/upload', () => Response.json({ errors: ['too long'] }, { status: 413 }));
  expect(await upload(url)).toEqual({ errors: ['too long'] });

  const { headers, body } = site.requests()[0]!;
  expect(headers).toMatchObject({ authorization: TOKEN, 'user-agent': 'corvantile-desktop-ow' });
  const form = await new Response(body.toString(), {
    headers: { 'content-type': headers['content-type']! },
  }).formData();
  expect([...form.keys()]).toEqual(['operations', 'map', '0', '1']);
  const [operations, map, video, preview] = await Promise.all(
    form.values().map((part) => new Response(part).text()),
  );
  expect(JSON.parse(operations!)).toEqual({
    query: expect.stringContaining('mutation LolHighlightUploadMutation'),
    variables: { data: CLIP },
  });
  expect(JSON.parse(map!)).toEqual({ 0: ['variables.data.video'], 1: ['variables.data.preview'] });
  expect([video, preview]).toEqual(['film', 'picture']);
});

test.for([
  ['a lost connection', 'hang-up', TOKEN],
  ['an answer that is no JSON', 'garbage', TOKEN],
  ['a token that no header can hold', 'refuse', `${TOKEN}\nmore`],
] as const)('%s is the result, and is logged without the token', async ([, fault, token]) => {
  await using site = await Site.start();
  site.misbehave(fault);
  expect(await upload(site.origin, token)).toBeInstanceOf(Error);
  expect(loggedText()).toContain('Failed to upload highlight');
  expect(loggedText()).not.toContain('s3cret');
});

/*
 * Checks what a packaged app takes over from the folder of an earlier edition when it first
 * starts. The folder is written beside the user's data before the start, because the takeover
 * happens during it. Afterwards the settings are asked of the running app, and the highlights are
 * looked up on disk.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { beginStory } from './harness/begin-story';

test("the first start of an installed app runs on the earlier edition's settings and keeps its highlights", async () => {
  const story = await beginStory({ isPackaged: true, envTable: { EXTENSION_ID: 'earlier' } });
  const extension = join(story.userData, '..', 'Overwolf', 'earlier');
  mkdirSync(join(extension, 'highlights'), { recursive: true });
  writeFileSync(join(extension, 'app_settings'), '{"language":"de_de","deadlock-tracked-build":"mine"}');
  writeFileSync(join(extension, 'hls.json'), '[["match-1",{"kills":5}]]');
  writeFileSync(join(extension, 'highlights', 'clip.mp4'), 'video');

  await story.start();
  expect(await story.callService('app-settings-service', 'get', 'language')).toBe('de_de');
  // The value stored under `deadlock-tracked-build` is now found by a setting's name and the game.
  expect(await story.callService('app-settings-service', 'get', 'TRACKING_BUILD', 'deadlock')).toBe('mine');
  expect(readFileSync(join(story.userData, 'highlights', 'clip.mp4'), 'utf8')).toBe('video');
  expect(existsSync(join(extension, 'hls.json'))).toBe(false);
});

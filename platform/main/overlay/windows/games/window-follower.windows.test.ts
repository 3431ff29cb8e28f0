/*
 * Minimises the window of a child process before a `WindowFollower` exists, then checks what the
 * follower says of it, first minimised and then restored. Window commands take effect later, so
 * each is followed by a wait.
 */
import assert from 'node:assert/strict';
import { join } from 'node:path';
import { test } from 'node:test';
import { until } from '@corvantile/testing/windows/helpers';
import { win32 } from '../../../system/native/win32';
import { findWindowByPid } from '../../../system/native/window-search';
import { childPrograms } from '../../../system/programs/child-programs';
import type { GameOptions } from '../testing/stand-in-game.fixture';
import { WindowFollower } from './window-follower';

/**
 * Both commands leave the window inactive, so `focused` can be expected to stay false.
 */
const [SW_SHOWNOACTIVATE, SW_SHOWMINNOACTIVE] = [4, 7];

void test('a game that was minimised before the app started is behind', async (t) => {
  const bounds = { x: 100, y: 60, width: 800, height: 500 };
  const options: GameOptions = { title: 'minimised', bounds, isBehind: true };
  const script = join(import.meta.dirname, 'game.windows.fixture.mjs');
  const game = childPrograms.startScript(script, [JSON.stringify(options)]);
  t.after(() => game.kill());
  await until(() => findWindowByPid(win32(), game.pid!));
  const window = findWindowByPid(win32(), game.pid!);
  win32().ShowWindowAsync(window, SW_SHOWMINNOACTIVE);
  await until(() => win32().IsIconic(window));

  const follower = new WindowFollower(game.pid!);
  // A minimised window has no usable client area, so this look falls back to its monitor's; with
  // no area at all the result would be undefined and fail here.
  assert.equal(follower.look()?.focused, false);
  win32().ShowWindowAsync(window, SW_SHOWNOACTIVATE);
  // Until the window is restored the follower repeats the monitor's area, so the width of 800
  // tells the two apart.
  await until(() => follower.look()?.bounds.width === bounds.width);
  assert.deepEqual(follower.look(), { bounds, focused: false });
});

/*
 * Drives a tray from two sides: notices printed by a scripted tray program, and a command called
 * as the control line would call it. Both must reach the same listeners and menu, and the played
 * side must still work after the program has failed.
 */
import { join } from 'node:path';
import { toDisposable } from '@corvantile/framework/disposable';
import { expect, test } from 'vitest';
import type { Control } from '../../../control/control.types';
import { ScriptedSystem } from '../../../system/scripted/scripted-system';
import type { TrayNotice } from '../../../system/tray/tray-protocol';
import { BrowserSupervisor } from '../browser/browser-supervisor';
import { UtilityPage } from '../desktop/utility-page';
import { PlayedDesktop } from './played-desktop';

test('on Windows the real tray works beside the played one, which outlives its failure', async () => {
  const system = new ScriptedSystem('win32');
  // Keeps the registered handlers so that the test can call one directly.
  const commands = new Map<string, (...args: never) => unknown>();
  const control: Control = {
    handle: (name, handler) => (commands.set(name, handler), toDisposable(() => {})),
    notify() {},
    connect() {},
  };
  const utilityPage = new UtilityPage(new BrowserSupervisor(0));
  const parts = { appName: 'Corvantile', appFolder: 'build', system, utilityPage, hasScreen: true };
  using tray = new PlayedDesktop(parts, control).createTray({ icon: 'app.ico', tooltip: 'Corvantile' });
  const heard: string[] = [];
  tray.on('click', () => heard.push('click'));
  tray.on('failed', ({ message }) => heard.push(message));
  // The separator takes up index 0, so the notice that chooses index 1 means Exit.
  tray.setMenu(['separator', { label: 'Exit', onClick: () => heard.push('Exit') }]);

  const script = system.programs.history[0]!;
  const notices: TrayNotice[] = [
    { kind: 'click' },
    { kind: 'menu-wanted' },
    { kind: 'chosen', index: 1 },
    { kind: 'failed', reason: 'no window' },
  ];
  for (const notice of notices) script.print(JSON.stringify(notice));
  script.exit(1);
  // The printed notices and the exit are let through before the played choice, which fixes the
  // order of what is heard.
  await script.ended;
  await (commands.get('tray.choose') as (label: string) => unknown)('Exit');

  expect(script.file).toBe(join('build', 'tray-script.js'));
  // The menu crosses as one line of JSON with the labels; the onClick functions stay behind.
  expect(script.written).toEqual(['["separator",{"label":"Exit"}]\n']);
  // The first Exit comes from the program's notice, the last from the played command after the
  // failure.
  expect(heard).toEqual(['click', 'Exit', 'no window', 'Exit']);
});

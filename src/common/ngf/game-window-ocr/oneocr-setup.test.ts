/*
 * Runs ensureOneOcrEngine on real files in a temporary folder, with PowerShell's answer scripted
 * and the clock shifted by hours. setUp gives a test its own user data; the test then arranges a
 * Snipping Tool or leaves it out, calls ensure, and looks at the engine folder, the log or the
 * programs that were run. Another install changes what the next query finds, while files that were
 * copied earlier stay as they are.
 */
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { HOUR } from '@corvantile/corv-shared/common/consts/time';
import { ScriptedCapturePlatform } from '@corvantile/platform/capture/scripted-capture-platform';
import { loggedText } from '@corvantile/testing/recorded-output';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test } from 'vitest';
import { getLogger } from '../../core/logger/logger';
import { ENGINE_FILES, ensureOneOcrEngine } from './oneocr-setup';

function setUp() {
  const userData = tempFolder();
  const helpers = new ScriptedCapturePlatform(userData);
  const engine = join(userData, 'oneocr');
  return {
    helpers,
    engine,
    read: (name: string) => readFileSync(join(engine, name), 'utf8'),
    // Only the clock handed to the setup moves ahead. File modification times stay real, so with
    // 25 the last update check looks more than a day old.
    ensure: (hoursLater = 0) =>
      ensureOneOcrEngine({
        helpers,
        userData,
        logger: getLogger(),
        clock: { now: () => Date.now() + hoursLater * HOUR },
      }),
    install(version: string, files = ENGINE_FILES) {
      // The folder's name doubles as the version: a copy from apps/Tool_1 gets Tool_1 in its
      // .version file.
      const location = join(userData, 'apps', version);
      mkdirSync(join(location, 'SnippingTool'), { recursive: true });
      for (const name of files) writeFileSync(join(location, 'SnippingTool', name), `${name} of ${version}`);
      helpers.programs.answer('powershell', { stdout: `${location}\r\n` });
    },
  };
}

test('copies the engine once for callers at the same time, and anew after the Snipping Tool was updated', async () => {
  const { helpers, engine, ensure, install, read } = setUp();
  install('Tool_1');
  const first = ensure();
  expect(ensure()).toBe(first);
  expect([await first, read('.version'), read('oneocr.dll')]).toEqual([
    engine,
    'Tool_1',
    'oneocr.dll of Tool_1',
  ]);

  install('Tool_2');
  // At 23 hours the last check is less than a day old and no query runs; at 25 a second query
  // finds Tool_2. The check is not awaited, so both calls give the old copy and the log has to be
  // polled.
  expect([await ensure(23), await ensure(25)]).toEqual([engine, engine]);
  await expect.poll(loggedText).toContain('Snipping Tool updated');
  expect([helpers.programs.history.length, read('oneocr.dll')]).toEqual([2, 'oneocr.dll of Tool_1']);
  expect(Number(read('.checked'))).toBeGreaterThan(Date.now() + 24 * HOUR);
  // The check has removed .version, so the folder counts as incomplete and is copied again.
  expect([await ensure(), read('.version'), read('oneocr.dll')]).toEqual([
    engine,
    'Tool_2',
    'oneocr.dll of Tool_2',
  ]);
});

test.for<[string, (bed: ReturnType<typeof setUp>) => void]>([
  ['Snipping Tool not found', () => {}],
  ['Snipping Tool not found', ({ helpers }) => helpers.programs.answer('powershell', { timedOut: true })],
  ['onnxruntime.dll missing in Snipping Tool', ({ install }) => install('Tool_1', ENGINE_FILES.slice(0, 2))],
])('gives no engine: %s (%#)', async ([message, arrange]) => {
  const bed = setUp();
  arrange(bed);
  expect(await bed.ensure()).toBeUndefined();
  expect(loggedText()).toContain(`OneOCR: ${message} — falling back to Windows.Media.Ocr`);
});

test('a copy that breaks off leaves no version behind', async () => {
  const { engine, ensure, install } = setUp();
  install('Tool_1');
  await ensure();
  rmSync(join(engine, 'onnxruntime.dll'));
  // A folder in the file's place makes copyFile fail on the last of the three files, when the old
  // .version is already gone.
  mkdirSync(join(engine, 'onnxruntime.dll'));
  expect(await ensure()).toBeUndefined();
  expect(loggedText()).toContain('OneOCR: setup failed');
  expect(existsSync(join(engine, '.version'))).toBe(false);
});

test('copies nothing for an app that comes without the module that reads', async () => {
  const { helpers, engine, ensure, install } = setUp();
  install('Tool_1');
  helpers.loadAddon = () => {
    throw new Error('Cannot find module');
  };
  // The module is loaded before the query and before the folder is made, so a failure there leaves
  // no trace of either.
  expect([await ensure(), existsSync(engine), helpers.programs.history]).toEqual([undefined, false, []]);
});

test('asks nothing on another system', async () => {
  const { helpers, ensure } = setUp();
  helpers.platform = 'linux';
  expect([await ensure(), helpers.programs.history]).toEqual([undefined, []]);
});

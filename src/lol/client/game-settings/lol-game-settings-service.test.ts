import { gameFilesIn } from '@corvantile/platform/system/game-files';
import { GameFolder } from '@corvantile/stand-ins/lol/game-folder';
import { testBed } from '@corvantile/testing/test-bed';
import { expect, test } from 'vitest';
import { LolGameSettingsServiceImpl } from './lol-game-settings-service';
import { readGameSettings } from './read-game-settings';

function setUp() {
  const folder = testBed().own(new GameFolder());
  const settings = { get: () => folder.path as never };
  return {
    folder,
    service: new LolGameSettingsServiceImpl(settings, { gameFiles: gameFilesIn(folder.drives) }),
  };
}

test.each([
  ['MinimapScale=2.5', { minimapScale: 0.8 }],
  ['GlobalScale=0.0000', { globalScale: 0 }],
  ['FlipMiniMap=1.0000', { flipMinimap: true }],
  ['FlipMiniMap=yes', { flipMinimap: null }],
  ['evtCastAvatarSpell1=[Shift][Button 4]', { summonerSpell1Hotkey: ['Shift', 'Button 4'] }],
  ['evtCastAvatarSpell1=[<Unbound>]', { summonerSpell1Hotkey: [] }],
  ['evtCastAvatarSpell1=null', { summonerSpell1Hotkey: [] }],
  ['evtCastAvatarSpell1=', { summonerSpell1Hotkey: null }],
  ['evtLevelSpell1=[Ctrl][,],[]],[F1],', { evtLevelSpell1: [['Ctrl', ','], [']'], ['F1']] }],
  ['evtLevelSpell1=[Ctrl][q],[<Unbound>]', { evtLevelSpell1: [['Ctrl', 'q'], []] }],
])('%s', async (line, settings) => {
  expect(await readGameSettings({}, async () => `[Section]\r\n${line}\r\nOther=[x]\r\n`)).toMatchObject(
    settings,
  );
});

test('the JSON file comes first, the text files fill its gaps, and the result is held until a reset', async () => {
  const { folder, service } = setUp();
  folder.write('Config/game.cfg', 'MinimapScale=3\nWindowMode=1');
  expect(service.getSettingsData()).toBeNull();
  const settings = await service.ensureDataLoaded();
  expect(settings).toMatchObject({ minimapScale: 0.5, windowMode: 1, evtLevelSpell4: [['Ctrl', 'r']] });

  folder.remove('Config/game.cfg');
  expect(await service.ensureDataLoaded()).toBe(settings);
  expect(service.getSettingsData()).toBe(settings);
  service.reset();
  expect(service.getSettingsData()).toBeNull();
  expect(await service.ensureDataLoaded()).toMatchObject({ minimapScale: 0.5, windowMode: null });
});

test('a missing or broken file gives nothing, and is read again next time', async () => {
  const { folder, service } = setUp();
  folder.remove('Config/PersistedSettings.json');
  expect(await service.ensureDataLoaded()).toBeNull();
  folder.write('Config/PersistedSettings.json', '{"files":[');
  expect(await service.ensureDataLoaded()).toBeNull();
  folder.write('Config/PersistedSettings.json', '{}');
  expect(await service.ensureDataLoaded()).toMatchObject({ windowMode: 2 });
});

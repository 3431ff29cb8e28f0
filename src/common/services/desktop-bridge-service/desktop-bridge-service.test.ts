/*
 * These tests drive the desktop bridge's operations against a registry filled from a shared window
 * bed, and watch what reaches the event bus, the settings, the store and the recorded desktop.
 * Each test builds its own bridge through setUp and then provides the services that matter to it,
 * which works only because the bridge looks these up when an operation is called. State that is
 * changed through the bridge is read back either through another operation or from the bed.
 */
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { getAllProperties } from '@corvantile/framework/bridge/bridge-value';
import type { ServiceKey } from '@corvantile/framework/keys';
import { lolManifest } from '@corvantile/game-lol/manifest';
import { loggedText } from '@corvantile/testing/recorded-output';
import { testEnv } from '@corvantile/testing/test-env';
import { describe, expect, test, vi } from 'vitest';
import { Registry } from '../../core/registry/registry';
import { CommonServiceKey as Key, CoreKey } from '../../service-keys';
import { AppStateStorageImpl } from '../../storages/app-state-storage/app-state-storage.impl';
import { I18nServiceImpl } from '../i18n-service/i18n-service.impl';
import { windowsBed } from '../windows-manager-service/windows-manager-service.fixture';
import { DesktopBridgeServiceImpl } from './desktop-bridge-service.impl';

/**
 * Account, auth and overlay services are left out, so a test that reaches them has to provide them
 * first. The argument becomes AUTH_WEB_URL, the site whose links get the sign-in token.
 */
async function setUp(authWebUrl = 'https://account.example') {
  const bed = await windowsBed();
  const registry = new Registry();
  // NoInfer makes the key alone decide the service type, so the members are checked against it.
  // The cast hides what is left out: a member not given here is undefined when the bridge reads
  // it.
  const provide = <Service>(key: ServiceKey<Service>, members: Partial<NoInfer<Service>>) =>
    registry.addInstance(key, members as Service);
  provide(CoreKey.Runtime, bed.runtime);
  provide(CoreKey.System, bed.system);
  provide(CoreKey.Manifests, bed.manifests);
  provide(Key.CommonEventBus, bed.bus);
  provide(Key.EnvService, testEnv({ AUTH_WEB_URL: authWebUrl }));
  provide(Key.AppSettingsService, bed.settings);
  provide(Key.LocalStoreService, bed.store);
  provide(Key.WindowsManagerService, bed.manager);
  provide(Key.I18n, new I18nServiceImpl(bed.bus, bed.settings, bed.runtime));
  provide(Key.PlatformService, { paths: { logs: '/logs' }, getIsCmpRequired: async () => true });
  // A plain copy of its own members: a game bridge's functions are called without their receiver.
  const bridge = Object.assign({}, new DesktopBridgeServiceImpl(registry));
  return { ...bed, bridge, provide, registry };
}

test('pages are offered these operations, and no object', async () => {
  // The instance itself is examined, since the copy from setUp would already have lost any
  // inherited members that this test looks for.
  const bridge = new DesktopBridgeServiceImpl((await setUp()).registry);
  const namesOf = (type: string) =>
    getAllProperties(bridge).filter((name) => typeof Reflect.get(bridge, name) === type);
  expect(namesOf('object')).toEqual([]);
  // Object.assign copies own properties only, so an operation defined on the prototype would be
  // missing from a plain copy.
  expect(namesOf('function').filter((name) => !Object.hasOwn(bridge, name))).toEqual([]);
  // Sorting makes the order of definition irrelevant. An operation that is added or removed has to
  // change this list too. Members that are plain strings, such as platform, show up in neither
  // check.
  expect(namesOf('function').sort()).toEqual([
    'applyUpdate',
    'changeActiveWindowByGame',
    'changeActiveWindowByGameAndNavigate',
    'checkForUpdate',
    'copyToClipboard',
    'getAbTestKey',
    'getActiveGame',
    'getCurrentDisplay',
    'getFromClipboard',
    'getGameErrors',
    'getHasAcceptedCmp',
    'getHotkeysByGame',
    'getNgfManifest',
    'getOpenAtLogin',
    'getOverlayWindowClientResolution',
    'iterableJWTGenerate',
    'loadTranslationsForGame',
    'openAdPrivacySettingsWindow',
    'openURLInDefaultBrowser',
    'reloadCurrentWindow',
    'resetAppSettings',
    'restartAsAdmin',
    'setAccountSettings',
    'setCurrentLang',
    'setOpenAtLogin',
    'settingsV2',
    'showAbout',
    'signOut',
    'startAuth',
    'windowInitialize',
  ]);
});

test('only main and companion windows get the token', async () => {
  const { bridge, provide } = await setUp();
  provide(Key.AuthService, { getCurrentAuthCredentials: async () => 'access' });
  expect(await bridge.windowInitialize('lol', 'LC')).toEqual({ token: 'access' });
  // The refusal depends on the window kind alone: the same token could be had for this call as for
  // the one before.
  await expect(bridge.windowInitialize('lol', 'OVERLAY')).rejects.toThrow(
    'OW support only MAIN or LC window through the IPC',
  );
});

test('the start at log-in is switched in the system too, not only in the settings', async () => {
  const { bridge, heard } = await setUp();
  // Listening has to start before the switch, because the array gathers events only as they are
  // sent.
  const switched = heard(CommonEventBusKeys.SET_OPEN_AT_LOGIN);
  bridge.setOpenAtLogin(false);
  expect([switched, bridge.getOpenAtLogin()]).toEqual([[false], false]);
});

test('pages hear of a change only once it holds', async () => {
  const { bridge, bus, own, settings, provide } = await setUp();
  const signOut = vi.fn(async () => {});
  provide(Key.AuthService, { signOut });
  const heard: unknown[] = [];
  // The state is read while the event is being delivered, so an event sent ahead of its change
  // would record the old value.
  const note = () => heard.push([settings.get('language'), bridge.getActiveGame()]);
  own(bus.addEventListener(CommonEventBusKeys.WINDOW_RELOAD, note));
  own(bus.addEventListener(CommonEventBusKeys.ON_NAVIGATE, note));
  own(bus.addEventListener(CommonEventBusKeys.RESET_APP_SETTINGS, note));

  bridge.setCurrentLang('de_de');
  bridge.changeActiveWindowByGameAndNavigate('tft', '/tft/comps');
  bridge.resetAppSettings();
  // One row for each event in order: the reload sees the new language and no game yet, the
  // navigation sees tft already active, and the reset sees the language back at en_us while the
  // active game stays.
  expect(heard).toEqual([
    ['de_de', null],
    ['de_de', 'tft'],
    ['en_us', 'tft'],
  ]);
  expect(signOut).toHaveBeenCalledWith('/onboarding');
});

describe('opening a link', () => {
  // A row without a third value expects the link to open unchanged. The second and third rows
  // begin with the same characters as the sign-in site, but their parsed hosts differ, as the part
  // before an @ is only a user name. The fourth differs by port. The last shares the origin, but
  // /forum does not start with /auth. In the first row the token goes after the existing query and
  // before the fragment.
  test.each([
    [
      'https://account.example',
      'https://account.example/plan?a=1#top',
      'https://account.example/plan?a=1&srep=TOKEN#top',
    ],
    ['https://account.example', 'https://account.example.evil.test/', undefined],
    ['https://account.example', 'https://account.example@evil.test/', undefined],
    ['https://account.example', 'https://account.example:8443/', undefined],
    ['https://site.example/auth', 'https://site.example/forum', undefined],
  ])('with the sign-in site at %s, %s', async (authWebUrl, url, withToken) => {
    const { bridge, provide, runtime, settle } = await setUp(authWebUrl);
    provide(Key.AccountService, { getRawAccountInfo: async () => ({ redirectToken: { srep: 'TOKEN' } }) });
    await bridge.openURLInDefaultBrowser(url);
    await settle();
    expect(runtime.desktop.openedUrls).toEqual([withToken ?? url]);
    // The token belongs in the opened address but never in the log, so failures must be logged
    // with the address as it was before the token was added.
    expect(loggedText()).not.toContain('TOKEN');
  });

  test('does without a token that cannot be had, and refuses files', async () => {
    const { bridge, provide, runtime, settle } = await setUp();
    // The rejection is caught while the token is fetched, so the link still opens, just without
    // srep.
    provide(Key.AccountService, { getRawAccountInfo: () => Promise.reject(new Error('offline')) });
    await bridge.openURLInDefaultBrowser('https://account.example/plan');
    // The refusal reaches the caller, and the list below shows that the desktop was not asked to
    // open the file.
    await expect(bridge.openURLInDefaultBrowser('file:///C:/x.exe')).rejects.toThrow();
    await settle();
    expect(runtime.desktop.openedUrls).toEqual(['https://account.example/plan']);
  });
});

test.each([true, false])('restarting as administrator, allowed: %s', async (allowed) => {
  const { bridge, runtime, system } = await setUp();
  const { app } = runtime;
  // The arguments already carry the restart flag, as after an earlier elevated start. The program
  // name is dropped, the old flag is filtered out, and what remains goes between the launch
  // arguments and one new flag: main.js, --autostart, --elevated-restart.
  Object.assign(app, {
    holdsLock: true,
    launchArgs: ['main.js'],
    argv: ['app', '--elevated-restart', '--autostart'],
  });
  system.native.allowsElevation = allowed;
  expect(await bridge.restartAsAdmin()).toBe(allowed);
  expect(system.native.elevatedStarts).toEqual([
    { executable: app.paths.executable, args: ['main.js', '--autostart', '--elevated-restart'] },
  ]);
  // When allowed, the lock stays released and the app exits with 0. When refused, the lock is
  // taken again and no exit code is set, so the app goes on running.
  expect(app).toMatchObject({ holdsLock: !allowed, exitCode: allowed ? 0 : undefined });
});

test("a game's hotkeys come with the user's overrides", async () => {
  const { bridge, settings } = await setUp();
  const toggle = 'lol_in_game_overlay_overlay_toggle';
  const own = { title: 'Mine', keyCode: 112 };
  // The tft override is there to show that overrides of other games stay out of the lol answer.
  settings.set(CommonSettingsKey.HOTKEY_OVERRIDES, { [toggle]: own, tft_in_game_overlay_toggle: own });
  expect(bridge.getHotkeysByGame('lol')).toEqual({
    toggleOverlayHotkey: toggle,
    widgetsHotkeys: { ...lolManifest.hotkeys, [toggle]: own },
  });
  expect(bridge.getHotkeysByGame('valorant')).toBeNull();
});

test("the game's resolution is told in both kinds of pixel", async () => {
  const { bridge, provide } = await setUp();
  const size = { width: 1920, height: 1080 };
  // Each call takes one report off the list: first no game window, then one at scale 1.5, where
  // 1920 / 1.5 = 1280 and 1080 / 1.5 = 720.
  const reports = [null, { size, bounds: size, screen: { scaleFactor: 1.5 } }];
  provide(Key.OverlayManagerService, { getGameWindowFor: () => reports.shift() ?? null });
  expect(bridge.getOverlayWindowClientResolution()).toBeNull();
  expect(bridge.getOverlayWindowClientResolution()).toEqual({
    ...size,
    logicalWidth: 1280,
    logicalHeight: 720,
  });
});

test('what pages report of consent and focus is kept', async () => {
  const { bridge, store, bus, own } = await setUp();
  // With nothing stored yet, acceptance is false and not undefined. That consent is required comes
  // from the platform service given in setUp.
  expect(await bridge.getHasAcceptedCmp()).toEqual({ hasAccepted: false, isCMPRequired: true });
  store.set('CMP_SETTINGS_ACCEPTED', true);
  expect((await bridge.getHasAcceptedCmp()).hasAccepted).toBe(true);

  const state = own(new AppStateStorageImpl(bus));
  bus.dispatchEvent(CommonEventBusKeys.APP_FOCUS_CHANGED, true);
  expect(state.isAppFocused).toBe(true);
});

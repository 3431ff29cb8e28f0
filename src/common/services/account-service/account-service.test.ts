import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { ScriptedOverlayPlatform } from '@corvantile/platform/overlay/scripted/scripted-overlay-platform';
import { onlineBed } from '@corvantile/testing/online-bed';
import { loggedText } from '@corvantile/testing/recorded-output';
import { expect, test } from 'vitest';
import { AppSettingsServiceImpl } from '../app-settings-service/app-settings-service.impl';
import { GqlApiServiceImpl } from '../gql-api-service/gql-api-service.impl';
import { AccountServiceImpl } from './account-service.impl';

async function setUp() {
  const bed = await onlineBed();
  const { own, bus, env, runtime, clock, standIns } = bed;
  const auth = {
    getCurrentAuthCredentials: async () => standIns.signIn.tokens.issue('access'),
    renewRefusedToken: async () => {},
  };
  const gql = own(new GqlApiServiceImpl(auth, env, bus, clock));
  const settings = own(new AppSettingsServiceImpl(bus, env, runtime, clock, []));
  // Loaded before any account service exists, so a drawn group is stored at once and the next
  // instance finds it.
  await settings.init();
  const platform = new ScriptedOverlayPlatform(runtime);
  return { ...bed, settings, platform, make: () => new AccountServiceImpl(bus, gql, settings, platform) };
}

test('the A/B group is drawn once, and either can come up', async () => {
  const { make, settings } = await setUp();
  const drawn = new Set<string>();

  // With even odds, 40 draws that all give the same group happen about once in 550 billion runs.
  for (let installation = 0; installation < 40; installation++) {
    // Makes the next instance draw again, as on a new installation.
    settings.delete(CommonSettingsKey.AB_TEST_GROUP);
    const group = make().getAbTestKey();
    // A second instance must read the stored group; a draw of its own would differ about half the
    // time.
    expect(make().getAbTestKey()).toBe(group);
    drawn.add(group);
  }

  expect(drawn).toEqual(new Set(['A', 'B']));
});

test('the record is kept, announced and hashed; forgetting it leaves the hashes', async () => {
  const { make, heard, platform } = await setUp();
  const changes = heard(CommonEventBusKeys.ACCOUNT_DATA_CHANGED);
  const account = make();
  const record = {
    email: 'a@b.example',
    settings: [
      { key: 'k', value: 'first' },
      { key: 'k', value: 'second' },
    ],
  };
  expect([account.getData(), account.findSettingsValue('k')]).toEqual([undefined, null]);

  account.setData(record);
  expect([account.findSettingsValue('k'), account.findSettingsValue('other')]).toEqual(['first', null]);
  account.setData(null);

  expect(changes).toEqual([record, null]);
  // The null sent last has cleared the record but not the hashes.
  expect(platform.emailHashes).toEqual(platform.generateUserEmailHashes('a@b.example'));
});

test('an update is announced whether the backend takes it or not', async () => {
  const { make, heard, standIns } = await setUp();
  const updates = heard(CommonEventBusKeys.ACCOUNT_UPDATED_ON_DESKTOP);
  const account = make();
  const changes = { login: 'New name', settings: [{ key: 'shown-hint', value: 'chosen' }] };

  expect(await account.updateAccountInfo(changes)).toMatchObject({ updateAccountInfo: changes });
  // From here on the backend refuses, which the service passes on as null and not as a throw.
  standIns.backends.site.misbehave('refuse');
  expect(await account.updateAccountInfo({ login: 'Refused' })).toBeNull();

  expect(updates).toHaveLength(2);
  expect(loggedText()).toContain('shown-hint');
  // Both texts were part of the accepted update, so they would show up if the log held more than
  // the setting's key.
  expect(loggedText()).not.toMatch(/New name|chosen/);
});

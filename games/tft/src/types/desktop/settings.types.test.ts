import {
  CommonSettingsDefaultValues,
  CommonSettingsKey,
  defaultsByStoredKey,
  NGFSettingsDefaultValues,
  NGFSettingsKey,
} from '@corvantile/corv-shared/common/types/desktop/settings.types';
import type { SettingsAccessor } from '@corvantile/corv-shared/desktop/bridge/page-globals';
import { LolSettingsDefaultValues, LolSettingsKey } from '@corvantile/game-lol/types/desktop/settings.types';
import { expect, test } from 'vitest';
import { TftSettingsDefaultValues, TftSettingsKey } from './settings.types';

// All four tables meet here, because this is the first library that may import each of them.
const defaults = {
  ...defaultsByStoredKey(CommonSettingsKey, CommonSettingsDefaultValues),
  ...defaultsByStoredKey(NGFSettingsKey, NGFSettingsDefaultValues),
  ...defaultsByStoredKey(LolSettingsKey, LolSettingsDefaultValues),
  ...defaultsByStoredKey(TftSettingsKey, TftSettingsDefaultValues),
};

test('no two settings share a stored key', () => {
  const keys = [CommonSettingsKey, NGFSettingsKey, LolSettingsKey, TftSettingsKey].flatMap((table) =>
    Object.values<string>(table),
  );
  expect(Object.keys(defaults)).toEqual(keys);
});

test("the keys that invite a correction stay as users' files have them", () => {
  expect(defaults).toMatchObject({
    'auto_import-items': true,
    'lol-overlay-performance-tracker-selected-tire': null,
    'lol-highlights-confirmed-is-enabled': false,
    'lol-highlights-audio-settings': 1,
    'ngf-ol-document-settings': null,
    'tft-overlay-highlight-are-visible': true,
    'tft-overlay-leveling-guide-is-visible': true,
    'tft-overlay-levelling-is-visible': true,
    'tft-overlay-paid-matches-widget-pos': { x: 0, y: 0 },
  });
});

// Never called: the type check fails when one of these mistakes compiles.
export async function mistakes(settings: SettingsAccessor): Promise<void> {
  // @ts-expect-error a plain text is no key
  await settings.get('lol-overlay-scale');
  // @ts-expect-error the scale is a number
  await settings.set(LolSettingsKey.LOL_OVERLAY_SCALE, '1');
  // @ts-expect-error not one of our languages
  await settings.set(CommonSettingsKey.LANGUAGE, 'en');
  // @ts-expect-error a default of the wrong type
  defaultsByStoredKey(TftSettingsKey, { ...TftSettingsDefaultValues, TFT_OVERLAY_SCALE: null });
  // @ts-expect-error a key without a default
  defaultsByStoredKey(TftSettingsKey, { TFT_OVERLAY_SCALE: 1 });
}

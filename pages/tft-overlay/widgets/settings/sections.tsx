/*
 * Holds the sections of the settings panel below the default view: default composition, scale,
 * hotkey and drag lock. They share one pattern: the shown value comes from a prop or a store, and
 * a change goes to the settings service without being kept locally. The composition and scale
 * sections also report the change to analytics before they write it. The drag lock store lives at
 * module level and is exported through a hook, so other widgets can follow the same value.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LAST_PLAYED_COMP } from '@corvantile/corv-shared/tft/desktop-settings.types';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { TftEventBusKeys } from '@corvantile/game-tft/events';
import { TftInGameOverlayHotkeys } from '@corvantile/game-tft/overlay/hotkeys';
import { ScaleSlider } from '@corvantile/kit/controls/scale-slider';
import { SelectDropdown } from '@corvantile/kit/controls/select-dropdown';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { HotkeyBadge } from '@corvantile/kit/panels/widget-header';
import { useStore } from '@corvantile/kit/store/store';
import { useMemo } from 'react';
import { bridge, followedStore, snapshot } from '../../state/bridge';
import { useTftDynamicData } from '../../state/set-data';
import { useTftOverlayHotkey, useTftOverlayScale } from '../../state/settings';
import { SettingsHelpCategory, SettingsSection } from './settings-section';
import styles from './settings.module.css';

const TEAM_COMP_HELP = {
  category: SettingsHelpCategory.DefaultTeamComp,
  text: 'Set a default team comp to have your overlay automatically help you build toward it. This will save for future matches until you change it.',
};

export function DefaultTeamCompSettings({ defaultTeamCompSlug }: { defaultTeamCompSlug: string }) {
  const compositions = useTftDynamicData()?.metaCompositions;
  // The last played composition leads the list as an ordinary option with a reserved slug, and is
  // saved like any other. Until the set's data is there it is the only choice. The memo keeps the
  // same array between renders until the compositions change.
  const options = useMemo(
    () => [
      { slug: LAST_PLAYED_COMP, name: t('Last Played Comp') },
      ...(compositions ?? []).map(({ slug, name }) => ({ slug: slug ?? '', name })),
    ],
    [compositions],
  );
  return (
    <SettingsSection title="Default team comp" help={TEAM_COMP_HELP}>
      <SelectDropdown
        options={options}
        selectedSlug={defaultTeamCompSlug}
        analyticsFilterName="Default team comp"
        onChange={({ name, slug }) => {
          TftAnalytics.gameOverlay.defaultTeamCompsChanged(name, slug);
          void bridge().settingsService.setDefaultTeamComp(slug);
        }}
        className={styles.select}
        listClassName={styles.options}
      />
    </SettingsSection>
  );
}

const SCALE_HELP = {
  category: SettingsHelpCategory.OverlayScale,
  text: 'This determines how large the overlay components will be on the screen. The larger the scale, the larger the components.',
};

export function ScaleSettings() {
  const scale = useTftOverlayScale();
  return (
    <SettingsSection title="Scale" help={SCALE_HELP}>
      <ScaleSlider
        value={scale}
        minValue={0.5}
        maxValue={2}
        onChange={(chosen) => {
          // `scale` is the value of the current render, so it is still the old one here: going
          // from 1 to 1.25 is reported as 1 and 1.25. The slider's limits are 0.5 and 2.
          TftAnalytics.gameOverlay.scaleChanged(scale, chosen);
          void bridge().settingsService.setDefaultScale(chosen);
        }}
      />
    </SettingsSection>
  );
}

export function HotkeysSettings() {
  // Falls back to an empty text when the hotkey is unknown, so that the clean-up below has a
  // string to work on. That strips all whitespace first and then spaces out each plus, so 'Ctrl
  // +Shift+Z' becomes 'Ctrl+Shift+Z' and then 'Ctrl + Shift + Z'. The regular expression needs its
  // g flag, as `replaceAll` throws without it.
  const binding = useTftOverlayHotkey(TftInGameOverlayHotkeys.OVERLAY_TOGGLE)?.binding ?? '';
  return (
    <SettingsSection title="Hotkeys">
      <HotkeyBadge
        hotkey={binding.replaceAll(/\s/g, '').replaceAll('+', ' + ')}
        description={t('Show / Hide All Panels')}
        isWrapping
      />
    </SettingsSection>
  );
}

const dragLock = followedStore<boolean>({
  // Taken from the snapshot, so a value is there before the service is asked; a missing flag
  // counts as not locked.
  first: () => Boolean(snapshot().tftSettingsService.isDragLocked),
  getter: () => bridge().settingsService.getIsDragLocked(),
  event: TftEventBusKeys.TFT_OVERLAY_DRAG_LOCKED_CHANGED,
});

export const useTftIsDragLocked = () => useStore(dragLock);

/**
 * The switch shows the store's value and not the click, so it stays as it was until the lock
 * change is announced.
 */
export function DragLockSettings() {
  return (
    <SettingsSection title="Drag">
      <SwitchToggle
        checked={useTftIsDragLocked()}
        rightLabel={t('Lock widgets position')}
        onChange={(isLocked) => void bridge().settingsService.setIsDragLocked(isLocked)}
        className={styles.switch}
      />
    </SettingsSection>
  );
}

import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import type { TftWidgetPositionsMap } from '@corvantile/game-tft/overlay/overlay-state';
import { DYNAMIC_DATA } from '@corvantile/stand-ins/tft/enriched-set.fixture';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderInOverlay } from '../../overlay-page.fixture';
import { LevellingPopupWidgetElectron } from './levelling-widget';

test('a hint that a narrow screen shrinks keeps its size when it is dragged', async () => {
  const overlaySize = { width: 1280, height: 1024 };
  const { send, operation } = await renderInOverlay(<LevellingPopupWidgetElectron />, {
    'dimensionsService.getOverlayWindowDimensions': { overlaySize, overlayBounds: null },
    'dimensionsService.getLevellingWidgetPos': { x: 0, y: 0 },
    'settingsService.getDefaultScale': 1.5,
    'settingsService.getDefaultSettings': { defaultLevellingVisibility: true },
    'settingsService.getTftOverlayCommonSettings': { selectedTeamCompositionSlug: 'moonblade-vanguard' },
    'dataService.getDynamicData': DYNAMIC_DATA,
  });
  await send(Event.TFT_PLAYER_INFO, { xp: { level: 5, current_xp: 0, xp_max: 20 } });
  await send(Event.TFT_ROUND_REACHED, '3-2');
  const scale = () => Number(screen.getByText('6').closest<HTMLElement>('[data-widget]')!.style.scale);
  const shrunk = scale();
  expect(shrunk).toBeLessThan(1);

  operation('dimensionsService.getLevellingWidgetPos').mockResolvedValue({ x: 0.01, y: 0 });
  await send(Event.TFT_WIDGET_POSITIONS_CHANGED, {} as TftWidgetPositionsMap);
  expect(scale()).toBe(shrunk);
});

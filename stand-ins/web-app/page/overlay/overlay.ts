/*
 * Shows a card on the overlay page with the game, the logical window size and the hotkey, and
 * toggles the overlay when that hotkey is pressed. The listener is registered before the hotkey's
 * defaults are announced to the desktop.
 */
import { hotkeyToBinding } from '@corvantile/corv-shared/common/utils/hotkeys';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { bridge } from '../bridge';
import { Card, element } from '../panel';
import { TOGGLE_HOTKEY, TOGGLE_HOTKEY_NAME } from './toggle-hotkey';

/**
 * For `/x/y` this is `x`; for `/` it is the empty string.
 */
const game = location.pathname.split('/')[1] ?? '';
const card = new Card('Stand-in overlay');
const overlay = document.body.appendChild(element('div', { id: 'overlay' }, card.root));

card.fact('game', 'Game', game);
const showSize = card.fact('size', 'Logical size');
card.fact('hotkey', 'Show or hide', hotkeyToBinding(TOGGLE_HOTKEY));
const measure = () => showSize(`${innerWidth} × ${innerHeight}`);
addEventListener('resize', measure);
measure();

bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.HOTKEY_CHANGED_STATE_ELECTRON, (states) => {
  // Reacts to 'pressed' alone, so that letting go of the key does not toggle the overlay back.
  if (states[TOGGLE_HOTKEY_NAME] === 'pressed') overlay.hidden = !overlay.hidden;
});
bridge.eventBus.dispatchEvent(CommonEventBusKeys.NGF_OL_HOTKEY_DEFAULTS_LOADED, {
  game,
  activationHotkeyName: null,
  hotkeys: { [TOGGLE_HOTKEY_NAME]: TOGGLE_HOTKEY },
});
document.body.dataset.ready = 'true';

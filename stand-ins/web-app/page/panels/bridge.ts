/*
 * Shows the app version and the window's key, type and token as they are when the card is filled,
 * and offers a button that logs a line with the current path.
 */
import { bridge, globals } from '../bridge';
import type { Panel } from '../panel';

export const panel: Panel = {
  title: 'Bridge',
  order: 90,
  fill(card) {
    card.fact('version', 'App version', bridge.version);
    card.fact('window-key', 'Window', globals.__WINDOW_KEY__);
    card.fact('window-type', 'Type', globals.__WINDOW_TYPE__);
    card.fact('window-token', 'Token', globals.__WINDOW_TOKEN__);
    card.button('write-log', 'Write a log line', () =>
      globals.__LOGGER__.info('Hello from the page', { at: location.pathname }),
    );
  },
};

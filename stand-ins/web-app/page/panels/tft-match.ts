/*
 * Offers the shared match controls for TFT, with ids that begin with `tft-` to keep them apart
 * from LoL's.
 */
import { showMatchControls } from '../match-controls';
import type { Panel } from '../panel';

export const panel: Panel = {
  title: 'Play a TFT match',
  order: 19.5,
  fill: (card) =>
    showMatchControls(card, { game: 'tft', prefix: 'tft-' }, (button) =>
      button('quit', 'Quit the game', 'quit'),
    ),
};

/*
 * Offers the shared match controls for LoL, with extra buttons that change or disturb the scripted
 * client.
 */
import { showMatchControls } from '../match-controls';
import { element, type Panel } from '../panel';

export const panel: Panel = {
  title: 'Play a LoL match',
  order: 19,
  // With an empty prefix the element ids stand as written, while the commands get the game in
  // front: 'dodge' is sent as `lol.dodge`. Line breaks go straight into the card's body, so their
  // place follows the order of these calls.
  fill: (card) =>
    showMatchControls(card, { game: 'lol', prefix: '' }, (button) => {
      button('dodge-match', 'Dodge', 'dodge');
      card.body.append(element('br'));
      button('start-client', 'Start the client', 'startClient');
      button('quit-client', 'Quit it', 'quitClient');
      button('crash-client', 'Crash it', 'crashClient');
      button('cut-socket', 'Cut its socket', 'cutSocket');
      button('masquerade', 'Hide and disguise the next players, or show them', 'masquerade');
      button('withhold-names', 'Let it withhold names, or tell them', 'withholdNames');
      card.body.append(element('br'));
      button('fail-store', 'Let the content store fail, or mend it', 'failStore');
    }),
};

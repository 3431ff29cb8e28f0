import { OwGameId } from '@corvantile/corv-shared/common/types/ow-games';
import { TftOverlayWidgetNameElectron as TftWindow } from '@corvantile/game-tft/overlay/widgets';
import { OverlayPlayer, VIEWS } from '../harness/overlay-player';
import type { Story } from '../harness/story';
import { finishTftMatch, loadTftMatch, untilSetLoaded } from '../harness/tft-match';
import { inWidget } from '../harness/tft-overlay';
import { outage, type Troubles } from './troubles';

const SCOUTING_KEYS = [17, 88];
const PLAYER_CARD = '[role=article]';

/** Plays a match from the menu to the last round, with the help that is due at each step. */
export async function playTft(story: Story, { during, backends, staysOpen }: Troubles): Promise<void> {
  const { games, tft } = story.standIns;
  const windows = await loadTftMatch(story);
  // The player may have come from another game, and looks at this one only now.
  await games.setGameWindow(OwGameId.TFT_UNREAL, VIEWS['1080p']);
  const main = new OverlayPlayer(story, TftWindow.MAIN_WINDOW, windows.main);
  const scouting = new OverlayPlayer(story, TftWindow.LIVE_COMPANION_WINDOW, windows.liveCompanion);
  await untilSetLoaded(windows);
  await tft.match.advanceTo('lobby');
  await main.untilShown(inWidget('MAIN_MENU'));
  await games.pressKeys(...SCOUTING_KEYS);
  await scouting.untilShown(PLAYER_CARD, tft.match.current.players[1]!.gameName);

  using _outage = backends === 'fail' ? outage(story) : null;
  await during?.(story);
  await games.pressKeys(...SCOUTING_KEYS);
  await scouting.untilGone(PLAYER_CARD);
  await tft.match.advanceTo('augments');
  await main.untilShown(inWidget('LIVE_AUGMENTS', '[role=group]'), 'Moonblade Vanguard');
  await finishTftMatch(story);
  if (!staysOpen) await tft.match.quit();
}

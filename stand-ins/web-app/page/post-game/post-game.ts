/*
 * Draws the result of a match into one article below the page header. Results, static data and
 * game states come over the event bus, and the stored clips of the last match fill the article
 * only if nothing else has by then. The champions table is shared by the listeners, so a later
 * result is drawn with the newest one.
 */
import { formatDurationFlex } from '@corvantile/corv-shared/common/format/duration';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { LOL_DESKTOP_BRIDGE } from '@corvantile/game-lol/desktop-bridge';
import type { VideoHighlightItem } from '@corvantile/game-lol/highlights/video-item';
import { LCStep } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import type { PostGameResult } from '@corvantile/game-lol/types/post-game';
import { bridge } from '../bridge';
import { box, inWords } from '../live-companion/pieces';
import { element } from '../panel';
import { clips } from './clips';
import { type Champions, scoreboard } from './scoreboard';
import './post-game.css';

const lol = openGameBridge(bridge, LOL_DESKTOP_BRIDGE);

/** Shows a match's result until the next one is played. A page that has heard none shows the last match's clips. */
export async function showPostGame(): Promise<void> {
  const article = element('article', { id: 'post-game', className: 'lol-view' });
  document.querySelector('header')?.after(article);
  let champions: Champions = null;

  function show(heading: string, notes: HTMLElement[], blocks: (HTMLElement | null)[]): void {
    article.replaceChildren(box('title', element('h2', {}, heading), ...notes), box('blocks', ...blocks));
  }

  function showResult({
    matchData,
    highlights,
    dataSource,
    postGameError,
    highlightsError,
  }: PostGameResult): void {
    const summary =
      matchData && `${inWords(matchData.queue)} · ${formatDurationFlex(matchData.duration ?? 0)}`;
    const errors = [postGameError, highlightsError].filter(isDef).join(' · ');
    // All three notes are drawn each time, with empty text where there is nothing to say, so their
    // ids pg-summary, pg-errors and pg-source can be found after any result.
    const notes = Object.entries({ summary, errors, source: dataSource }).map(([name, text]) =>
      element('output', { id: `pg-${name}` }, text ?? ''),
    );
    const teams = matchData ? scoreboard(matchData, champions) : [];
    show(outcomeOf(matchData), notes, [clips('Highlights', highlights ?? []), ...teams]);
  }

  bridge.eventBus.addRemoteEventListener(
    LOL_IPC_MESSAGE.LOL_LC_STATIC_DATA,
    (data) => (champions = data.championsById ?? champions),
  );
  // This is awaited before the result listener is added. Otherwise a result that was already
  // waiting would be drawn without champions.
  champions = ((await lol.getStaticData()).championsById as Champions) ?? champions;
  // A result that has waited for this page comes at once.
  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_POST_GAME_DATA, showResult);
  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_STATE, ({ lcStep }) => {
    // Any other step means that a new match is under way, so the old result goes.
    if (lcStep !== LCStep.HOME && lcStep !== LCStep.POST_GAME) article.replaceChildren();
  });
  const stored = await clipsOfLastMatch();
  // A result may have come while the clips were loading, and it must not be replaced by them.
  if (stored.length > 0 && !article.hasChildNodes()) show('Last match', [], [clips('Highlights', stored)]);
}

function outcomeOf(match: PostGameResult['matchData']): string {
  // A missing match, team or result all end as undefined here, which reads "Match over".
  const result = match?.teams?.find((team) => team?.teamId === match.subject?.team)?.result;
  if (!result) return 'Match over';
  return result === 'WON' ? 'Victory' : 'Defeat';
}

async function clipsOfLastMatch(): Promise<VideoHighlightItem[]> {
  // Asks for a single entry. With no match stored the answer is an empty list, and the article
  // stays empty.
  const [newest] = (await lol.getAllHighlightsData(null, 1)).list;
  return newest ? ((await lol.getPostGameHistoricalHighlights(newest.matchId)) as VideoHighlightItem[]) : [];
}

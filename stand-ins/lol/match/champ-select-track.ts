/*
 * Plays a champion select as a list of timed changes to one `Selection`. Each change is merged
 * into that object, and the whole session is then published again, so a step names only what
 * differs from the step before. The player's choice of spells publishes in the same way between
 * steps. When the game starts, the match's runes are settled and the session is removed.
 */
import { dispose } from '@corvantile/framework/disposable';
import { LcuUri } from '@corvantile/game-lol/client/lcu-uri';
import type { Cue, Track } from '../../scripted-games/match-timeline';
import type { GameClient } from '../client/game-client';
import type { Match } from './script';
import { Selection } from './selection';

/** The client tells of every selection under both. */
const SESSION_URIS = [LcuUri.LOBBY_BUILDER_CHAMP_SELECT_SESSION, LcuUri.CHAMP_SELECT_SESSION];
const SECONDS_OF_A_PICK = 20;
const SECONDS_OF_LAST_ADVICE = 8;

type Change = Partial<Pick<Selection, 'phase' | 'turnsDone' | 'showsIntents' | 'cards'>>;

export function champSelectTrack(match: Match, client: GameClient): Track {
  const { scenes, player } = match;
  const selection = new Selection(match, client.newSecret());
  // Without a change it publishes the selection as it stands, which is enough after `player`
  // itself was altered.
  const publish = (change: Change = {}) => {
    const session = Object.assign(selection, change).toSession();
    for (const uri of SESSION_URIS) client.resources.set(uri, session);
  };
  // The defaults are read at each event, so a choice of only one spell keeps the other as it is
  // now.
  const spellChoices = client.on(
    'spellsChosen',
    ({ spell1Id = player.spell1Id, spell2Id = player.spell2Id }) => {
      // `player` is also one of the match's participants, so the flow session shows the new spells
      // too.
      Object.assign(player, { spell1Id, spell2Id });
      publish();
    },
  );
  const end = () => {
    dispose(spellChoices);
    for (const uri of SESSION_URIS) client.resources.delete(uri);
  };
  const isSkipped = match.mode.selection === 'skipped';
  // A skipped selection keeps only the last step, at -65 - 2 = -67, which is also its
  // `champ-select` moment.
  const steps: [at: number, Change][] = [
    ...(isSkipped ? [] : stepsOfChoice(match, selection)),
    [scenes['game-start'] - 2, { phase: 'GAME_STARTING' }],
  ];
  const recommendRunes = () => isSkipped || client.runePages.recommendFor(player.championId);
  // Must run before `end` at the same moment is done with the selection; without a current page
  // the runes are undefined.
  const takeRunes = () => {
    const { runePages, playerSlots } = client;
    client.runesOfMatch = isSkipped
      ? playerSlots.runesFor(player.championId)
      : runePages.current?.selectedPerkIds;
  };
  return {
    cues: [
      ...steps.map(([at, change]): Cue => [at, () => publish(change)]),
      [scenes['game-start'] - SECONDS_OF_LAST_ADVICE, recommendRunes],
      [scenes['game-start'], takeRunes],
      [scenes['game-start'], end],
    ],
    end,
  };
}

function stepsOfChoice(match: Match, selection: Selection): [number, Change][] {
  return [
    ...(selection.turns.length > 0 ? stepsOfTurns(match, selection) : stepsOfDealing(match)),
    [match.scenes.finalization, { phase: 'FINALIZATION' }],
  ];
}

function stepsOfTurns({ scenes, player }: Match, { turns }: Selection): [number, Change][] {
  // Some turn must be a pick: -1 would make the slice below start at the last turn.
  const firstPick = turns.findIndex(({ type }) => type === 'pick');
  // The last match, since the player may also act in an earlier ban turn.
  const playersPick = turns.findLastIndex(({ actors }) => actors.includes(player));
  const picks = turns.slice(firstPick).map((_, index): [number, Change] => {
    const turn = firstPick + index;
    // Counts from the player's own pick, which ends exactly at `locked-in`. With that at -170, the
    // turn before it ends at -190 and the second after it at -130. `turnsDone` is a count, hence
    // the 1 added to the index.
    return [scenes['locked-in'] + (turn - playersPick) * SECONDS_OF_A_PICK, { turnsDone: turn + 1 }];
  });
  return [
    [scenes['champ-select'], {}],
    [scenes['champ-select'] + 5, { showsIntents: true }],
    [scenes.bans, { phase: 'BAN_PICK' }],
    [scenes.picks - 3, { turnsDone: 1 }],
    [scenes.picks, { turnsDone: firstPick }],
    ...picks,
  ];
}

/** There are no turns, so the timer is in its last phase from the start. */
function stepsOfDealing({ scenes }: Match): [number, Change][] {
  // With the usual times, the cards are chosen at -255, benched at -254 and swapped at -170.
  return [
    [scenes['champ-select'], { phase: 'FINALIZATION' }],
    [scenes.bans, { cards: 'chosen' }],
    [scenes.bans + 1, { cards: 'benched' }],
    [scenes['locked-in'], { cards: 'swapped' }],
  ];
}

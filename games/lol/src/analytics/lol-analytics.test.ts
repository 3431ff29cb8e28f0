/*
 * Checks the analytics methods through one table: each row names a rule, runs one method and lists
 * the calls it should make. callsOf runs the sender and returns its calls, each as a kind
 * ('event', 'people', 'super' or 'unset') followed by the arguments. Comparing whole lists fixes
 * the number and order of calls as well as their content.
 */
import { type Call, callsOf } from '@corvantile/testing/analytics-calls';
import { expect, test } from 'vitest';
import { LolAnalytics } from './lol-analytics';

/**
 * Taken from the assembled object rather than the feature modules, so the tests also cover how the
 * groups are wired together.
 */
const { lc, liveCompanion, gameOverlay, highlights, postGame, vrx } = LolAnalytics;
/**
 * Written as plain texts, not enum members, so that a change to the property names or the fallback
 * value shows up as a failure.
 */
const UNKNOWN_MATCH = { 'Game type': 'UNKNOWN', 'Summoner region': 'UNKNOWN', 'Summoner role': 'UNKNOWN' };
/**
 * Functions are compared by identity, so the feedback row must pass and expect this same one.
 */
const onSent = () => {};

// The rest element in the tuple lets a row expect several calls. The overlay row needs three in
// order: super property, profile, event. The row for a failed import also shows role texts: 'ADC'
// is reported as 'Bottom' and a missing role as 'Unknown'.
test.each<[string, () => void, ...Call[]]>([
  ['an empty step removes the phase', () => lc.setLcPhase(''), ['unset', 'Live companion phase']],
  ['a step sets the phase', () => lc.setLcPhase('lobby'), ['super', { 'Live companion phase': 'lobby' }]],
  [
    'a page without a match names it unknown',
    () => lc.lobbyLoaded('', null, undefined),
    ['event', 'Lobby loaded', UNKNOWN_MATCH],
  ],
  [
    'loaded players are counted',
    () => lc.preGameSummonersDataIsNotLoaded('own', null, null, null, 3, 4),
    [
      'event',
      'Pre game data is not loaded',
      { ...UNKNOWN_MATCH, 'Pre game type': 'own', Value: 7, 'Additional info': 'Allies: 3, Enemies: 4' },
    ],
  ],
  [
    'post-game codes become texts',
    () => lc.postGameIsNotLoaded('NO_LC_DATA', null),
    ['event', 'Post game is not loaded', { Error: 'No live companion data', 'Data source': 'Unknown' }],
  ],
  [
    'auto import is kept in the profile, by widget',
    () => lc.autoImportSwitched('Runes', false),
    ['event', 'Auto import switched', { Widget: 'Runes', On: 'No' }],
    ['people', { 'Live companion - auto import - Runes': 'No' }],
  ],
  [
    'the second screen sends its flag as a boolean',
    () => lc.disableMultipleScreensOnOff(true),
    ['people', { 'LoL LC disable multiple screens': 'Yes' }],
    ['event', 'LC disable multiple screens setting switched', { Value: true }],
  ],
  [
    'a failed import names each status and both roles',
    () => liveCompanion.buildImportError(7, 4, 5, undefined, 'ADC', undefined, 'ARAM'),
    [
      'event',
      'Build import error',
      {
        'Build ID': 7,
        'Runes import status': 'Invalid perks count',
        'Spells import status': 'No game session',
        'Game items import status': 'Empty import result',
        'Game role': 'Unknown',
        'Import role': 'Bottom',
        'Game type': 'ARAM',
      },
    ],
  ],
  [
    'the overlay names its game before it reports',
    () => gameOverlay.lolOverlayLoaded('ALWAYS', 0.75, ['KDA'], 'VERTICAL', 'GOLD'),
    ['super', { Game: 'lol' }],
    [
      'people',
      {
        'Perf tracker display mode': 'ALWAYS',
        'Perf tracker layout': 'VERTICAL',
        'Perf tracker opacity': 0.75,
        'Perf tracker metric': ['KDA'],
        'Perf tracker metrics number': 1,
        'Perf tracker tier': 'GOLD',
      },
    ],
    ['event', 'In-Game overlay loaded'],
  ],
  [
    'a clicked highlight sends the titles of its known tags',
    () =>
      highlights.highlightsElementClicked(
        'ahri',
        ['duel', 'constructor', 'gold-swing-negative'],
        null,
        -2,
        'negative',
      ),
    [
      'event',
      'Highlight element clicked',
      {
        Type: 'Negative',
        'Game type': 'UNKNOWN',
        'Champion slug': 'ahri',
        Tag: ['Duel', 'Gold Throw'],
        Score: -2,
      },
    ],
  ],
  [
    'feedback leaves out what is empty and passes its callback on',
    () =>
      postGame.missingPostgameHighlight(
        { matchId: 1, rolename: '', type: 'kill', gameStage: 'mid', tags: ['duel', 'skirmish'] },
        onSent,
      ),
    [
      'event',
      'Highlight feedback form clicked',
      { 'Match ID': 1, Type: 'kill', 'Game stage': 'mid', Tag: 'duel,skirmish' },
      onSent,
    ],
  ],
  [
    'a name is composed',
    () => vrx.performanceOverviewSwipe('left'),
    ['event', 'Performance overview slider swapped', { Type: 'left' }],
  ],
])('%s', (_name, send, ...expected) => {
  // toEqual treats a property that is undefined like one that is absent. That is why the highlight
  // row need not list its missing origin slug, nor the feedback row its emptied role; a null would
  // have to be listed.
  expect(callsOf(send)).toEqual(expected);
});

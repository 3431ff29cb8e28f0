/*
 * Checks the analytics facade from the outside: each row of one table names a case, gives a
 * function that sends something, and lists the calls expected from it. The callsOf helper runs
 * that function and returns what was recorded as tuples, whose first item is the kind of call,
 * such as super, people, unset or event. The rows cover how flags, empty values and votes are
 * worded, and in which order stored properties and events go out.
 */
import { type Call, callsOf } from '@corvantile/testing/analytics-calls';
import { expect, test } from 'vitest';
import { TftAnalytics } from './tft-analytics';

const { gameOverlay, expertVideo, elements, liveCompanion, recommendComp, recommendCompOverlay } =
  TftAnalytics;

// The rest element in the tuple type lets a row expect several calls after its title and function.
// Some rows pass a method bare, such as liveCompanion.liveCompanionLoaded, so those methods must
// work without a this.
test.each<[string, () => void, ...Call[]]>([
  [
    'the set and the settings are stored before the first event',
    () => gameOverlay.tftOverlayLoaded('set19', true, false, true, false, false, true, 'full-moon', 1.2),
    ['super', { 'Game set': 'set19' }],
    [
      'people',
      {
        TeamCompsOn: 'Yes',
        NotificationsOn: 'No',
        HighlightsOn: 'Yes',
        LevelingGuideOn: 'No',
        ItemsCheatSheetOn: 'No',
        ItemsRecommendationOn: 'Yes',
        DefaultTeamComp: 'full-moon',
        Scale: 1.2,
      },
    ],
    ['event', 'TFT overlay loaded'],
  ],
  [
    'the set goes before the last event',
    gameOverlay.tftOverlayUnloaded,
    ['unset', 'Game set'],
    ['event', 'TFT overlay unloaded'],
  ],
  ['an empty set removes the set', () => expertVideo.setGameSet(''), ['unset', 'Game set']],
  [
    'a switch says yes or no',
    () => gameOverlay.highlightsSwitched(false),
    ['event', 'Shop highlights switched', { On: 'No' }],
  ],
  [
    'a filter without a result sends the empty text',
    () =>
      gameOverlay.filterByItemsGetRecommendationClicked('By items', ['reaper', 'sunwing'], null, 'My comps'),
    [
      'event',
      'Get recommendation clicked',
      {
        Widget: 'By items',
        'Filter value': 'reaper, sunwing',
        'Filter result': '',
        'Team comp section': 'My comps',
      },
    ],
  ],
  [
    'a notification',
    () => gameOverlay.tftNotificationSeen('EARLY', '2-2'),
    [
      'event',
      'Notification seen',
      { 'Recommend Me a Comp stage': 'EARLY', 'Is Overlay': 'Overlay', 'Game round': '2-2' },
    ],
  ],
  [
    'the live companion counts as desktop',
    liveCompanion.liveCompanionLoaded,
    ['event', 'TFT Live companion loaded', { 'Is Overlay': 'Desktop', 'Quick combination used': false }],
  ],
  [
    'a community composition has a name of its own',
    () => elements.compositionClicked('community-comps', true),
    ['event', 'Community comp element clicked', { 'Is opened': 'True' }],
  ],
  [
    'a withdrawn vote counts as down',
    () => elements.voteClicked('TFT_COMPOSITION_VOTE_NONE'),
    ['event', 'Downvote comp element clicked'],
  ],
  [
    'signing in is a button',
    () => recommendComp.signInClicked('Rail'),
    [
      'event',
      'Button clicked',
      {
        Type: 'Primary',
        Slug: 'Log in',
        'Details slug': 'TFT recommend comp sign in btn',
        'Widget name': 'Rail',
      },
    ],
  ],
  [
    "the overlay's recommender names where and when",
    () => recommendCompOverlay.requested({ entryPoint: 'Meta tab', gameRound: '3-3', isRefresh: true }),
    [
      'event',
      'TFT overlay recommend comp requested',
      { 'Entry point': 'Meta tab', 'Game round': '3-3', 'Is Overlay': 'Overlay', 'Is refresh': true },
    ],
  ],
])('%s', (_, send, ...calls) => {
  // The whole list is compared, so a missing, extra or reordered call fails the row. In the unload
  // row, for example, the unset must come before the event.
  expect(callsOf(send)).toEqual(calls);
});

/*
 * Builds small past matches and checks how they are joined with content, laid out, summed up and
 * described. `player` makes one participant and `played` wraps it in a match that blue won, so a
 * test states just the fields it cares about. Connected matches then feed the team layouts and the
 * recent summary, while runes, purchases and promotions get literal input.
 */
import { applyStringParams } from '@corvantile/corv-shared/common/i18n/translate';
import { describe, expect, it } from 'vitest';
import type { MatchFragment, MatchSubjectFragment } from '../../api/dynamic/operations.generated';
import { sparse } from '../../rules/content.fixture';
import { connectBadges, connectMatch, transformToPlaystylesParams } from './connected-match';
import { connectItemPath, connectPerksToVars } from './played-build';
import { calculatePromotionProgress, preparePromotionSequence } from './promotion';
import { calcRecentMatchesSummary } from './recent-matches';
import { formatGameTeam, formatGameTeams, isTeamWon } from './teams';

/**
 * An id outside this dictionary, such as 99 below, counts as an unknown champion.
 */
const CHAMPIONS = {
  1: { slug: 'annie', name: 'Annie' },
  2: { slug: 'olaf', name: 'Olaf' },
  3: { slug: 'galio', name: 'Galio' },
};

/**
 * `more` is spread last, so it overrides the defaults, with null too.
 */
const player = (gameName: string, more: Partial<MatchSubjectFragment> = {}) =>
  sparse<MatchSubjectFragment>({
    gameName,
    tagLine: 'EUW',
    region: 'EUW',
    championId: 1,
    team: 'BLUE',
    role: 'MID',
    ...more,
  });

function played(
  own: Partial<MatchSubjectFragment>,
  others = [player('Foe', { team: 'RED', championId: 2 })],
) {
  // A KDA of 4/2/6 comes to (4 + 6) / 2 = 5, the `avgKda` expected of the summary.
  const subject = player('Me', { kda: sparse({ k: 4, d: 2, a: 6 }), kp: 50, ...own });
  const teams: MatchFragment['teams'] = [
    sparse({ teamId: 'BLUE', result: 'WON' }),
    sparse({ teamId: 'RED', result: 'LOST' }),
  ];
  // The subject is also one of the participants, so a search for its opponent has to rule it out
  // by name.
  const match = sparse<MatchFragment>({
    matchId: 7,
    startedAt: 'noon',
    subject,
    teams,
    participants: [subject, ...others],
  });
  return connectMatch(match, CHAMPIONS, null, null, { 9: { riotId: 9, name: 'Crown', type: ['prismatic'] } });
}

describe('a past match', () => {
  it('gets its content, and loses players of unknown champions', () => {
    // Item 9 is in the dictionary and item 8 isn't, so the second entry shows what an unknown item
    // falls back to.
    const match = played({ finalBuild: [9, 8], sightWardsPlaced: 3, farsightWardsPlaced: 1 }, [
      player('New', { championId: 99 }),
    ])!;
    expect(match.subject).toMatchObject({
      isWon: true,
      totalSightWardsPlaced: 4,
      connectedFinalBuild: [{ type: 'prismatic' }, { type: null, name: '' }],
    });
    // `toMatchObject` compares array lengths, so a single entry here proves that the player of
    // champion 99 was dropped.
    expect(match.participants).toMatchObject([
      { finalBuild: [{ slug: '9', name: 'Crown', isPrismatic: true }, { slug: '8' }] },
    ]);
    // Without a known champion for the subject the whole match is null.
    expect(played({ championId: 99 })).toBeNull();
  });

  it('knows a team that has an id by that alone', () => {
    // The `id` RED decides, although `teamId` and the result would make it a win.
    expect(isTeamWon('BLUE', [{ id: 'RED', teamId: 'BLUE', result: 'WON' }])).toBe(false);
  });

  it.each([
    [5_400_000, 90],
    [45, 45],
  ])('reads the experience badge with %d as %d minutes', (time, minutes) => {
    // The large value is read as milliseconds, 5,400,000 / 60,000 = 90, and the small one passes
    // unchanged.
    const slug = 'most_experienced_player' as never;
    expect(connectBadges([{ slug, type: null, values: [3, time] }], { [slug]: { slug } })).toMatchObject([
      { values: [3, minutes] },
    ]);
  });

  it("fills a badge's text", () => {
    expect(applyStringParams('{{$1}} in {{$2}}', transformToPlaystylesParams([1234, 7])!)).toBe('1,234 in 7');
  });

  it('lays out by role, or by falling name', () => {
    const { participants } = played({}, [player('Zed'), player('Al', { role: 'TOP' })])!;
    const blueOf = (queue: 'ARAM' | 'RANKED_SOLO') =>
      formatGameTeams(participants, queue).map(({ blue }) => blue?.gameName ?? '');
    // Zed shares the role of Me and comes later in the list, so he gets no row.
    expect(blueOf('RANKED_SOLO')).toEqual(['Al', '', 'Me', '', '']);
    expect(blueOf('ARAM')).toEqual(['Zed', 'Me', 'Al', '', '']);
    // Here both stay, and the later Zed goes before Me.
    expect(formatGameTeam(participants, 'BLUE').map(({ gameName }) => gameName)).toEqual(['Al', 'Zed', 'Me']);
  });
});

it('sums up the window, in which a skipped match still divides', () => {
  // With a window of 4 the fifth match is cut off; counted, it would give Galio two games and the
  // first place.
  const history = [
    { championId: 3 },
    { championId: 2, role: 'TOP', team: 'RED' },
    { championId: 1, role: 'ADC' },
    { team: null },
    { championId: 3 },
  ] as const;
  const summary = calcRecentMatchesSummary(
    history.map((own) => played(own)!),
    CHAMPIONS,
    4,
  );
  // Three counted games of 4 kills over a window of four give 12 / 4 = 3.
  expect(summary).toMatchObject({
    wins: 2,
    looses: 1,
    k: 3,
    matches: [{ opponentChampion: { slug: 'olaf' } }, { opponentChampion: null, isWin: false }, {}],
    roleStats: { rolename: 'MID', avgKda: 5, kp: 50 },
    championsStats: [{ championSlug: 'annie' }, { championSlug: 'olaf', looses: 1 }],
  });
});

it('tells what runes did and what was bought', () => {
  const perk = { name: 'Rune', matchResultStatsLabels: ['First', 'Second'] };
  // The 0 is skipped, and `var3` of 5021 has no third label. Id 5021 lies just past the shard
  // range, so it stays a rune.
  const vars = [
    { id: 8008, var1: 12, var2: 5 },
    { id: 5021, var1: 0, var2: 7, var3: 1 },
  ];
  expect(
    connectPerksToVars({ IDs: [8008, 5021, 5020, 1] }, vars, { 8008: perk, 5021: perk, 5020: perk }),
  ).toMatchObject({
    runes: [
      { attributes: [{ description: 'First', value: '12:5' }] },
      { attributes: [{ description: 'Second', value: '7' }] },
    ],
    shards: [{ id: 5020 }],
  });
  // A purchase without items leaves no entry.
  expect(connectItemPath([{ timestamp: 65_000, items: [9] }, { timestamp: 1 }])).toEqual([
    { label: '01:05', items: ['9'] },
  ]);
});

it('follows a promotion', () => {
  // The loss replaces the first N, so WNN becomes WLN.
  expect(preparePromotionSequence(calculatePromotionProgress('WNN', null, false)!)).toEqual([
    true,
    false,
    null,
  ]);
  expect(calculatePromotionProgress('WNNNN', 'NNNNN', true)).toBeNull();
});

// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * The single $input of the refresh mutation. Both fields are required, so even a refresh of one
 * profile sends source plus a one-element inputs array.
 */
export type LolRefreshProfilesInput = {
  source: LoLProfileSource;
  inputs: Array<LolProfileInput>;
};

/**
 * A profile is addressed by gameName, tagLine and region together, and none of the three may be
 * left out. The type also accepts the region values ALL and UNKNOWN, so a caller wanting a
 * concrete region has to check for them itself.
 */
export type LolProfileInput = {
  gameName: string;
  tagLine: string;
  region: Region;
};

/**
 * Used both as a query variable and in results. It is separate from the gameMode literals inside
 * the query texts: SUMMONER_RIFT, for instance, appears there but is not a member here, so a
 * gameMode cannot be typed with this union.
 */
export type VirtualQueue =
  | 'ARAM'
  | 'ARENA'
  | 'BLIND_PICK'
  | 'NEXUS_BLITZ'
  | 'NORMAL_BLIND'
  | 'NORMAL_DRAFT'
  | 'OTHER'
  | 'QUICK_PLAY'
  | 'RANKED_FLEX'
  | 'RANKED_SOLO'
  | 'SCOUTING_GROUNDS'
  | 'SWIFTPLAY'
  | 'UNKNOWN';

/**
 * Five of these values also occur as bare literals in the text of LcChampionBuildsByRoleFragment,
 * where the TypeScript compiler does not see them. A change to this union therefore raises no
 * error there.
 */
export type Rolename =
  | 'ADC'
  | 'JUNGLE'
  | 'MID'
  | 'SUPPORT'
  | 'TOP'
  | 'UNKNOWN';

export type Region =
  | 'ALL'
  | 'BR'
  | 'EUNE'
  | 'EUW'
  | 'JP'
  | 'KR'
  | 'LAN'
  | 'LAS'
  | 'ME'
  | 'NA'
  | 'OCE'
  | 'PBE'
  | 'PH'
  | 'RU'
  | 'SG'
  | 'TH'
  | 'TR'
  | 'TW'
  | 'UNKNOWN'
  | 'VN';

/**
 * Upper-case spelling of a player's tier. It does not line up with LolChampionRankFilter, which
 * writes GrandMaster where this has GRANDMASTER, so going from one to the other takes an explicit
 * mapping and not a cast. The members stand in alphabetical order, so position says nothing about
 * rank.
 */
export type SummonerTier =
  | 'BRONZE'
  | 'CHALLENGER'
  | 'DIAMOND'
  | 'EMERALD'
  | 'GOLD'
  | 'GRANDMASTER'
  | 'IRON'
  | 'MASTER'
  | 'PLATINUM'
  | 'SILVER'
  | 'UNRANKED';

/**
 * Alphabetical order puts S last, and so does a plain string sort of the values: A, B, C, D, S.
 * Code that shows S first needs an order of its own.
 */
export type TierLevel =
  | 'A'
  | 'B'
  | 'C'
  | 'D'
  | 'S';

export type LolChampionBuildType =
  | 'ALTERNATIVE'
  | 'HIGHEST_WIN_RATE'
  | 'MATCHUP_SPECIFIC'
  | 'MOST_POPULAR'
  | 'OFF_META'
  | 'OPTIONAL'
  | 'PRO_PLAYERS'
  | 'RECOMMENDED';

/**
 * Tells which part of a build a ChampionBuildItemFragment holds. Find an entry by this value
 * instead of by its index in items, because the type promises nothing about order or about which
 * parts are present.
 */
export type LolChampionBuildItemsListType =
  | 'Boots'
  | 'Core'
  | 'Early'
  | 'FifthItem'
  | 'FirstCore'
  | 'FourthItem'
  | 'FullBuild'
  | 'MythicItem'
  | 'SecondCore'
  | 'Situational'
  | 'SixthItem'
  | 'Starter';

export type LolChampionBuildAugmentRarity =
  | 'All'
  | 'Gold'
  | 'Prismatic'
  | 'Silver';

/**
 * Rank filter for champion statistics. Beside single ranks it has grouped values such as
 * EmeraldPlus and Diamond2Plus that SummonerTier cannot express, so mapping back from this filter
 * to a tier loses information.
 */
export type LolChampionRankFilter =
  | 'All'
  | 'Bronze'
  | 'Challenger'
  | 'Diamond'
  | 'Diamond2Plus'
  | 'DiamondPlus'
  | 'Emerald'
  | 'EmeraldPlus'
  | 'Gold'
  | 'GrandMaster'
  | 'Iron'
  | 'Master'
  | 'MasterPlus'
  | 'Platinum'
  | 'PlatinumPlus'
  | 'Pro'
  | 'Silver'
  | 'Unknown';

export type ProPlayerType =
  | 'OTP'
  | 'Other'
  | 'Pro'
  | 'Streamer';

/**
 * Lower-case keys shared by the skills of a challenge and the entries of skillToFocus, so the two
 * can be matched by direct string comparison.
 */
export type LolPlayerVrxType =
  | 'aggression'
  | 'consistency'
  | 'farming'
  | 'fighting'
  | 'objectives'
  | 'survivability'
  | 'versatility'
  | 'vision';

/**
 * Travels beside resultValue in the game results of a challenge and names how that number is to be
 * presented. It can be null while the number is set, so a formatter needs a fallback branch.
 */
export type LolVrxMetricValueFormat =
  | 'MULTIPLY'
  | 'PERCENT'
  | 'RAW'
  | 'ROUND'
  | 'TIME';

export type PlaystyleBadgeKind =
  | 'GAME'
  | 'VRX'
  | 'UNKNOWN';

export type PlaystyleBadgeType =
  | 'NEGATIVE'
  | 'NEUTRAL'
  | 'POSITIVE'
  | 'UNKNOWN';

export type LoLProfileSource =
  | 'PREGAME'
  | 'WEB';

export type MatchResult =
  | 'DRAW'
  | 'LOST'
  | 'WON';

export type LolMatchTeamId =
  | 'BLUE'
  | 'RED';

export type LolMatchTeamDragonType =
  | 'Air'
  | 'Chemtech'
  | 'Earth'
  | 'Elder'
  | 'Fire'
  | 'Hextech'
  | 'Water';

export type LolMatchTeamMonsterType =
  | 'Baron'
  | 'Drake'
  | 'Tower';

export type LolMatchPlayerHighlightType =
  | 'HighestCS'
  | 'HighestKda'
  | 'MVP'
  | 'MostDmg'
  | 'MostGold'
  | 'MostWards';

/**
 * Closed set of slugs for the badges on a match subject. The slug of SummonerBadgeFragment is a
 * plain string and is not checked against this list, so the two kinds of badge should not share
 * one exhaustive lookup.
 */
export type LolPostGameBadgeSlug =
  | 'ahead_of_the_curve'
  | 'blood_thirsty'
  | 'bringer_of_carnage'
  | 'comeback_king'
  | 'disregard'
  | 'early_game_farmer'
  | 'elite_skirmisher'
  | 'feeder'
  | 'goblin_hoarder'
  | 'good_guy'
  | 'how_could_you'
  | 'immortal'
  | 'lane_tyrant'
  | 'lights_on'
  | 'master_duelist'
  | 'most_experienced_player'
  | 'mvp'
  | 'never_slacking'
  | 'no_control'
  | 'no_dragons_taken'
  | 'on_fire'
  | 'ouch_you_hurt'
  | 'penta_kill'
  | 'pick_up_artist'
  | 'quadra_kill'
  | 'ready_to_rumble'
  | 'safety_first'
  | 'servant_of_darkness'
  | 'stomp'
  | 'superior_jungler'
  | 'survivor'
  | 'team_player'
  | 'teamfight_god'
  | 'triple_kill'
  | 'visionary'
  | 'wanderer'
  | 'wrecking_ball';

export type LolPostGameBadgeType =
  | 'Negative'
  | 'Positive';

/**
 * Sent with each game update as the required status. The values are lower-case with underscores,
 * unlike the upper-case unions for queue and region that go in the same call.
 */
export type LOLGameUpdateInputStatus =
  | 'lol_game_finished'
  | 'lol_game_leave'
  | 'lol_game_started';

/**
 * Coarser than SummonerTier: MASTER_PLUS is the one value above DIAMOND, with no separate MASTER,
 * GRANDMASTER or CHALLENGER, and there is no UNRANKED. Comparing a player's tier with a
 * challenge's tier therefore needs a mapping.
 */
export type ChallengeTier =
  | 'BRONZE'
  | 'DIAMOND'
  | 'EMERALD'
  | 'GOLD'
  | 'IRON'
  | 'MASTER_PLUS'
  | 'PLATINUM'
  | 'SILVER';

/**
 * Variables are matched by name. The key championSlug has to equal $championSlug in the query
 * text, since the fragment refers to that variable too.
 */
export type LcArenaChampionSynergiesVariables = Exact<{
  championSlug: string;
}>;


/**
 * The null on lol repeats at nearly every level below it, so readers have to use optional chaining
 * down to the items array.
 */
export type LcArenaChampionSynergies = { lol: LcArenaChampionSynergiesFragment | null };

/**
 * The same name is declared again further down as a string constant. TypeScript keeps types and
 * values apart, so this one describes the result while the constant holds the GraphQL text. A
 * change to one without the other still compiles but makes the type untrue.
 */
export type LcArenaChampionSynergiesFragment = { champion: { arenaSynergies: { items: Array<{ slug: string | null, synergySlug: string | null, id: string, tier: TierLevel | null, stats: { winRate: number | null, firstPlaceRate: number | null } | null }> | null } | null } | null };

/**
 * The index signature with never means that no variables are taken: an empty object fits, while an
 * object with any real property is rejected.
 */
export type LolLcArenaSynergiesListQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * The items have the same shape as those in LcArenaChampionSynergiesFragment but are written out
 * in place, because this query selects the fields directly and spreads no fragment.
 */
export type LolLcArenaSynergiesListQuery = { lol: { arenaSynergiesList: { items: Array<{ slug: string | null, synergySlug: string | null, id: string, tier: TierLevel | null, stats: { winRate: number | null, firstPlaceRate: number | null } | null }> | null } | null } | null };

export type LolLcArenaChampionsListQueryVariables = Exact<{ [key: string]: never; }>;


export type LolLcArenaChampionsListQuery = { lol: { arenaChampionsList: { items: Array<{ slug: string | null, id: string, tier: TierLevel | null, stats: { winRate: number | null, firstPlaceRate: number | null } | null }> | null } | null } | null };

export type LolLiveCompanionChampionBuildsVariables = Exact<{
  championSlug: string;
}>;


/**
 * One response holds the builds for every role and mode covered by the fragment, so switching
 * between them needs no second request for the same champion.
 */
export type LolLiveCompanionChampionBuilds = { lol: LcChampionBuildsByRoleFragment | null };

/**
 * Nine aliases of the same champion field, which differ just in role or game mode. Each can be
 * null on its own, so a missing jungle build, for example, says nothing about the mid build. ARAM
 * and arena have one entry without a role, while Nexus Blitz is split into ADC and jungle.
 */
export type LcChampionBuildsByRoleFragment = { supportBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, jungleBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, midBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, adcBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, topBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, aramBuildOption: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, nexusBlitzAdcBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, nexusBlitzJungleBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null, arenaBuildOptions: (
    LcChampionBuildFragment
    & LcChampionBuildOptionsFragment
  ) | null };

/**
 * Pairs one build with the filters reported for it. LcChampionBuildOptionsFragment supplies the
 * list of alternatives in the same ChampionBuildFragment shape, so one renderer can serve both.
 */
export type LcChampionBuildFragment = { activeFilters: LcChampionActiveFiltersFragment | null, build: ChampionBuildFragment | null };

export type LcChampionBuildOptionsFragment = { buildsOptions: { options: Array<ChampionBuildFragment> | null } | null };

export type LcChampionActiveFiltersFragment = { patch: string | null, queue: VirtualQueue | null, rank: LolChampionRankFilter | null, region: Region | null, role: Rolename | null, slug: string | null };

/**
 * Apart from id, each top-level field may be null. The number arrays can be null as a whole, but
 * their elements cannot, so one check on the array is enough before reading spells or skillOrder.
 * The augments sit two levels deep: a list of options, each with its own nullable list.
 */
export type ChampionBuildFragment = { id: number, type: LolChampionBuildType | null, championSlug: string | null, patch: string | null, queue: VirtualQueue | null, skillOrder: Array<number> | null, skillMaxOrder: Array<number> | null, vsChampionSlug: string | null, spells: Array<number> | null, vsRole: Rolename | null, role: Rolename | null, items: Array<ChampionBuildItemFragment> | null, perks: ChampionPerkFragment | null, topPlayer: { icon: string | null, type: ProPlayerType | null, team: string | null, name: string | null, rank: { tier: SummonerTier | null } | null } | null, stats: { matchCount: number | null, wins: number | null, totalMatches: number | null } | null, augmentOptions: Array<{ augments: Array<{ id: number, pickRate: number | null, rarity: LolChampionBuildAugmentRarity | null }> | null }> | null };

export type ChampionBuildItemFragment = { type: LolChampionBuildItemsListType | null, items: Array<number> | null, slots: Array<number> | null, timeToTarget: number | null };

export type ChampionPerkFragment = { IDs: Array<number> | null, style: number | null, subStyle: number | null };

/**
 * In objectives, slug is an alias of the server field name, so no name property exists there. In
 * metrics, slug and name are two separate fields. The constraints keep the plain name.
 */
export type LolChallengeFragment = { id: string, name: string | null, tier: ChallengeTier | null, roles: Array<Rolename> | null, backgroundSlug: string | null, skills: Array<{ skill: LolPlayerVrxType | null, name: string | null, metrics: Array<{ slug: string | null, name: string | null }> | null }> | null, conditions: { constraints: Array<{ name: string | null, value: string | null }> | null, objectives: Array<{ description: string | null, slug: string | null }> | null } | null };

/**
 * Two ids meet here: the outer id belongs to the player's challenge, and challenge.id to the
 * challenge definition. Activation takes the definition id; acknowledge, cancel, pause, restart
 * and resume take the outer one. Both are strings, so the compiler will not notice a swap.
 */
export type LolPlayerChallengeFragment = { id: string, status: string | null, result: { matches: Array<{ gameId: string | null, overallResult: string | null, gameResults: Array<{ result: string | null, resultValue: number | null, format: LolVrxMetricValueFormat | null, objective: { value: number | null, description: string | null, slug: string | null } | null }> | null }> | null } | null, challenge: LolChallengeFragment | null };

/**
 * The id is sent as playerChallengeId, so pass the outer id of a LolPlayerChallengeFragment and
 * not the id of its nested challenge.
 */
export type AcknowledgeChallengeVariables = Exact<{
  id: string;
}>;


export type AcknowledgeChallenge = { lol: { challenges: { acknowledge: LolPlayerChallengeFragment | null } | null } | null };

/**
 * Unlike the other challenge mutations, this id is sent as challengeId, so it is the id of a
 * LolChallengeFragment, such as one from recommendedChallenges.
 */
export type ActivateChallengeVariables = Exact<{
  id: string;
}>;


/**
 * The result is a player challenge whose outer id is the one to keep for a later pause, resume,
 * restart or cancel call.
 */
export type ActivateChallenge = { lol: { challenges: { activate: LolPlayerChallengeFragment | null } | null } | null };

export type CancelChallengeVariables = Exact<{
  id: string;
}>;


export type CancelChallenge = { lol: { challenges: { cancel: LolPlayerChallengeFragment | null } | null } | null };

export type PauseChallengeVariables = Exact<{
  id: string;
}>;


export type PauseChallenge = { lol: { challenges: { pause: LolPlayerChallengeFragment | null } | null } | null };

export type RestartChallengeVariables = Exact<{
  id: string;
}>;


export type RestartChallenge = { lol: { challenges: { restart: LolPlayerChallengeFragment | null } | null } | null };

export type ResumeChallengeVariables = Exact<{
  id: string;
}>;


export type ResumeChallenge = { lol: { challenges: { resume: LolPlayerChallengeFragment | null } | null } | null };

export type LolChampionDefaultRolesVariables = Exact<{
  slug: string;
}>;


/**
 * Even with one slug as the filter the answer is a list, so look for the wanted champion in it and
 * allow for an empty or null array. The id is the numeric champion id, which links the slug to
 * data keyed by championId.
 */
export type LolChampionDefaultRoles = { lol: { championsList: { champions: Array<{ roles: Array<Rolename> | null, id: number }> | null } | null } | null };

/**
 * Rank and queue may be left out, null or undefined. The query declares them without an
 * exclamation mark, so the request remains valid without them.
 */
export type LolLcMatchupInsightsVariables = Exact<{
  slug: string;
  rank?: LolChampionRankFilter | null | undefined;
  queue?: VirtualQueue | null | undefined;
}>;


/**
 * The enemies and allies lists can be null independently. Inside an entry both championSlug and
 * delta are guaranteed, so no check is needed there.
 */
export type LolLcMatchupInsights = { lol: { champion: { matchupInsights: { enemies: Array<{ championSlug: string, delta: number }> | null, allies: Array<{ championSlug: string, delta: number }> | null } | null } | null } | null };

/**
 * The short keys come from aliases in the query text: k is kills, d is deaths and a is assists.
 * The three are non-null but can be zero, so a ratio has to handle d equal to 0. The overlay
 * metrics use the full names, so their kda object does not fit this type.
 */
export type KdaFragment = { k: number, d: number, a: number };

/**
 * The key teamId is an alias of the server field id and uses the same BLUE and RED values as team
 * on a participant, which is how players are joined to their team's result.
 */
export type MatchTeamFragment = { result: MatchResult | null, inhibitorKills: number | null, teamId: LolMatchTeamId | null, avgTier: { tier: SummonerTier | null, division: string | null } | null, dragonKills: Array<{ type: LolMatchTeamDragonType, count: number }> | null, objectivesTaken: Array<{ type: LolMatchTeamMonsterType, count: number }> | null };

/**
 * The identity part that participants carry in both the match history and the post-game result.
 * Just championId is guaranteed: gameName, tagLine and region may be null, so comparing a
 * participant with a known player has to cope with missing names.
 */
export type MatchParticipantBaseFragment = { role: Rolename | null, tagLine: string | null, gameName: string | null, region: Region | null, championId: number, championLevel: number | null, team: LolMatchTeamId | null };

/**
 * Every top-level field can be null, including lp and its before and after halves. A null lpDiff
 * means that no value was supplied and should not be shown as a change of 0.
 */
export type MatchParticipantDetailedFragment = { mvpScore: number | null, cs: number | null, csDiff10: number | null, kp: number | null, controlWardsPlaced: number | null, farsightWardsPlaced: number | null, sightWardsPlaced: number | null, wardsCleared: number | null, wardsPlaced: number | null, gold: number | null, finalBuild: Array<number> | null, damageToChampions: number | null, kda: KdaFragment | null, build: { id: number, type: LolChampionBuildType | null, queue: VirtualQueue | null, spells: Array<number> | null, perks: { IDs: Array<number> | null, style: number | null, subStyle: number | null } | null } | null, rank: { tier: SummonerTier | null, division: string | null } | null, lp: { lpDiff: number | null, promoted: boolean | null, before: { lp: number | null, promotionProgress: string | null, rank: { tier: SummonerTier | null, division: string | null } | null } | null, after: { lp: number | null, promotionProgress: string | null, rank: { tier: SummonerTier | null, division: string | null } | null } | null } | null };

export type MatchHighlightsFragment = { region: Region | null, tagLine: string | null, gameName: string | null, type: LolMatchPlayerHighlightType | null, value: number | null };

/**
 * The detail fields are optional because the query includes them conditionally. Undefined means
 * they were not requested, and null means they were requested without a value. The keys repeat
 * MatchParticipantDetailedFragment with a question mark added, so a new detail field shows up in
 * both types.
 */
export type MatchParticipantFragment = MatchParticipantBaseFragment & { mvpScore?: number | null, cs?: number | null, csDiff10?: number | null, kp?: number | null, controlWardsPlaced?: number | null, farsightWardsPlaced?: number | null, sightWardsPlaced?: number | null, wardsCleared?: number | null, wardsPlaced?: number | null, gold?: number | null, finalBuild?: Array<number> | null, damageToChampions?: number | null, kda?: KdaFragment | null, build?: { id: number, type: LolChampionBuildType | null, queue: VirtualQueue | null, spells: Array<number> | null, perks: { IDs: Array<number> | null, style: number | null, subStyle: number | null } | null } | null, rank?: { tier: SummonerTier | null, division: string | null } | null, lp?: { lpDiff: number | null, promoted: boolean | null, before: { lp: number | null, promotionProgress: string | null, rank: { tier: SummonerTier | null, division: string | null } | null } | null, after: { lp: number | null, promotionProgress: string | null, rank: { tier: SummonerTier | null, division: string | null } | null } | null } | null };

/**
 * The subject gets the detail fields unconditionally, plus badges. With
 * withMatchParticipantDetailed set to false, scores and gold are still there for the subject but
 * absent from the entries in participants.
 */
export type MatchSubjectFragment = (
  { badges: Array<{ slug: LolPostGameBadgeSlug, values: Array<number> | null, type: LolPostGameBadgeType | null }> | null }
  & MatchParticipantBaseFragment
  & MatchParticipantDetailedFragment
);

/**
 * The key matchId is an alias of the server's id and is a number here. The game update mutation
 * takes matchId as a string, and challenge results carry a string gameId, so convert before
 * comparing: 123 === "123" is false.
 */
export type MatchFragment = { seasonId: number | null, queue: VirtualQueue | null, startedAt: string | null, duration: number | null, patch: string | null, matchId: number, teams: Array<MatchTeamFragment> | null, subject: MatchSubjectFragment | null, participants: Array<MatchParticipantFragment> | null, avgTier: { tier: SummonerTier | null, division: string | null } | null, laneMatchup: { championId: number } | null };

/**
 * Not a superset of MatchFragment: it adds bans, highlights and further participant numbers but
 * has no match-level avgTier and no laneMatchup. Its participants carry the details without a
 * condition, so those keys are present though possibly null. Code for both shapes should accept
 * just the shared fields.
 */
export type PostGameMatchFragment = { seasonId: number | null, queue: VirtualQueue | null, startedAt: string | null, duration: number | null, patch: string | null, matchId: number, teams: Array<(
    { bans: Array<{ turn: number | null, championId: number | null }> | null }
    & MatchTeamFragment
  )> | null, subject: MatchSubjectFragment | null, participants: Array<(
    { cspm: number | null, damageDealt: number | null, damageTaken: number | null, perks: { IDs: Array<number> | null, style: number | null, subStyle: number | null } | null }
    & MatchParticipantBaseFragment
    & MatchParticipantDetailedFragment
  )> | null, highlights: Array<MatchHighlightsFragment> | null };

/**
 * The first five variables are required and the rest are optional. Match and timeline data can go
 * plain or in the compressed pair, all as strings. The type does not demand any of the four, so a
 * status-only update type-checks.
 */
export type LolLiveCompanionGameUpdateMutationVariables = Exact<{
  matchId: string;
  region: Region;
  gameName: string;
  tagLine: string;
  status: LOLGameUpdateInputStatus;
  match?: string | null | undefined;
  timeline?: string | null | undefined;
  compressedMatch?: string | null | undefined;
  compressedTimeline?: string | null | undefined;
  queue?: VirtualQueue | null | undefined;
}>;


/**
 * Errors arrive as data next to match, so a request that completes can still report failures;
 * check errors as well as match. The two union members are identical, so message is the one thing
 * to read and the kinds of error cannot be told apart.
 */
export type LolLiveCompanionGameUpdateMutation = { lol: { gameUpdate: { match: PostGameMatchFragment | null, errors: Array<
        | { message: string }
        | { message: string }
      > | null } | null } | null };

/**
 * The with flags choose which parts are fetched. withSummonerInfo controls the whole player
 * branch, so when it is false, withSummonerRole, withChallenges and withMatchParticipantDetailed
 * change nothing. recommendedChallengesLimit must be sent even when challenges are switched off,
 * because the query declares it as Int!.
 */
export type LolLcObservableSummonerDataVariables = Exact<{
  gameName: string;
  tagLine: string;
  summonerRegion?: Region | null | undefined;
  role?: Rolename | null | undefined;
  metaPickChampionSlug?: string | null | undefined;
  recommendedChallengesLimit: number;
  withSummonerRole: boolean;
  withSummonerInfo: boolean;
  withTierListChampionsStats: boolean;
  withMatchParticipantDetailed?: boolean | null | undefined;
  withChallenges: boolean;
}>;


/**
 * A question mark marks a part tied to a flag: undefined means it was not asked for, null that the
 * server gave nothing. withSummonerRole governs skillToFocus and the four champion lists together.
 * championsList hangs on lol and not on player, so it can arrive while player is absent.
 */
export type LolLcObservableSummonerData = { lol: { player?: (
      { aId: string | null, challenges?: Array<LolPlayerChallengeFragment> | null, recommendedChallenges?: Array<LolChallengeFragment> | null, queuesStats?: { items: Array<{ virtualQueue: VirtualQueue | null, rank: { division: string | null, tier: SummonerTier | null } | null }> | null } | null }
      & MatchHistoryFragment
      & MyChampionsFragment
    ) & { skillToFocus?: { data: Array<{ name: LolPlayerVrxType | null, value: number | null, goalValue: number | null, description: string | null }> | null } | null } & { bestWinRateChampion?: { items: Array<ChampionMatchupsFragment> | null } | null, mostPlayedChampion?: { items: Array<ChampionMatchupsFragment> | null } | null, worstWinRateAgainstChampion?: { items: Array<ChampionMatchupsFragment> | null } | null, metaPick?: { items: Array<ChampionMatchupsFragment> | null } | null } | null } & { championsList?: { champions: Array<{ id: number, roles: Array<Rolename> | null, roleData: Array<{ role: Rolename | null, currentStats: { winRate: number | null, pickRate: number | null, totalMatchCount: number | null, banRate: number | null } | null }> | null }> | null } | null } | null };

/**
 * Holds one page of at most ten matches, as fixed in the fragment text. hasNext reports that more
 * exist, but the offset is a literal 0, so repeating the query does not move to the next page.
 */
export type MatchHistoryFragment = { matchesHistory: { hasNext: boolean | null, matches: Array<MatchFragment> | null } | null };

export type MyChampionsFragment = { topChampionsByRole: { items: Array<ChampionsMatchupStatsFragment> | null } | null };

/**
 * The counterpart of wins is spelled looses here and in the matchup types, whereas queuesStats has
 * losses. Reading the wrong key on untyped data gives undefined, and sums then turn into NaN.
 */
export type ChampionsMatchupStatsFragment = { championId: number, role: Rolename | null, wins: number | null, looses: number | null, kda: KdaFragment | null };

/**
 * Here skillToFocus is a required key. The summoner query includes the fragment under a flag and
 * so repeats the shape with an optional key, which means its player value has to be narrowed
 * before it fits this type.
 */
export type PlayerSkillToFocusFragment = { skillToFocus: { data: Array<{ name: LolPlayerVrxType | null, value: number | null, goalValue: number | null, description: string | null }> | null } | null };

/**
 * The four lists share one item type and differ in filter and order alone. metaPick is a list as
 * well, although it is limited to one entry, so read its first element and allow for none.
 */
export type ChampionsStatsFragment = { bestWinRateChampion: { items: Array<ChampionMatchupsFragment> | null } | null, mostPlayedChampion: { items: Array<ChampionMatchupsFragment> | null } | null, worstWinRateAgainstChampion: { items: Array<ChampionMatchupsFragment> | null } | null, metaPick: { items: Array<ChampionMatchupsFragment> | null } | null };

/**
 * No win rate is returned, so it has to be worked out: 6 wins and 4 looses give 6 / 10 = 0.6. With
 * both at 0 the division is 0 / 0, which is NaN, and either count can also be null.
 */
export type ChampionMatchupsFragment = { championId: number, wins: number | null, looses: number | null, csm: number | null, kp: number | null, kda: KdaFragment | null };

/**
 * The statistics are split per role inside roleData, so a champion has no single win rate here.
 * Pick the entry whose role matches, and expect currentStats to be null for some.
 */
export type LcChampionTireStatsFragment = { championsList: { champions: Array<{ id: number, roles: Array<Rolename> | null, roleData: Array<{ role: Rolename | null, currentStats: { winRate: number | null, pickRate: number | null, totalMatchCount: number | null, banRate: number | null } | null }> | null }> | null } | null };

/**
 * All four values are required. Tier is a SummonerTier, not a LolChampionRankFilter, so grouped
 * ranks such as DiamondPlus cannot be requested.
 */
export type InGameOverlayTierMetricQueryVariables = Exact<{
  championSlug: string;
  queue: VirtualQueue;
  tier: SummonerTier;
  rolename: Rolename;
}>;


/**
 * The kda object uses kills, deaths and assists, because this query spreads no KdaFragment.
 * Convert the keys before handing it to code written for k, d and a.
 */
export type InGameOverlayTierMetricQuery = { lol: { performanceTrackerMetrics: { metrics: { csm: number | null, gpm: number | null, wpm: number | null, kp: number | null, kda: { kills: number, deaths: number, assists: number } | null } | null } | null } | null };

/**
 * Three flags select the parts. withSummoner gates the player branch, and withChampion gates
 * riftStats as well as the badges and championsMatchups inside player. Those last two therefore
 * need both flags. withChampionCounters works independently, and statsRank affects riftStats and
 * the counters alone.
 */
export type LolLcTeamSummonerDynamicDataVariables = Exact<{
  gameName: string;
  tagLine: string;
  summonerRegion: Region;
  queue: VirtualQueue;
  role: Rolename;
  championSlug: string;
  statsRank?: LolChampionRankFilter | null | undefined;
  withSummoner: boolean;
  withChampion: boolean;
  withChampionCounters: boolean;
}>;


/**
 * rolesStats is asked for one role but still returns a list whose entries carry their own queue.
 * queuesStats spells its count losses, while the role and champion entries spell it looses. In the
 * history points, value is the number and x is a string.
 */
export type LolLcTeamSummonerDynamicData = { lol: { player?: { queuesStats: { items: Array<{ virtualQueue: VirtualQueue | null, wins: number | null, losses: number | null, gamesCount: number | null, rank: { division: string | null, tier: SummonerTier | null } | null }> | null } | null, rolesStats: { roles: Array<{ wins: number | null, looses: number | null, queue: VirtualQueue | null, role: Rolename | null, kda: KdaFragment | null }> | null } | null, badges?: { items: Array<SummonerBadgeFragment> | null } | null, championsMatchups?: { items: Array<{ championId: number, looses: number | null, wins: number | null }> | null } | null } | null, riftStats?: { stats: { winRateHistory: Array<{ value: number, x: string }> | null, pickRateHistory: Array<{ value: number, x: string }> | null, banRateHistory: Array<{ value: number, x: string }> | null } | null } | null } & { championsList?: { champions: Array<{ roleData: Array<{ role: Rolename | null, champion: CounterPicksOptionsFragment | null }> | null }> | null } | null } | null };

/**
 * The values var1 to var3 come as strings, each possibly null, so convert before doing arithmetic
 * with them. slug is the one guaranteed text; name and description may be missing.
 */
export type SummonerBadgeFragment = { slug: string, name: string | null, description: string | null, kind: PlaystyleBadgeKind | null, type: PlaystyleBadgeType | null, var1: string | null, var2: string | null, var3: string | null };

/**
 * Counters are nested per role within a champion list. The role filter is not part of the query,
 * so the caller picks the roleData entry for the role it shows.
 */
export type LcChampionCounterPicksByRoleFragment = { championsList: { champions: Array<{ roleData: Array<{ role: Rolename | null, champion: CounterPicksOptionsFragment | null }> | null }> | null } | null };

export type CounterPicksOptionsFragment = { countersOptions: { options: Array<ChampionCounterOptionFragment> | null } | null };

export type ChampionCounterOptionFragment = { matchupSlug: string | null, matchupRole: Rolename | null, counterMetrics: ChampionCounterMetricsFragment | null };

/**
 * Every metric is nullable, so a missing value must be kept apart from a real 0. kda is a single
 * number in this type, unlike the object with k, d and a found elsewhere.
 */
export type ChampionCounterMetricsFragment = { csm: number | null, dpm: number | null, dtc: number | null, dto: number | null, gd15: number | null, kda: number | null, kp: number | null, looses: number | null, wins: number | null, firstToLevel2: number | null, xpd15: number | null, csd15: number | null, jungle_csd15: number | null, killsInLane: number | null, dts: number | null, jungle_csm: number | null, invadeSoloKills: number | null, neutralObjectiveControl: number | null, effectiveRoams: number | null, itemCompletion: number | null };

export type LolLcAramTeamSummonerDynamicDataVariables = Exact<{
  championSlug: string;
}>;


/**
 * Has no role dimension and adds keepRateHistory to the three histories that the Summoner's Rift
 * query returns. Each history can be null separately.
 */
export type LolLcAramTeamSummonerDynamicData = { lol: { champion: { stats: { rankTotal: number | null, rankValue: number | null, tier: TierLevel | null, totalMatchCount: number | null, banRateHistory: Array<{ value: number, x: string }> | null, pickRateHistory: Array<{ value: number, x: string }> | null, winRateHistory: Array<{ value: number, x: string }> | null, keepRateHistory: Array<{ value: number, x: string }> | null } | null } | null } | null };

export type LolRefreshProfilesMutationVariables = Exact<{
  input: LolRefreshProfilesInput;
}>;


/**
 * As with the game update, failures come back inside the payload, so an empty or null errors list
 * has to be checked before the refresh is taken as successful.
 */
export type LolRefreshProfilesMutation = { lol: { refreshProfiles: { notificationsDetails: Array<string> | null, errors: Array<
        | { message: string }
        | { message: string }
      > | null } | null } | null };

/**
 * Fragment texts are plain strings joined into documents at the end. They must stand above those
 * documents, since a const read before its declaration throws when the module loads. $championSlug
 * is not declared here, so the fragment works just in operations that declare it.
 */
export const LcArenaChampionSynergiesFragment = "fragment LcArenaChampionSynergiesFragment on LoL{champion(filters:{slug:$championSlug}){arenaSynergies(filters:{type:Best top:3}){items{slug synergySlug id tier stats{winRate firstPlaceRate}}}}}";

/**
 * Each alias is required, because GraphQL rejects the same field requested twice with different
 * arguments under one name. Roles and game modes are literals, and the champion slug is the one
 * variable part.
 */
export const LcChampionBuildsByRoleFragment = "fragment LcChampionBuildsByRoleFragment on LoL{supportBuildOptions:champion(filters:{slug:$championSlug role:SUPPORT}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}jungleBuildOptions:champion(filters:{slug:$championSlug role:JUNGLE}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}midBuildOptions:champion(filters:{slug:$championSlug role:MID}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}adcBuildOptions:champion(filters:{slug:$championSlug role:ADC}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}topBuildOptions:champion(filters:{slug:$championSlug role:TOP}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}aramBuildOption:champion(filters:{slug:$championSlug gameMode:ARAM}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}nexusBlitzAdcBuildOptions:champion(filters:{slug:$championSlug gameMode:NEXUS_BLITZ role:ADC}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}nexusBlitzJungleBuildOptions:champion(filters:{slug:$championSlug gameMode:NEXUS_BLITZ role:JUNGLE}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}arenaBuildOptions:champion(filters:{slug:$championSlug gameMode:ARENA}){...LcChampionBuildFragment ...LcChampionBuildOptionsFragment}}";

export const LcChampionBuildFragment = "fragment LcChampionBuildFragment on LolChampion{activeFilters{...LcChampionActiveFiltersFragment}build{...ChampionBuildFragment}}";

export const LcChampionBuildOptionsFragment = "fragment LcChampionBuildOptionsFragment on LolChampion{buildsOptions{options{...ChampionBuildFragment}}}";

export const LcChampionActiveFiltersFragment = "fragment LcChampionActiveFiltersFragment on LolChampionFilters{patch queue rank region role slug}";

export const ChampionBuildFragment = "fragment ChampionBuildFragment on LolChampionBuild{id type championSlug items{...ChampionBuildItemFragment}patch perks{...ChampionPerkFragment}topPlayer{icon type team name rank{tier}}queue skillOrder skillMaxOrder vsChampionSlug spells stats{matchCount wins totalMatches}vsRole role augmentOptions{augments{id pickRate rarity}}}";

export const ChampionBuildItemFragment = "fragment ChampionBuildItemFragment on LolChampionBuildItemsList{type items slots timeToTarget}";

export const ChampionPerkFragment = "fragment ChampionPerkFragment on LolChampionBuildPerk{IDs style subStyle}";

/**
 * The alias slug:name renames the field for objectives, while metrics asks for the real slug.
 * Dropping the alias would leave the declared slug undefined at run time without any compile
 * error.
 */
export const LolChallengeFragment = "fragment LolChallengeFragment on Challenge{id name tier roles backgroundSlug skills{skill name metrics{slug name}}conditions{constraints{name value}objectives{slug:name description}}}";

/**
 * Spreads LolChallengeFragment, so a document that appends this text has to append that one too.
 */
export const LolPlayerChallengeFragment = "fragment LolPlayerChallengeFragment on PlayerChallenge{id status result{matches{gameId overallResult gameResults{objective{slug:name value description}result resultValue format}}}challenge{...LolChallengeFragment}}";

/**
 * These aliases produce the k, d and a keys of the KdaFragment type. The type and this text have
 * to change together.
 */
export const KdaFragment = "fragment KdaFragment on KDA{k:kills d:deaths a:assists}";

export const MatchTeamFragment = "fragment MatchTeamFragment on LolMatchTeams{teamId:id result avgTier{tier division}inhibitorKills dragonKills{type count}objectivesTaken{type count}}";

export const MatchParticipantBaseFragment = "fragment MatchParticipantBaseFragment on LolMatchParticipant{role tagLine gameName region championId championLevel team}";

export const MatchParticipantDetailedFragment = "fragment MatchParticipantDetailedFragment on LolMatchParticipant{mvpScore cs csDiff10 kp controlWardsPlaced farsightWardsPlaced sightWardsPlaced wardsCleared wardsPlaced gold kda{...KdaFragment}finalBuild build{id type queue spells perks{IDs style subStyle}}rank{tier division}damageToChampions lp{before{lp rank{tier division}promotionProgress}after{lp rank{tier division}promotionProgress}lpDiff promoted}}";

export const MatchHighlightsFragment = "fragment MatchHighlightsFragment on LolMatchPlayerHighlight{region tagLine gameName type value}";

/**
 * The include condition uses $withMatchParticipantDetailed, so an operation spreading this
 * fragment has to declare that variable. The post-game fragment avoids this by spreading the base
 * and detailed parts directly.
 */
export const MatchParticipantFragment = "fragment MatchParticipantFragment on LolMatchParticipant{...MatchParticipantBaseFragment ...MatchParticipantDetailedFragment@include(if:$withMatchParticipantDetailed)}";

export const MatchSubjectFragment = "fragment MatchSubjectFragment on LolMatchParticipant{...MatchParticipantBaseFragment ...MatchParticipantDetailedFragment badges{slug values type}}";

export const MatchFragment = "fragment MatchFragment on LolMatch{matchId:id seasonId queue startedAt duration patch teams{...MatchTeamFragment}subject{...MatchSubjectFragment}participants{...MatchParticipantFragment}avgTier{tier division}laneMatchup{championId}}";

export const PostGameMatchFragment = "fragment PostGameMatchFragment on LolMatch{matchId:id seasonId queue startedAt duration patch teams{...MatchTeamFragment bans{turn championId}}subject{...MatchSubjectFragment}participants{...MatchParticipantBaseFragment ...MatchParticipantDetailedFragment cspm damageDealt damageTaken perks{IDs style subStyle}}highlights{...MatchHighlightsFragment}}";

/**
 * Page size and offset are fixed at 10 and 0. Loading older matches would take variables here and
 * in each operation that spreads the fragment.
 */
export const MatchHistoryFragment = "fragment MatchHistoryFragment on LolPlayer{matchesHistory(top:10 skip:0){hasNext matches{...MatchFragment}}}";

export const MyChampionsFragment = "fragment MyChampionsFragment on LolPlayer{topChampionsByRole(mode:Best top:4){items{...ChampionsMatchupStatsFragment}}}";

export const ChampionsMatchupStatsFragment = "fragment ChampionsMatchupStatsFragment on LolPlayerChampionMatchupStatsItem{kda{...KdaFragment}championId role wins looses}";

/**
 * The filter depends on $role from the enclosing operation. If that variable is left out, GraphQL
 * omits rolename from the filter object instead of sending a value.
 */
export const PlayerSkillToFocusFragment = "fragment PlayerSkillToFocusFragment on LolPlayer{skillToFocus(filter:{rolename:$role}){data{name value goalValue description}}}";

/**
 * Four aliased calls of championsMatchups. The first two use mode Best, sorted by win rate and by
 * games, and the third uses mode Worst with ascending win rate, each with up to five entries for
 * $role. metaPick ignores the role and looks up $metaPickChampionSlug with a limit of one.
 */
export const ChampionsStatsFragment = "fragment ChampionsStatsFragment on LolPlayer{bestWinRateChampion:championsMatchups(mode:Best filter:{rolename:$role}sort:{items:{field:WINRATE sort:DESC}}top:5 skip:0){items{...ChampionMatchupsFragment}}mostPlayedChampion:championsMatchups(mode:Best filter:{rolename:$role}sort:{items:{field:GAMES sort:DESC}}top:5 skip:0){items{...ChampionMatchupsFragment}}worstWinRateAgainstChampion:championsMatchups(mode:Worst filter:{rolename:$role}sort:{items:{field:WINRATE sort:ASC}}top:5 skip:0){items{...ChampionMatchupsFragment}}metaPick:championsMatchups(mode:Worst filter:{championSlug:$metaPickChampionSlug}top:1 skip:0){items{...ChampionMatchupsFragment}}}";

export const ChampionMatchupsFragment = "fragment ChampionMatchupsFragment on LolPlayerChampionMatchupStatsItem{championId wins looses kda{...KdaFragment}csm kp}";

/**
 * There is no slug filter, so this asks for the champion list as a whole with statistics. That
 * makes it a large part of the response and a reason to keep withTierListChampionsStats off when
 * it is not needed.
 */
export const LcChampionTireStatsFragment = "fragment LcChampionTireStatsFragment on LoL{championsList(filters:{withStats:true}){champions{id roles roleData{role currentStats{winRate pickRate totalMatchCount banRate}}}}}";

export const SummonerBadgeFragment = "fragment SummonerBadgeFragment on PlaystyleBadge{slug name description kind type var1 var2 var3}";

export const LcChampionCounterPicksByRoleFragment = "fragment LcChampionCounterPicksByRoleFragment on LoL{championsList(filters:{slug:$championSlug rank:$statsRank}){champions{roleData{role champion{...CounterPicksOptionsFragment}}}}}";

/**
 * Limits the counters to five, sorted by WR in descending order. The limit applies to each
 * champion entry in roleData separately, so two roles can yield up to ten options.
 */
export const CounterPicksOptionsFragment = "fragment CounterPicksOptionsFragment on LolChampion{countersOptions(top:5 skip:0 sort:{field:WR order:DESC}){options{...ChampionCounterOptionFragment}}}";

export const ChampionCounterOptionFragment = "fragment ChampionCounterOptionFragment on LolChampionCounter{matchupSlug matchupRole counterMetrics{...ChampionCounterMetricsFragment}}";

export const ChampionCounterMetricsFragment = "fragment ChampionCounterMetricsFragment on LolChampionCounterMetrics{csm dpm dtc dto gd15 kda kp looses wins firstToLevel2 xpd15 csd15 jungle_csd15 killsInLane dts jungle_csm invadeSoloKills neutralObjectiveControl effectiveRoams itemCompletion}";

/**
 * The exported name differs from the operation name inside the text, which is what the server
 * receives. The GqlDocument type arguments tie the string to its result and variables, but the
 * compiler does not compare them with the text.
 */
export const LolLcArenaChampionSynergiesQueryGql: GqlDocument<LcArenaChampionSynergies, LcArenaChampionSynergiesVariables> = "query LcArenaChampionSynergies($championSlug:String!){lol{...LcArenaChampionSynergiesFragment}}" + LcArenaChampionSynergiesFragment;

export const LolLcArenaSynergiesListQueryGql: GqlDocument<LolLcArenaSynergiesListQuery, LolLcArenaSynergiesListQueryVariables> = "query LolLcArenaSynergiesListQuery{lol{arenaSynergiesList(filters:{top:3}){items{slug synergySlug id tier stats{winRate firstPlaceRate}}}}}";

export const LolLcArenaChampionsListQueryGql: GqlDocument<LolLcArenaChampionsListQuery, LolLcArenaChampionsListQueryVariables> = "query LolLcArenaChampionsListQuery{lol{arenaChampionsList(filters:{top:5}){items{slug id tier stats{winRate firstPlaceRate}}}}}";

/**
 * GraphQL requires each spread fragment to be defined exactly once and rejects unused ones. The
 * list is therefore flat: the fragment constants do not pull in their own dependencies, so nested
 * ones such as ChampionPerkFragment are added here by hand of the document itself.
 */
export const LolLiveCompanionChampionBuildsQueryGql: GqlDocument<LolLiveCompanionChampionBuilds, LolLiveCompanionChampionBuildsVariables> = "query LolLiveCompanionChampionBuilds($championSlug:String!){lol{...LcChampionBuildsByRoleFragment}}" + LcChampionBuildsByRoleFragment + LcChampionBuildFragment + LcChampionBuildOptionsFragment + LcChampionActiveFiltersFragment + ChampionBuildFragment + ChampionBuildItemFragment + ChampionPerkFragment;

export const AcknowledgeChallengeGql: GqlDocument<AcknowledgeChallenge, AcknowledgeChallengeVariables> = "mutation AcknowledgeChallenge($id:String!){lol{challenges{acknowledge(input:{playerChallengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

/**
 * The variable feeds challengeId here, whereas the sibling mutations feed playerChallengeId.
 * Copying this text for another action would send the wrong kind of id.
 */
export const ActivateChallengeGql: GqlDocument<ActivateChallenge, ActivateChallengeVariables> = "mutation ActivateChallenge($id:String!){lol{challenges{activate(input:{challengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

export const CancelChallengeGql: GqlDocument<CancelChallenge, CancelChallengeVariables> = "mutation CancelChallenge($id:String!){lol{challenges{cancel(input:{playerChallengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

export const PauseChallengeGql: GqlDocument<PauseChallenge, PauseChallengeVariables> = "mutation PauseChallenge($id:String!){lol{challenges{pause(input:{playerChallengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

export const RestartChallengeGql: GqlDocument<RestartChallenge, RestartChallengeVariables> = "mutation RestartChallenge($id:String!){lol{challenges{restart(input:{playerChallengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

export const ResumeChallengeGql: GqlDocument<ResumeChallenge, ResumeChallengeVariables> = "mutation ResumeChallenge($id:String!){lol{challenges{resume(input:{playerChallengeId:$id}){...LolPlayerChallengeFragment}}}}" + LolChallengeFragment + LolPlayerChallengeFragment;

export const LolChampionDefaultRolesGql: GqlDocument<LolChampionDefaultRoles, LolChampionDefaultRolesVariables> = "query LolChampionDefaultRoles($slug:String!){lol{championsList(filters:{slug:$slug}){champions{roles id}}}}";

export const LolLcMatchupInsightsQueryGql: GqlDocument<LolLcMatchupInsights, LolLcMatchupInsightsVariables> = "query LolLcMatchupInsights($slug:String!$rank:LolChampionRankFilter$queue:VirtualQueue){lol{champion(filters:{slug:$slug rank:$rank queue:$queue}){matchupInsights{enemies{championSlug delta}allies{championSlug delta}}}}}";

/**
 * MatchParticipantFragment is left out because nothing in this mutation spreads it, and adding it
 * would bring in a variable that the operation does not declare. Variables left undefined are
 * dropped by JSON serialization, so unused payload fields need no placeholder.
 */
export const LolLiveCompanionGameUpdateMutationGql: GqlDocument<LolLiveCompanionGameUpdateMutation, LolLiveCompanionGameUpdateMutationVariables> = "mutation LolLiveCompanionGameUpdateMutation($matchId:String!$region:Region!$gameName:String!$tagLine:String!$status:LOLGameUpdateInputStatus!$match:RIOTJson$timeline:RIOTJson$compressedMatch:CompressedRIOTJson$compressedTimeline:CompressedRIOTJson$queue:VirtualQueue){lol{gameUpdate(input:{matchId:$matchId region:$region gameName:$gameName tagLine:$tagLine status:$status match:$match timeline:$timeline compressedMatch:$compressedMatch compressedTimeline:$compressedTimeline queue:$queue}){match{...PostGameMatchFragment}errors{message}}}}" + KdaFragment + MatchTeamFragment + MatchParticipantBaseFragment + MatchParticipantDetailedFragment + MatchHighlightsFragment + MatchSubjectFragment + PostGameMatchFragment;

/**
 * withMatchParticipantDetailed has a default of false, which applies when the variable is omitted
 * and not when null is sent. Shared fragments such as KdaFragment are appended once although
 * several others spread them, since a second definition would make the document invalid.
 */
export const LolLcObservableSummonerDataQueryGql: GqlDocument<LolLcObservableSummonerData, LolLcObservableSummonerDataVariables> = "query LolLcObservableSummonerData($gameName:String!$tagLine:String!$summonerRegion:Region$role:Rolename$metaPickChampionSlug:String$recommendedChallengesLimit:Int!$withSummonerRole:Boolean!$withSummonerInfo:Boolean!$withTierListChampionsStats:Boolean!$withMatchParticipantDetailed:Boolean=false$withChallenges:Boolean!){lol{player(region:$summonerRegion gameName:$gameName tagLine:$tagLine)@include(if:$withSummonerInfo){aId ...MatchHistoryFragment ...MyChampionsFragment ...PlayerSkillToFocusFragment@include(if:$withSummonerRole)...ChampionsStatsFragment@include(if:$withSummonerRole)challenges@include(if:$withChallenges){...LolPlayerChallengeFragment}recommendedChallenges(filter:{limit:$recommendedChallengesLimit})@include(if:$withChallenges){...LolChallengeFragment}queuesStats@include(if:$withSummonerInfo){items{virtualQueue rank{division tier}}}}...LcChampionTireStatsFragment@include(if:$withTierListChampionsStats)}}" + LolChallengeFragment + LolPlayerChallengeFragment + KdaFragment + MatchTeamFragment + MatchParticipantBaseFragment + MatchParticipantDetailedFragment + MatchParticipantFragment + MatchSubjectFragment + MatchFragment + MatchHistoryFragment + MyChampionsFragment + ChampionsMatchupStatsFragment + PlayerSkillToFocusFragment + ChampionsStatsFragment + ChampionMatchupsFragment + LcChampionTireStatsFragment;

export const InGameOverlayTierMetricQueryGql: GqlDocument<InGameOverlayTierMetricQuery, InGameOverlayTierMetricQueryVariables> = "query InGameOverlayTierMetricQuery($championSlug:String!$queue:VirtualQueue!$tier:SummonerTier!$rolename:Rolename!){lol{performanceTrackerMetrics(filters:{queue:$queue tier:$tier rolename:$rolename championSlug:$championSlug}){metrics{csm gpm wpm kp kda{kills deaths assists}}}}}";

/**
 * The single $role is wrapped in a list for rolesStats. riftStats is an alias of champion with the
 * game mode fixed to SUMMONER_RIFT. The counters reach their data through a chain of four
 * fragments, so all four have to be appended along with the two used by the player branch.
 */
export const LolLcTeamSummonerDynamicDataQueryGql: GqlDocument<LolLcTeamSummonerDynamicData, LolLcTeamSummonerDynamicDataVariables> = "query LolLcTeamSummonerDynamicData($gameName:String!$tagLine:String!$summonerRegion:Region!$queue:VirtualQueue!$role:Rolename!$championSlug:String!$statsRank:LolChampionRankFilter$withSummoner:Boolean!$withChampion:Boolean!$withChampionCounters:Boolean!){lol{player(gameName:$gameName tagLine:$tagLine region:$summonerRegion)@include(if:$withSummoner){queuesStats{items{virtualQueue wins losses gamesCount rank{division tier}}}rolesStats(filter:{rolenames:[$role]}){roles{wins looses kda{...KdaFragment}queue role}}badges(filter:{championSlug:$championSlug queue:$queue role:$role isProfilesOnly:false})@include(if:$withChampion){items{...SummonerBadgeFragment}}championsMatchups(filter:{championSlug:$championSlug}mode:Best skip:0 top:1)@include(if:$withChampion){items{championId looses wins}}}riftStats:champion(filters:{slug:$championSlug gameMode:SUMMONER_RIFT rank:$statsRank})@include(if:$withChampion){stats{winRateHistory{value x}pickRateHistory{value x}banRateHistory{value x}}}...LcChampionCounterPicksByRoleFragment@include(if:$withChampionCounters)}}" + KdaFragment + SummonerBadgeFragment + LcChampionCounterPicksByRoleFragment + CounterPicksOptionsFragment + ChampionCounterOptionFragment + ChampionCounterMetricsFragment;

/**
 * The game mode is fixed to ARAM in the text, so no queue, role or rank variable is needed; the
 * champion slug alone decides the result.
 */
export const LolLcAramTeamSummonerDynamicDataQueryGql: GqlDocument<LolLcAramTeamSummonerDynamicData, LolLcAramTeamSummonerDynamicDataVariables> = "query LolLcAramTeamSummonerDynamicData($championSlug:String!){lol{champion(filters:{slug:$championSlug gameMode:ARAM}){stats{rankTotal rankValue tier banRateHistory{value x}pickRateHistory{value x}winRateHistory{value x}keepRateHistory{value x}totalMatchCount}}}}";

/**
 * The whole input object is passed as one variable, so new fields on LolRefreshProfilesInput reach
 * the server without a change to this text.
 */
export const RefreshProfilesGql: GqlDocument<LolRefreshProfilesMutation, LolRefreshProfilesMutationVariables> = "mutation LolRefreshProfilesMutation($input:LolRefreshProfilesInput!){lol{refreshProfiles(input:$input){notificationsDetails errors{message}}}}";

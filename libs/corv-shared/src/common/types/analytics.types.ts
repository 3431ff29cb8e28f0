/*
 * Fixes the vocabulary of the app's analytics: property names for events, super properties and
 * profiles, the parts of event names, and a few sets of values. Each table is a constant object,
 * and the type of the same name is the union of its texts, so one import serves for both the
 * values and the annotations. `as const` is what keeps the texts literal; without it each union
 * would widen to `string`. The tracker itself takes event names as `string` and properties as a
 * record of unknown values, so the compiler doesn't notice a text typed by hand. Callers should
 * therefore go through these members.
 */
import type { EnumValue } from '../utils/enums';

// The analytics service knows events by these texts: correcting a spelling would start a new series.

/** Properties that travel with one event. */
export const EventProp = {
  AdPosition: 'Ad Position',
  AdType: 'Ad Type',
  AdVersion: 'Ad Version',
  AdId: 'Ad Id',
  AdBlocked: 'Ad blocked',
  IsFocused: 'Is focused',
  ScreenSize: 'Screen size',
  AppSize: 'App Size',
  MonitorsCount: 'Monitors count',
  MouseManufacturers: 'Mouse manufacturers',
  KeyboardManufacturers: 'Keyboard manufacturers',
  MonitorManufacturers: 'Monitor manufacturers',
  MonitorModels: 'Monitor models',
  ClientTimestamp: 'Client timestamp',
  Query: 'Query',
  Type: 'Type',
  Section: 'Section',
  SummonerName: 'Summoner name',
  SummonerRegion: 'Summoner region',
  SummonerRole: 'Summoner role',
  SummonerRank: 'Summoner rank',
  GameTypeId: 'Game type id',
  GameMode: 'Game mode',
  GameType: 'Game type',
  NewBuildName: 'New build name',
  NewBuildID: 'New build ID',
  OldBuildID: 'Old build ID',
  OldBuildName: 'Old build name',
  BuildID: 'Build ID',
  GameRole: 'Game role',
  ImportRole: 'Import role',
  BuildName: 'Build name',
  BuildSlug: 'Build slug',
  RunesImportStatus: 'Runes import status',
  SpellsImportStatus: 'Spells import status',
  GameItemsImportStatus: 'Game items import status',
  ImportType: 'Import type',
  SkillSelected: 'Skill selected',
  PageName: 'Page name',
  CtaNavigation: 'Cta navigation',
  Widget: 'Widget',
  ViewDepth: 'View depth',
  Depth: 'Depth',
  ScrollDepth: 'Scroll depth',
  VideoSlug: 'Video slug',
  PreGameType: 'Pre game type',
  LiveCompanionStep: 'Live Companion Step',
  AbGroup: 'AB group',
  GameStage: 'Game stage',
  Tag: 'Tag',
  Length: 'Lenght',
  Score: 'Score',
  AdditionalInfo: 'Additional info',
  Error: 'Error',
  ErrorMessage: 'Error message',
  DataSource: 'Data source',
  VRXSkill: 'VRX skill',
  VRXMetric: 'VRX metric',
  MatchID: 'Match ID',
  HighlightID: 'Highlight ID',
  GearModel: 'Gear model',
  IsOverlay: 'Is Overlay',
  QuickCombinationUsed: 'Quick combination used',
  VrxSelectorType: 'VRX selector type',
  From: 'From',
  To: 'To',
  Total: 'Total',
  GameGge: 'Game age',
  ChampionID: 'Champion ID',
  ChampionName: 'Champion name',
  On: 'On',
  Title: 'Title',
  Name: 'Name',
  Slug: 'Slug',
  Category: 'Category',
  Id: 'Id',
  AuthorId: 'AuthorId',
  AuthorName: 'Author name',
  ContentId: 'ContentId',
  Badge: 'Badge',
  NotificationStage: 'Recommend Me a Comp stage',
  TeamCompFilter: 'Team comp filter',
  TeamCompSection: 'Team comp section',
  TeamCompSlug: 'Team comp slug',
  TeamCompId: 'Team comp id',
  TeamCompName: 'Team comp name',
  ChampionSlug: 'Champion slug',
  ItemSlug: 'Item slug',
  ItemName: 'Item name',
  PaginationIndex: 'Pagination index',
  Location: 'Location',
  Content: 'Content',
  Reasons: 'Reasons',
  OtherReason: 'Other reason',
  CustomMessage: 'Custom Message',
  FilterMode: 'Filter mode',
  FilterValue: 'Filter value',
  FilterResult: 'Filter result',
  FilterType: 'Filter Type',
  FromRole: 'From role',
  ToRole: 'To role',
  Scale: 'Scale',
  Playstyles: 'Playstyles',
  VrxPlaystyles: 'VRX playstyles',
  PreGamePlaystyles: 'Pre Game playstyles',
  Placement: 'Placement',
  Star: 'Star',
  Blocked: 'Blocked',
  SubscriptionEmail: 'Subscription email',
  Value: 'Value',
  Set: 'Set',
  AveragePlace: 'Average place',
  PlacementDistribution: 'Placement distribution',
  MostFavoriteSynergy: 'Most favorite synergy',
  MatchData: 'Match data',
  RecentActivity: 'Recent activity',
  Status: 'Status',
  Skill: 'Skill',
  Metric: 'Metric',
  Role: 'Role',
  Tier: 'Tier',
  Success: 'Success',
  Response: 'Response',
  WidgetName: 'Widget name',
  Displayed: 'Displayed',
  ShowWidgetAgain: 'Show widget again',
  OverlayToggleHotKey: 'Overlay toggle hotkey',
  WidgetToggleHotKeys: 'Widget toggle hotkeys',
  Distribution: 'Distribution',
  AbExperimentName: 'A/B experiment name',
  Recommended: 'Recommended',
  ChallengeSlug: 'Challenge slug',
  State: 'State',
  RefereeId: 'RefereeId',
  ReferrerId: 'ReferrerId',
  IsPublic: 'Is public',
  Link: 'Link',
  IsAutoPlayable: 'Is auto-playable',
  Perc: 'Perc',
  DescriptiveText: 'Descriptive text',
  AuthState: 'Auth state',
  Round: 'Round',
  FiltersHash: 'Filters hash',
  AugmentIds: 'Augment ids',
  AugmentDisplayedSlugs: 'Augment displayed slugs',
  Extensions: 'Extensions',
  DetailsSlug: 'Details slug',
  RequestID: 'Request ID',
  ResultID: 'Result ID',
  Rank: 'Rank',
  AccountProvider: 'Account provider',
  InputMethod: 'Input method',
  ResultCount: 'Result count',
  DurationMs: 'Duration ms',
  GameRound: 'Game round',
  AugmentsResultCount: 'Augments result count',
  RecommendationTab: 'Recommendation tab',
  EntryPoint: 'Entry point',
  IsRefresh: 'Is refresh',
  SelectedTeamCompId: 'Selected team comp id',
  SelectedTeamCompSlug: 'Selected team comp slug',
  CorvantileMode: 'Corvantile mode',
} as const;
/**
 * Event properties are laid over the super properties, and equal texts meet there. `PageName`,
 * `SummonerName`, `SummonerRegion` and `Slug` read the same here and in `SuperProps`, so passing
 * one with an event replaces the standing value for that event. A key doesn't always predict its
 * text: `NotificationStage` is sent as "Recommend Me a Comp stage".
 */
export type EventProp = EnumValue<typeof EventProp>;

/** Properties that the client adds to every later event. */
export const SuperProps = {
  Source: 'Source',
  ReferrerID: 'Referrer ID',
  FirstPath: 'First path',
  Platform: 'Platform',
  Game: 'Game',
  Registered: 'Registered',
  Language: 'Language',
  Version: 'Version',
  PageName: 'Page name',
  SummonerName: 'Summoner name',
  SummonerRegion: 'Summoner region',
  LiveCompanionPhase: 'Live companion phase',
  GameSet: 'Game set',
  Slug: 'Slug',
  Experiments: 'Experiments',
  ABGroup: 'A/B Group',
  ADSplitGroup: 'Ad split group',
  CloudflareCountry: 'Country (Cloudflare)',
  IsCrawler: 'Is Crawler',
  DisplayIndex: 'Display index',
  DisplaysCount: 'Displays count',
  DisplayIsPrimary: 'Is primary display',
} as const;
/**
 * A value set under one of these names stays until `superPropsUnset` gets the same text or `reset`
 * drops them all. `ABGroup` ("A/B Group") and the event property `AbGroup` ("AB group") are
 * different texts, so neither overrides the other.
 */
export type SuperProps = EnumValue<typeof SuperProps>;

/** The campaign that brought the user to the app. */
export const SuperPropsAppSpecific = {
  UTM_CAMPAIGN: 'utm_campaign [app]',
  UTM_SOURCE: 'utm_source [app]',
  UTM_MEDIUM: 'utm_medium [app]',
} as const;
/**
 * The ending " [app]" is part of the name and keeps these apart from the plain `utm_campaign`,
 * `utm_source` and `utm_medium`.
 */
export type SuperPropsAppSpecific = EnumValue<typeof SuperPropsAppSpecific>;

// @unused
export const PeoplePropAppSpecific = SuperPropsAppSpecific;
/**
 * The profile uses the very same object as the super properties, so a row added or renamed in
 * `SuperPropsAppSpecific` changes both.
 */
export type PeoplePropAppSpecific = SuperPropsAppSpecific;

/** Properties of the user's profile. The `_ON` switches hold an `AnalyticsBool`. */
export const PeopleProp = {
  USER_TYPE: 'User type',
  IS_CRAWLER: 'Is Crawler',
  SUMMONER_NAME: 'Summoner name',
  SUMMONER_REGION: 'Summoner region',
  SCALE: 'Scale',
  TEAM_COMPS_ON: 'TeamCompsOn',
  NOTIFICATIONS_ON: 'NotificationsOn',
  HIGHLIGHTS_ON: 'HighlightsOn',
  LEVELING_GUIDE_ON: 'LevelingGuideOn',
  ITEMS_CHEAT_SHEET_ON: 'ItemsCheatSheetOn',
  ITEMS_RECOMMENDATION_ON: 'ItemsRecommendationOn',
  DEFAULT_TEAM_COMP: 'DefaultTeamComp',
  PERFORMANCE_TRACKER_DISPLAY_MODE: 'Perf tracker display mode',
  PERFORMANCE_TRACKER_LAYOUT: 'Perf tracker layout',
  PERFORMANCE_TRACKER_OPACITY: 'Perf tracker opacity',
  PERFORMANCE_TRACKER_METRIC: 'Perf tracker metric',
  PERFORMANCE_TRACKER_METRICS_NUMBER: 'Perf tracker metrics number',
  PERFORMANCE_TRACKER_TIER: 'Perf tracker tier',
  POSTGAME_HIGHLIGHTS_ON: 'Postgame highlights on',
  POSTGAME_HIGHLIGHTS_AUDIO_SETTINGS: 'Postgame highlights audio on detailed',
  LOL_LC_DISABLE_MULTIPLE_SCREENS_ON: 'LoL LC disable multiple screens',
  ONBOARDING_FIRST_GAME_PICK: 'Game onboarding',
} as const;
/**
 * Profile properties are set apart from events. `IS_CRAWLER`, `SUMMONER_NAME` and
 * `SUMMONER_REGION` have the same texts as super properties, yet a new value that should show in
 * both places needs both `peoplePropSet` and `superPropsSet`. For a setting that the user can
 * change, `peoplePropSetOnce` is the wrong call, because it keeps the first value.
 */
export type PeopleProp = EnumValue<typeof PeopleProp>;

/** An event name is a subject, then one of these, then an `ActionType`. */
export const ElementTypes = {
  SLIDER: 'slider',
  FILTER: 'filter',
  BUTTON: 'button',
  VIDEO: 'video',
  ELEMENT: 'element',
  SEARCH_RESULT: 'search result',
  SEARCH_QUERY: 'search query',
  ICON: 'icon',
  WIDGET: 'widget',
  TAB: 'tab',
  PAGE: 'page',
  BANNER: 'banner',
} as const;
/**
 * Some of these are two words, so an event name can't be taken apart by splitting at spaces:
 * "search result clicked" ends in two parts, not three.
 */
export type ElementTypes = EnumValue<typeof ElementTypes>;

/**
 * The action is part of the name by which `timeEvent` finds its event. To measure a load, start
 * the timer with the name that ends in "loaded"; the name that ends in "started" is another event
 * and would not carry the `$duration`.
 */
export const ActionType = {
  CLICKED: 'clicked',
  DISPLAYED: 'displayed',
  TRIGGERED: 'triggered',
  HIDDEN: 'hidden',
  SWAPPED: 'swapped',
  UPDATED: 'updated',
  USED: 'used',
  STARTED: 'started',
  LOADED: 'loaded',
  TIMER: 'timer',
  SKIPPED: 'skipped',
} as const;
export type ActionType = EnumValue<typeof ActionType>;

/**
 * Texts instead of booleans. Both are non-empty and therefore truthy, so code that reads one back
 * has to compare it with `YES`; a bare condition would accept "No" as well.
 */
export const AnalyticsBool = {
  YES: 'Yes',
  NO: 'No',
} as const;
/**
 * A boolean is not assignable to this type and has to be mapped first, true to `YES` and false to
 * `NO`. `AnalyticsProps` accepts unknown values, so a raw boolean put straight into the properties
 * passes the compiler.
 */
export type AnalyticsBool = EnumValue<typeof AnalyticsBool>;

/** How the app is used during a match. */
export const CorvantileMode = {
  Overlay: 'Overlay',
  OverlayAndSecondScreen: 'Overlay + second screen',
  SecondScreen: 'Second screen',
  DesktopApp: 'Desktop app',
} as const;
/**
 * Exactly one value describes a session's mode. "Overlay + second screen" is a value of its own,
 * so a test for equality with `Overlay` doesn't cover users who have both.
 */
export type CorvantileMode = EnumValue<typeof CorvantileMode>;

export const ContentDepth = {
  BELLOW_THE_FOLD: 'Below the fold',
  TO_THE_END: 'To the End',
} as const;
export type ContentDepth = EnumValue<typeof ContentDepth>;

/**
 * Not interchangeable with `ContentDepth`: the last entry there is "To the End" with a capital,
 * here "To the end". The two unions share no text, so the compiler rejects a mix-up wherever the
 * types are used.
 */
export const ViewDepth = {
  ToTheMiddle: 'To the middle',
  ToTheEnd: 'To the end',
} as const;
export type ViewDepth = EnumValue<typeof ViewDepth>;

/** A video counts as fully watched at nine tenths. */
export const VideoViewPercent = {
  Half: '50%',
  Full: '90%',
} as const;
/**
 * These are labels, not numbers. `Number('90%')` is NaN, so a player's progress has to be compared
 * with numeric limits first and then mapped to a label.
 */
export type VideoViewPercent = EnumValue<typeof VideoViewPercent>;

/**
 * The letters also end up in users' settings files, because the setting `AB_TEST_GROUP` holds one
 * of them, or null by default. Changing a letter would leave stored groups that match no entry.
 */
export const AbTestKey = {
  A: 'A',
  B: 'B',
} as const;
export type AbTestKey = EnumValue<typeof AbTestKey>;

export const ButtonTypes = {
  Primary: 'Primary',
  Secondary: 'Secondary',
  Tertiary: 'Tertiary',
  Social: 'Social',
  Error: 'Error',
  Success: 'Success',
  Green: 'Green',
  White: 'white',
  Legacy: 'Legacy',
} as const;
/**
 * The union compares texts, not tables: `EventProp.Error` is also "Error" and would be accepted as
 * a button type. Take the text from the member instead of building it from the key, since `White`
 * is "white" in lower case.
 */
export type ButtonTypes = EnumValue<typeof ButtonTypes>;

/** Which button on which screen. */
export const ButtonDetailsSlug = {
  TopMenuBtn: 'Top menu btn',
  SideMenuBtn: 'Side menu btn',
  LoLCountersAdviceBtn: 'LoL counters advice btn',
  LoLLcStickyFooter: 'LoL lc sticky footer',
  LoLCountersAdviceBnr: 'LoL counters advice bnr',
  LoLExpertVideoBtn: 'LoL expert video btn',
  LoLHighlightsBnr: 'LoL highlights bnr',
  LoLHighlightsBtn: 'LoL highlights btn',
  LoLWeeklyReportBtn: 'LoL weekly report btn',
  LoLVrxMyProgressWgt: 'LoL vrx my progress wgt',
  LoLVrxMyProgressBnr: 'LoL vrx my progress bnr',
  LoLActiveChallengesMdl: 'LoL active challenges mdl',
  LoLVrxChallengesBtn: 'LoL vrx challenges btn',
  LoLMatchupInsightsBtn: 'LoL matchup insights btn',
  Poe2LoginExpiredConnectAccountBtn: 'Poe 2 Login Expired connect account btn',
  Poe2BuildPlannerExportDownloadBtn: 'Poe 2 Build Planner Export download btn',
  Poe2BuildPlannerExportDownloadModalBtn: 'Poe 2 Build Planner Export download modal btn',
  Poe2BuildPlannerExportSubscribeToTheBuildBtn: 'Poe 2 Build Planner Export subscribe to the build btn',
  Poe2BuildPlannerExportSubscribeWithGGGBtn: 'Poe 2 Build Planner Export subscribe with GGG btn',
  Poe2BuildTrackerSyncCharactersBtn: 'Poe 2 Build Tracker sync characters btn',
  Poe2BuildTrackerHeaderExpandToggle: 'Poe 2 Build Tracker Header expand toggle',
  Poe2BuildTrackerHeaderJumpToNextBtn: 'Poe 2 Build Tracker Header jump to next btn',
  Poe2PassiveTreeMoveNotableInTreeBtn: 'Poe 2 Passive Tree move notable in tree btn',
  Poe2EquipmentShowAllToggle: 'Poe 2 Equipment show all toggle',
  Poe2SkillGemsShowAllToggle: 'Poe 2 Skill Gems show all toggle',
  Poe2PassiveTreeExpandToggle: 'Poe 2 Passive Tree expand toggle',
  Poe2LiveCharactersSnapshotSelect: 'Poe 2 Live Characters snapshot select',
  Poe2LiveCharactersShareCharacterBtn: 'Poe 2 Live Characters share character btn',
  Poe2QuestRewardsFilterChange: 'Poe 2 Quest Rewards filter change',
  NgfWidgetDisplayAds: 'ngf-widget-display-ads',
  TftRecommendCompMetaBtn: 'TFT recommend comp meta btn',
  TftRecommendCompGuideRailBtn: 'TFT recommend comp guide rail btn',
  TftRecommendCompSignInBtn: 'TFT recommend comp sign in btn',
  TftRecommendCompOverlayMetaBtn: 'TFT recommend comp overlay meta btn',
  TftRecommendCompOverlayMyCompsBtn: 'TFT recommend comp overlay my comps btn',
  TftRecommendCompOverlayCommunityBtn: 'TFT recommend comp overlay community btn',
  TftRecommendCompOverlayCompsStatsBtn: 'TFT recommend comp overlay comps stats btn',
} as const;
/**
 * Several entries differ only in their last word, such as "LoL highlights bnr" and "LoL highlights
 * btn", so they have to be compared whole. `NgfWidgetDisplayAds` is written with hyphens, unlike
 * its neighbours, and no common format can be assumed when the texts are parsed.
 */
export type ButtonDetailsSlug = EnumValue<typeof ButtonDetailsSlug>;

/**
 * The form in which a banner appears; `BannerName` says which banner it is. The two are
 * independent, so one name may be reported with different types.
 */
export const BannerType = {
  StickyBottomBanner: 'Sticky bottom banner',
  TopNotification: 'Top notification',
  InternalPromo: 'Internal promo',
  Modal: 'Modal',
  LeftPanel: 'Left panel',
  Inline: 'Inline',
} as const;
export type BannerType = EnumValue<typeof BannerType>;

export const BannerName = {
  VRXChallenges: 'VRX challenges',
  VRXChallengesSidebar: 'VRX challenges sidebar',
  ReleaseNotes: 'Release notes',
  TftSaveCompAuth: 'TFT save comp auth',
  LolShareTierList: 'LoL share tier list',
  LiveCompanion: 'Live companion',
  LolLCImportBuildsSettings: 'LoL LC Builds Import Settings',
  OverwolfSplashscreen: 'Overwolf splashscreen',
} as const;
/**
 * One name can be the beginning of another: "VRX challenges" also starts "VRX challenges sidebar".
 * A prefix match would count the two together.
 */
export type BannerName = EnumValue<typeof BannerName>;

// @unused
export const ExperimentEvent = 'Experiment';
// @unused
export const POST_GAME_PAGE_NAME = 'Post Game';

/*
 * Reports what happens in the live-companion window, from lobby and pre-game through to post-game
 * and its highlights. Small helpers build the property groups that many events share, and give
 * queue, region and role a common 'UNKNOWN' when they are missing. Most methods send one Mixpanel
 * event; some write the user's profile instead or as well, and setLcPhase changes a super property
 * that later events carry. Post-game source and error codes pass through the text mappers before
 * they are sent.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { formatAnalyticsBool } from '@corvantile/corv-shared/common/format/analytics';
import {
  ActionType,
  ElementTypes,
  EventProp,
  PeopleProp,
  SuperProps,
} from '@corvantile/corv-shared/common/types/analytics.types';
import { Region } from '@corvantile/corv-shared/common/types/globalTypes';
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { HighlightsAudioSetting } from '@corvantile/corv-shared/common/types/video';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import { Rolename, VirtualQueue } from '../api/dynamic/enums.generated';
import { ImportType } from '../types/build-import';
import type { PostGameDataError, PostGameDataSource } from '../types/post-game';
import { mapDataSource, mapError } from './post-game-texts';

/**
 * Covers null and undefined, since callers often report before the game data is there.
 */
type Text = Nullable<string>;

/**
 * The part of a build that buildChanged reports, once for the old and once for the new build; the
 * name may be missing, the ID may not.
 */
export interface NamedBuild {
  ID: string | number;
  name: Text;
}

/**
 * The Record type demands a text for each audio setting, so a new setting fails to compile until
 * it gets one here.
 */
const AUDIO_SETTING_TEXTS: Readonly<Record<HighlightsAudioSetting, string>> = {
  [HighlightsAudioSetting.AUDIO_OUTPUT]: 'Audio output',
  [HighlightsAudioSetting.GAME_SOUND]: 'Game sound',
  [HighlightsAudioSetting.NO_SOUND]: 'Don’t record',
};

/**
 * The || matters: an empty queue text becomes 'UNKNOWN' just as null does, which ?? would let
 * through.
 */
const gameType = (queue: Text) => ({ [EventProp.GameType]: queue || VirtualQueue.UNKNOWN });

/**
 * With ('', null, undefined) all three properties come out as 'UNKNOWN', so reports can group such
 * events instead of finding gaps. This Region comes from the shared types, not from the generated
 * enums.
 */
const matchProps = (queue: Text, region: Text, rolename: Text) => ({
  ...gameType(queue),
  [EventProp.SummonerRegion]: region || Region.UNKNOWN,
  [EventProp.SummonerRole]: rolename || Rolename.UNKNOWN,
});

/**
 * Unlike matchProps, this passes null on as it is and puts no 'UNKNOWN' in its place.
 */
const summonerProps = (name: Text, region: Text) => ({
  [EventProp.SummonerName]: name,
  [EventProp.SummonerRegion]: region,
});

/** The live-companion window. */
export const lc = {
  // A super property stays until it is removed. An empty or null step must therefore unset it, or
  // events sent after the phase ended would still carry the last one.
  setLcPhase(step: Text): void {
    if (step) Mixpanel.superPropsSet({ [SuperProps.LiveCompanionPhase]: step });
    else Mixpanel.superPropsUnset(SuperProps.LiveCompanionPhase);
  },
  playerCardClicked: () => Mixpanel.trackEvent('Player card clicked'),
  playerChanged: () => Mixpanel.trackEvent('Player changed'),
  comparisonSelected: () => Mixpanel.trackEvent('Comparison selected'),
  overviewSelected: () => Mixpanel.trackEvent('Overview selected'),
  comparisonNavigationUsed(skill: string): void {
    Mixpanel.trackEvent('Comparison navigation used', { [EventProp.SkillSelected]: skill });
  },
  postGameBannerClicked: () => Mixpanel.trackEvent('Post game banner clicked'),
  playerDetailsClicked: () => Mixpanel.trackEvent('Player details clicked'),
  // The flag is sent as one of the ImportType values rather than as Yes or No.
  importUsed(buildName: Text, widgetName: string, isAutoImport: boolean): void {
    Mixpanel.trackEvent('Import used', {
      [EventProp.Widget]: widgetName,
      [EventProp.BuildName]: buildName,
      [EventProp.ImportType]: isAutoImport ? ImportType.AUTO : ImportType.MANUAL,
    });
  },
  // Both builds are flattened into separate ID and name properties, so old and new must be passed
  // in this order.
  buildChanged(
    widgetName: string,
    champion: { slug: string; name: string },
    oldBuild: NamedBuild,
    newBuild: NamedBuild,
  ): void {
    Mixpanel.trackEvent('Build changed', {
      [EventProp.Widget]: widgetName,
      [EventProp.ChampionSlug]: champion.slug,
      [EventProp.ChampionName]: champion.name,
      [EventProp.OldBuildID]: oldBuild.ID,
      [EventProp.OldBuildName]: oldBuild.name,
      [EventProp.NewBuildID]: newBuild.ID,
      [EventProp.NewBuildName]: newBuild.name,
    });
  },
  cheatSheetScrolled(depth: string | number): void {
    Mixpanel.trackEvent('Cheat sheet scrolled', { [EventProp.ScrollDepth]: depth });
  },
  comparisonPopupScrolled(depth: string | number): void {
    Mixpanel.trackEvent('Comparison scrolled', { [EventProp.ScrollDepth]: depth });
  },

  lobbyLoaded(queue: Text, region: Text, rolename: Text): void {
    Mixpanel.trackEvent('Lobby loaded', matchProps(queue, region, rolename));
  },
  preGameLoaded(type: string, queue: Text, region: Text, rolename: Text): void {
    Mixpanel.trackEvent('Pre game loaded', {
      [EventProp.PreGameType]: type,
      ...matchProps(queue, region, rolename),
    });
  },
  // Only the queue is reported here; region and role are left out rather than sent as unknown.
  matchmakingLoaded: (queue: Text) => Mixpanel.trackEvent('Match making loaded', gameType(queue)),
  matchmakingNotLoaded: () => Mixpanel.trackEvent('Match making is not loaded'),
  // Addition binds tighter than ||, so the sum is formed first and a NaN sum becomes 0. With 3
  // allies and 4 enemies, Value is 7 and the additional info reads 'Allies: 3, Enemies: 4', which
  // keeps the split that the sum loses.
  preGameSummonersDataIsNotLoaded(
    type: string,
    queue: Text,
    region: Text,
    rolename: Text,
    alliesLoadedSummoners: number,
    enemiesLoadedSummoners: number,
  ): void {
    Mixpanel.trackEvent('Pre game data is not loaded', {
      [EventProp.PreGameType]: type,
      ...matchProps(queue, region, rolename),
      [EventProp.Value]: alliesLoadedSummoners + enemiesLoadedSummoners || 0,
      [EventProp.AdditionalInfo]: `Allies: ${alliesLoadedSummoners}, Enemies: ${enemiesLoadedSummoners}`,
    });
  },
  // A null source is sent as the text for unknown, not left out.
  postGameLoaded(queue: Text, region: Text, rolename: Text, dataSource: Nullable<PostGameDataSource>): void {
    Mixpanel.trackEvent('Post game loaded', {
      ...matchProps(queue, region, rolename),
      [EventProp.DataSource]: mapDataSource(dataSource),
    });
  },
  postGameIsNotLoaded(error: Nullable<PostGameDataError>, dataSource: Nullable<PostGameDataSource>): void {
    Mixpanel.trackEvent('Post game is not loaded', {
      [EventProp.Error]: mapError(error),
      [EventProp.DataSource]: mapDataSource(dataSource),
    });
  },

  widgetPositionChanged(widget: string): void {
    Mixpanel.trackEvent('Widget position changed', { [EventProp.Widget]: widget });
  },
  // The argument says hidden, while the event names say enabled or disabled: true sends 'Widget
  // disabled'. The state is in the event name, so no On property goes along.
  widgetVisibilityChanged(widget: string, isHidden: boolean): void {
    Mixpanel.trackEvent(isHidden ? 'Widget disabled' : 'Widget enabled', { [EventProp.Widget]: widget });
  },
  // The event records the switch, while the profile keeps the latest state for each widget. The
  // widget's name is part of the profile key, as in 'Live companion - auto import - Runes', so
  // renaming a widget starts a new profile property.
  autoImportSwitched(widget: string, isOn: boolean): void {
    const on = formatAnalyticsBool(isOn);
    Mixpanel.trackEvent('Auto import switched', { [EventProp.Widget]: widget, [EventProp.On]: on });
    Mixpanel.peoplePropSet({ [`Live companion - auto import - ${widget}`]: on });
  },
  // Only the new position is known here, so the event has To without From.
  flashSpellPositionSwitched(widget: string, position: string): void {
    Mixpanel.trackEvent('Flash spell position switched', {
      [EventProp.Widget]: widget,
      [EventProp.To]: position,
    });
  },
  // Five texts of the same type stand in a row, so the compiler cannot notice swapped arguments;
  // the order is name, region, old role, new role, champion.
  positionSwitched(
    summonerName: Text,
    summonerRegion: Text,
    fromRole: Text,
    toRole: Text,
    championSlug: Text,
  ): void {
    Mixpanel.trackEvent('Positions switched', {
      ...summonerProps(summonerName, summonerRegion),
      [EventProp.FromRole]: fromRole,
      [EventProp.ToRole]: toRole,
      [EventProp.ChampionSlug]: championSlug,
    });
  },
  playStyleDescriptionIsShown(summonerName: Text, summonerRegion: Text, title: Text): void {
    Mixpanel.trackEvent('Playstyle description is shown', {
      ...summonerProps(summonerName, summonerRegion),
      [EventProp.Title]: title,
    });
  },

  // Writes the profile only; no event is sent for this switch.
  postgameVideoHighlightsOnOff(isOn: boolean): void {
    Mixpanel.peoplePropSet({ [PeopleProp.POSTGAME_HIGHLIGHTS_ON]: formatAnalyticsBool(isOn) });
  },
  postGameBuildStatsClicked: () => Mixpanel.trackEvent('Post Game Build stats clicked'),
  // The profile gets 'Yes' or 'No', while the event sends the raw boolean. The tests fix both
  // forms and the order of the two calls.
  disableMultipleScreensOnOff(isOn: boolean): void {
    Mixpanel.peoplePropSet({ [PeopleProp.LOL_LC_DISABLE_MULTIPLE_SCREENS_ON]: formatAnalyticsBool(isOn) });
    Mixpanel.trackEvent('LC disable multiple screens setting switched', { [EventProp.Value]: isOn });
  },
  // The profile stores the readable text, not the setting's own value, so rewording a text splits
  // the stored values into old and new.
  postgameVideoHighlightsAudioSettings(value: HighlightsAudioSetting): void {
    Mixpanel.peoplePropSet({ [PeopleProp.POSTGAME_HIGHLIGHTS_AUDIO_SETTINGS]: AUDIO_SETTING_TEXTS[value] });
  },
  // A count of 0 is sent as 0, so a match without highlights can be told from a loading error,
  // which has its own event below.
  postGameHighlightsDataLoaded(matchQueue: Text, itemsCount: number): void {
    Mixpanel.trackEvent('Highlights loaded', { ...gameType(matchQueue), [EventProp.Total]: itemsCount });
  },
  postGameHighlightsDataError(matchQueue: Text, error: Text, errorMessage: Text): void {
    Mixpanel.trackEvent('Highlights error', {
      ...gameType(matchQueue),
      [EventProp.Error]: error,
      [EventProp.ErrorMessage]: errorMessage,
    });
  },
  /** `positivityType` is that of a highlight item, in lower case. */
  postGameHighlightElementLoaded(
    positivityType: Text,
    matchQueue: Text,
    championSlug: Text,
    tags: Nullable<readonly string[]>,
    score: Nullable<number>,
    hasDescription: boolean,
    rank: Text,
  ): void {
    // The event name is composed from the name, element type and action. The comparison is exact,
    // so only lower-case 'positive' gives 'Positive', and null counts as 'Negative'. Tags go out
    // as raw slugs here, whereas a click on a highlight sends their titles.
    Analytics.event.trackEvent('Highlight', ElementTypes.ELEMENT, ActionType.LOADED, {
      [EventProp.Type]: positivityType === 'positive' ? 'Positive' : 'Negative',
      ...gameType(matchQueue),
      [EventProp.ChampionSlug]: championSlug,
      [EventProp.SummonerRank]: rank,
      [EventProp.Tag]: tags,
      [EventProp.Score]: score,
      [EventProp.DescriptiveText]: hasDescription ? 'Present' : 'Empty',
    });
  },
};

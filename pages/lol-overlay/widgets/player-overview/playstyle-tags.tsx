/*
 * Lists a player's playstyles as tags with a hover card each, or gives one line of text when there
 * is nothing to list. The player's name and champion are put into both texts by fillPlaystyleText,
 * but only the description is escaped, because it is rendered as Markdown afterwards. Hovering a
 * tag also reports the playstyle to analytics.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolAnalytics } from '@corvantile/game-lol/analytics/lol-analytics';
import type { SummonerBadgeFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import type { SummonerMatchInfo } from '@corvantile/game-lol/rules/match/summoner-match-info';
import { SummonerInfoLoadingStatus } from '@corvantile/game-lol/types/web-pages';
import { escapeMarkdown } from '@corvantile/kit/text/escape-markdown';
import { Markdown } from '@corvantile/kit/text/markdown';
import { substituteStaticData } from '@corvantile/kit/text/rich-text';
import { Tooltip, tooltipBoxTransparent } from '@corvantile/kit/tooltip/tooltip';
import { fillPlaystyleText } from './player-texts';
import styles from './playstyle-tags.module.css';

interface Props {
  player: SummonerMatchInfo;
  /** What the texts call the player: in streamer mode the substitute. */
  participantName: string;
}

export function PlaystyleTags(props: Props) {
  const { loadingStatus, playStyles } = props.player;
  // The status is read before the list, so a player who is loading or still picking gets the
  // waiting text whatever playStyles holds.
  if (loadingStatus === SummonerInfoLoadingStatus.Loading) return `${t('Defining playstyles')}...`;
  if (loadingStatus === SummonerInfoLoadingStatus.PickingChampion)
    return t('Waiting for a Summoner to select a Champion...');
  if (!playStyles?.length) return `${t('Unable to define playstyles')}...`;
  return (
    <ul className={styles.tags}>
      {playStyles.map((playstyle, index) => (
        <PlaystyleTag key={index} playstyle={playstyle} {...props} />
      ))}
    </ul>
  );
}

function PlaystyleTag({ playstyle, player, participantName }: Props & { playstyle: SummonerBadgeFragment }) {
  const { name, description, type } = playstyle;
  const { summoner } = player;
  // React draws the title as plain text, so the name goes in unescaped and its asterisks or
  // brackets stay as typed.
  const title = fillPlaystyleText(name ?? '', player, participantName);
  const card = () =>
    description && (
      <PlaystyleTooltipCard
        title={title}
        markdownText={fillPlaystyleText(description, player, participantName, escapeMarkdown)}
      />
    );
  const report = () => {
    // Reports the name with its placeholders unfilled, so "Go {{ $1 }}" is one title whoever the
    // player is. It runs on each mouse enter, even where an empty description gives no card, and
    // is skipped without a summoner.
    if (name && summoner) LolAnalytics.lc.playStyleDescriptionIsShown(summoner.riotId, summoner.region, name);
  };
  return (
    <Tooltip tooltipFn={card} className={tooltipBoxTransparent}>
      <li className={styles.tag} data-type={type} onMouseEnter={report}>
        {title}
      </li>
    </Tooltip>
  );
}

function PlaystyleTooltipCard({ title, markdownText }: { title: string; markdownText: string }) {
  return (
    <div className={styles.card}>
      <div className={styles.title}>{title}</div>
      <Markdown markdownText={markdownText} substitutionFunction={substituteWinRate} />
    </div>
  );
}

/** An empty element, since nothing at all would hand the token on to the built-in ones, videos among them. */
const substituteWinRate = (type: string, args: string[]) => substituteStaticData(type, args) ?? <></>;

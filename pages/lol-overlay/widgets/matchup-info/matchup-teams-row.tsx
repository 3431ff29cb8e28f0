/*
 * Draws the two teams as rows of avatar buttons with a badge between them. It holds no selection:
 * the active slug comes from the parent, and a click hands the member's slug back through the
 * callback of that team.
 */
import type { SummonerMatchData } from '@corvantile/game-lol/overlay/widget-data';
import { ChampionAvatar } from '@corvantile/kit/lol/champion';
import { VsBadge } from '@corvantile/kit/lol/power-spikes';
import styles from './matchup-info.module.css';

type Team = readonly SummonerMatchData[];
/** The champion's slug in lower case, or nothing for a member who has none. */
type OnClick = (slug: string | undefined) => void;

interface Props {
  allies: Team;
  enemies: Team;
  activeSlug: string;
  onAllyClick: OnClick;
  onEnemyClick: OnClick;
}

export function MatchupTeamsRow({ allies, enemies, activeSlug, onAllyClick, onEnemyClick }: Props) {
  return (
    <div className={styles.teams}>
      <MatchupTeamList team={allies} activeSlug={activeSlug} onClick={onAllyClick} />
      <VsBadge />
      <MatchupTeamList team={enemies} activeSlug={activeSlug} onClick={onEnemyClick} />
    </div>
  );
}

/**
 * The index is the key because a member may have no champion to be known by. Such a member still
 * gets a button, and its click reports undefined.
 */
function MatchupTeamList({
  team,
  activeSlug,
  onClick,
}: {
  team: Team;
  activeSlug: string;
  onClick: OnClick;
}) {
  return (
    <div className={styles.team}>
      {team.map(({ champion }, index) => {
        const slug = champion?.slug.toLowerCase();
        // A strict comparison, so the active slug must be in lower case too. A member without a
        // champion can't match, as the active slug is a string.
        const isActive = slug === activeSlug;
        return (
          <button
            key={index}
            type="button"
            aria-pressed={isActive}
            className={styles.member}
            onClick={() => onClick(slug)}
          >
            <ChampionAvatar
              slug={slug}
              alt={champion?.name}
              imageSize={24}
              borderSize="thin"
              borderColor={isActive ? 'var(--greeny-blue)' : undefined}
            />
          </button>
        );
      })}
    </div>
  );
}

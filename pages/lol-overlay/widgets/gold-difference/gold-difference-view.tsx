/*
 * Draws the gold difference panel: a row for each lane with both portraits and the lead between
 * them, and a footer with the totals of both teams. The standings come in as props, and the mode
 * decides how allies and enemies are paired. Rows and footer are worked out separately from the
 * same two teams. A member may have no player, which drops the lane's row but not the rest of the
 * team's gold.
 */
import { formatThousand } from '@corvantile/corv-shared/common/format/number';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { Rolename } from '@corvantile/game-lol/api/dynamic/enums.generated';
import { rolenameIconModern } from '@corvantile/game-lol/format/game-images';
import { lolIcon } from '@corvantile/game-lol/format/game-images';
import { formatRolename } from '@corvantile/game-lol/format/labels';
import { pairByIndex, pairByRole } from '@corvantile/game-lol/overlay/lane-pairs';
import { DefaultRoleNames } from '@corvantile/game-lol/types/roles';
import { logoIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { ChampionPortrait } from '@corvantile/kit/lol/champion';
import { WidgetPanel } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import { memo } from 'react';
import type { Member, Player, Standings } from './standings';
import styles from './gold-difference.module.css';

export function GoldDifferenceView({ allies, enemies, isAram }: Standings & { isAram: boolean }) {
  // Whichever way the teams are paired, there are no more rows than default roles.
  const pairs = (isAram ? pairByIndex : pairByRole)(allies, enemies).slice(0, DefaultRoleNames.length);
  const header = (
    <>
      <Picture src={logoIcon()} alt="Corvantile" size={16} isCutOut />
      <span className="ellipsis">{t('Gold difference')}</span>
    </>
  );
  // A row compares two players, so a lane where either is missing is skipped. The footer still
  // counts the one who is there.
  return (
    <WidgetPanel
      header={header}
      footer={<GoldDifferenceTotals ally={totalOf(allies)} enemy={totalOf(enemies)} />}
      className={styles.panel}
      headerClassName={styles.header}
      bodyClassName={styles.rows}
      footerClassName={styles.footer}
    >
      {pairs.map(
        ({ rolename, ally, enemy }, index) =>
          ally?.player &&
          enemy?.player && (
            <GoldDifferenceLaneRow key={index} role={rolename} ally={ally.player} enemy={enemy.player} />
          ),
      )}
    </WidgetPanel>
  );
}

/**
 * Sums the whole team, not just the lanes shown. A member without a player adds 0, and an empty
 * team gives 0.
 */
const totalOf = (team: Member[]) => team.reduce((sum, { player }) => sum + (player?.netWorth ?? 0), 0);

const PORTRAIT = { imageSize: 32, borderSize: 'thin' } as const;

interface LaneProps {
  role: Rolename;
  ally: Player;
  enemy: Player;
}

/**
 * The memo compares props by reference. A row is spared a new drawing only while both player
 * objects are the same ones as before, so a player that is copied without a change costs a
 * drawing.
 */
const GoldDifferenceLaneRow = memo(function GoldDifferenceLaneRow({ role, ally, enemy }: LaneProps) {
  const lead = ally.netWorth - enemy.netWorth;
  // The sign is set by hand and the amount formatted without it: a lead of -1500 gives a minus and
  // then the text for 1500. A tie shows an equals sign, and its chip gets neither color class.
  const text = lead === 0 ? '=' : (lead > 0 ? '+' : '-') + formatThousand(Math.abs(lead), 'K');
  return (
    <div className={styles.row}>
      <Icon src={rolenameIconModern(role, '16')} alt={formatRolename(role)} />
      <ChampionPortrait
        {...PORTRAIT}
        slug={ally.slug}
        name={ally.name}
        level={ally.level}
        borderColor="var(--general-light-green-100)"
      />
      <span className={cx(styles.chip, lead > 0 && styles.ahead, lead < 0 && styles.behind)}>{text}</span>
      <ChampionPortrait
        {...PORTRAIT}
        slug={enemy.slug}
        name={enemy.name}
        level={enemy.level}
        levelSide="left"
        borderColor="var(--general-red-100)"
      />
    </div>
  );
});

function GoldDifferenceTotals({ ally, enemy }: { ally: number; enemy: number }) {
  // With no gold on either side the division would give NaN, so both parts get half. With 12000
  // against 8000 the ally part grows by 0.6 and the enemy part by 0.4.
  const allyShare = ally + enemy > 0 ? ally / (ally + enemy) : 0.5;
  return (
    <>
      <div className={styles.totals}>
        <span>{formatThousand(ally)}</span>
        <Icon src={lolIcon('gold-black')} alt="Gold" color="var(--general-gold-200)" />
        <span>{formatThousand(enemy)}</span>
      </div>
      <div className={styles.bar}>
        <span className={styles.ahead} style={{ flexGrow: allyShare }} />
        <span className={styles.behind} style={{ flexGrow: 1 - allyShare }} />
      </div>
    </>
  );
}

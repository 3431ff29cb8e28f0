/*
 * Lists a champion's abilities by key, with either their figures or their description, and puts
 * the combos below. One switch in the header sets the mode for the whole list. Each group of
 * abilities on a key is drawn as one section, which may hold two forms.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { LcChampionAbility } from '@corvantile/game-lol/live-companion/static-data';
import { groupAbilitiesByKey } from '@corvantile/game-lol/rules/champions/abilities';
import type { ConnectedLcChampion } from '@corvantile/game-lol/rules/champions/champions';
import type { ConnectedChampionCombo } from '@corvantile/game-lol/rules/champions/combos';
import { SwitchToggle } from '@corvantile/kit/controls/switch-toggle';
import { Panel, PanelHeader } from '@corvantile/kit/panels/panel';
import { Markdown } from '@corvantile/kit/text/markdown';
import { translateWithElements } from '@corvantile/kit/text/translate-with-elements';
import { useState } from 'react';
import { abilityStatsOf } from '../../entities/ability-stats';
import { ChampionAbilityIcon } from '../../entities/icons';
import { ChampionCombosPanel } from './champion-combos-panel';
import styles from './skills.module.css';

interface Props {
  champion: ConnectedLcChampion;
  /**
   * When absent, the combos section is left out.
   */
  combos?: readonly ConnectedChampionCombo[];
}

export function ChampionSkillsPanel({ champion, combos }: Props) {
  // The parent gives this panel no key, so the chosen mode outlives a change of champion, while
  // the combos panel, keyed by slug, starts afresh.
  const [isDescribed, setIsDescribed] = useState(false);
  return (
    <Panel>
      <PanelHeader>
        <span className={styles.title}>
          <span className="ellipsis">{champion.name}</span>
          {`'s ${t('Skills')}`}
        </span>
        <SwitchToggle
          variant="SELECTION"
          checked={isDescribed}
          onChange={setIsDescribed}
          leftLabel={t('Stats')}
          rightLabel={t('Description')}
          className={styles.mode}
        />
      </PanelHeader>
      <div>
        {groupAbilitiesByKey(champion.abilities).map(({ activationKey, abilities }) => (
          <ChampionAbilityGroup key={activationKey} skill={abilities} isAdvanced={!isDescribed} />
        ))}
      </div>
      {combos && <ChampionCombosPanel key={champion.slug} abilities={champion.abilities} combos={combos} />}
    </Panel>
  );
}

/** A champion who changes form has two abilities on a key; the figures and the text are those of the first. */
function ChampionAbilityGroup({ skill, isAdvanced }: { skill: LcChampionAbility[]; isAdvanced: boolean }) {
  // A third ability on the same key would be dropped; names and icons are drawn for the first two.
  const forms = skill.slice(0, 2);
  const [main] = forms;
  // An empty group draws nothing, and the check lets the code below read the first form freely.
  if (!main) return null;
  // An empty string also falls through to the second text. If both are empty, description mode
  // shows just the names and icons.
  const description = main.corvDesc || main.riotDesc;
  return (
    <section className={styles.ability}>
      <h4 className={styles.abilityName}>{forms.map(({ name }) => name).join(' / ')}</h4>
      <div className={styles.abilityRow}>
        {forms.map(({ slug, name, activationKey }) => (
          <ChampionAbilityIcon key={slug} slug={slug} name={name} label={activationKey} size={48} />
        ))}
        {isAdvanced && <StatsLine stats={main.stats} />}
      </div>
      {!isAdvanced && description && <Markdown markdownText={description} />}
    </section>
  );
}

/**
 * Empty figures are skipped one by one, so an ability without a cost still shows its cooldown and
 * range.
 */
function StatsLine({ stats }: Pick<LcChampionAbility, 'stats'>) {
  const { cooldown, cost, range } = abilityStatsOf(stats);
  // Spaces out the values per rank: "10/9/8" becomes "10 / 9 / 8", and a single "50" stays as it
  // is. The range is printed without this step.
  const ranks = (values: string) => <mark>{values.split('/').join(' / ')}</mark>;
  return (
    <p className={styles.stats}>
      {cooldown && (
        <span>{translateWithElements('Cooldown: {{cooldown}} seconds', { cooldown: ranks(cooldown) })}</span>
      )}
      {cost && <span>{translateWithElements('Cost: {{cost}} mana', { cost: ranks(cost) })}</span>}
      {range && (
        <span>
          {t('Range')}: <mark>{range}</mark>
        </span>
      )}
    </p>
  );
}

/*
 * Shows one combo of a champion as a row of steps with arrows between them, and a pager to move
 * through the rest. The panel owns the page number; the pager gets it as a value and reports the
 * wanted page through a callback, which logs the move before the state changes.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import type { LcChampionAbility } from '@corvantile/game-lol/live-companion/static-data';
import type { ConnectedChampionCombo } from '@corvantile/game-lol/rules/champions/combos';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { PanelHeader } from '@corvantile/kit/panels/panel';
import { useState } from 'react';
import { ComboStepIcon } from './combo-step-icon';
import styles from './skills.module.css';

interface Props {
  abilities: readonly LcChampionAbility[];
  combos: readonly ConnectedChampionCombo[];
}

/** One combo at a time. Give it the champion as its `key`, so that each starts at the first. */
export function ChampionCombosPanel({ abilities, combos }: Props) {
  // Counts from 1, as the pager prints it, so the lookup below subtracts 1.
  const [page, setPage] = useState(1);
  const sequence = combos[page - 1]?.sequence;
  // Covers an empty list of combos and a page beyond its end. The pager goes too, so nothing here
  // leads back to a valid page; the parent's key, which remounts the panel for another champion,
  // does.
  if (!sequence) return null;
  return (
    <section className={styles.combos}>
      <PanelHeader>{t('Combos')}</PanelHeader>
      <ol className={styles.sequence}>
        {sequence.map((tokens, step) => (
          <li key={`${page} ${step}`} className={styles.step}>
            {tokens.map((token, index) => (
              <ComboStepIcon key={index} skill={token} abilities={abilities} />
            ))}
            {step < sequence.length - 1 && <Icon src={systemIcon('right-line-arrow')} alt="right arrow" />}
          </li>
        ))}
      </ol>
      <PrevNextPager
        value={page}
        length={combos.length}
        label={t('Combos')}
        onChange={(next) => {
          // Here `page` is still the one being left: going from the first to the second of three
          // logs 1, 2, 3.
          Analytics.widgets.combosPaginationUsed(page, next, combos.length);
          setPage(next);
        }}
      />
    </section>
  );
}

interface PagerProps {
  value: number;
  length: number;
  label: string;
  onChange: (value: number) => void;
}

/**
 * Keeps no state and doesn't clamp: the disabled buttons hold the value between 1 and the length.
 * With a single combo both are disabled.
 */
function PrevNextPager({ value, length, label, onChange }: PagerProps) {
  return (
    <div className={styles.pager}>
      <button type="button" disabled={value === 1} onClick={() => onChange(value - 1)}>
        <Icon src={systemIcon('left-line-arrow')} alt="left icon" size={12} />
        {t('Previous')}
      </button>
      ∙
      <button type="button" disabled={value === length} onClick={() => onChange(value + 1)}>
        {t('Next')}
        <Icon src={systemIcon('right-line-arrow')} alt="right icon" size={12} />
      </button>
      <span className={styles.count}>{`${value} / ${length} ${label}`}</span>
    </div>
  );
}

/*
 * Draws the advice against one enemy, with a dropdown in the header to pick another. The panel
 * holds no selection itself: options, enemy and advice come in as props, and a pick goes out
 * through onChampionChange, so the parent decides what is shown next.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { LolAnalytics } from '@corvantile/game-lol/analytics/lol-analytics';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import type { SlugAndName } from '@corvantile/game-lol/rules/content';
import { OptionLabel, SelectDropdown } from '@corvantile/kit/controls/select-dropdown';
import { ChampionAvatar } from '@corvantile/kit/lol/champion';
import { WidgetPanel } from '@corvantile/kit/panels/panel';
import type { RichTextStaticData } from '@corvantile/kit/text/rich-text';
import { InteractiveRichText } from '../../entities/interactive-rich-text';
import { useWidgetOpen } from '../../state/widgets';
import type { PlayingAgainst } from './playing-against';
import styles from './matchup-info.module.css';

interface Props extends PlayingAgainst {
  meta: RichTextStaticData;
  onChampionChange: (slug: string) => void;
}

export function PlayingAgainstPanel({ advices, meta, ...enemies }: Props) {
  const header = (
    <>
      <span className="ellipsis">{t('Playing Against')}</span>
      <EnemySelect {...enemies} />
    </>
  );
  // The texts carry no id, so their index is the key: after another pick, the entry at the same
  // place takes the new text.
  return (
    <WidgetPanel header={header} bodyClassName={styles.advices}>
      {advices.map((text, index) => (
        <InteractiveRichText key={index} markdownText={text} meta={meta} />
      ))}
    </WidgetPanel>
  );
}

function EnemySelect({ options, enemy, onChampionChange }: Omit<Props, 'advices' | 'meta'>) {
  // Read only for the key below. Any change of it mounts a new dropdown, which drops the state of
  // the old one.
  const isOpen = useWidgetOpen(WidgetName.MATCHUP_INFO);
  return (
    <SelectDropdown
      // Made anew at each opening of the widget: its list is closed.
      key={String(isOpen)}
      options={options}
      selectedOption={enemy}
      OptionComponent={ChampionOption}
      onChange={({ slug }) => {
        // Here enemy is still the one of this drawing, even after the callback has run, so the
        // analytics get the old slug and the new one.
        onChampionChange(slug);
        LolAnalytics.controls.championChanged(enemy.slug, slug, 'Playing against');
      }}
      className={styles.dropdown}
      faceClassName={styles.dropdownFace}
      listClassName={styles.dropdownList}
    />
  );
}

function ChampionOption({ slug, name }: SlugAndName) {
  return (
    <>
      <ChampionAvatar slug={slug} alt="" imageSize={16} borderSize="extra-thin" />
      <OptionLabel name={name} />
    </>
  );
}

/*
 * Draws the welcome card: a heading, one preview for each feature it is given, a hint about the
 * hotkeys, a checkbox and a close button. It keeps no state; the caller picks the features, holds
 * the refusal and decides when the card goes. `FEATURES` is the full list to pick from, and its
 * order is the order on the card. Its texts are English and are translated when drawn.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { uiImage } from '@corvantile/game-lol/format/cdn';
import { LolInGameOverlayHotkeysElectron as Hotkey } from '@corvantile/game-lol/overlay/hotkeys';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { LabeledCheckbox } from '@corvantile/kit/controls/labeled-checkbox';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import { Panel } from '@corvantile/kit/panels/panel';
import { HotkeyBadge } from '@corvantile/kit/panels/widget-header';
import { translateWithElements } from '@corvantile/kit/text/translate-with-elements';
import { useHotkeyChord, useOverlayKey } from '../../state/overlay';
import styles from './welcome-popup.module.css';

/** The widgets that the card introduces. */
export const FEATURES = [
  {
    widget: WidgetName.GAME_OVERVIEW,
    preview: 'game-overview-preview',
    title: 'Game overview',
    description: 'Keep Track of the Game State',
    hotkey: Hotkey.GAME_OVERVIEW_WIDGET_TOGGLE,
    width: 260,
  },
  {
    widget: WidgetName.PLAYER_OVERVIEW,
    preview: 'player-overview-preview',
    title: 'Player Overview',
    description: 'Analyze Player Stats and Tendencies',
    hotkey: Hotkey.PLAYER_OVERVIEW_WIDGET_TOGGLE,
    width: 445,
  },
  {
    widget: WidgetName.MATCHUP_INFO,
    preview: 'matchup-info-preview',
    title: 'Matchup Info',
    description: 'Unlock Matchup Info and Expert Advice',
    hotkey: Hotkey.MATCHUP_INFO_WIDGET_TOGGLE,
    width: 260,
  },
] as const;
/**
 * Taken from the list itself, whose `as const` keeps the exact values, so a feature made elsewhere
 * with another title or width does not fit the type.
 */
type Feature = (typeof FEATURES)[number];

/**
 * Takes the bare name without folder or ending: `bg` becomes `/overlay-welcome-popup/bg.png`. The
 * `preview` values above are such names.
 */
const popupImage = (name: string) => uiImage(`/overlay-welcome-popup/${name}.png`);

/**
 * `onRefuse` gets no value from the checkbox, so the caller has to flip `isRefused` itself.
 * `features` should not be empty, as the card would then be drawn with a bare row.
 */
interface Props {
  features: readonly Feature[];
  isRefused: boolean;
  onRefuse: () => void;
  onClose: () => void;
}

export function WelcomePopupView({ features, isRefused, onRefuse, onClose }: Props) {
  // Shown as the first half of a chord, followed by "+ ...", since the second key differs from
  // widget to widget; each preview shows its full chord.
  const toggleKey = useOverlayKey();
  // Passed as an element, so that each translation can put the icon where its own sentence needs
  // it.
  const gameIcon = <Picture src={figmaIcon('game-logo', 'lol')} alt="lol icon" size={24} isCutOut />;
  return (
    <Panel className={styles.box} style={{ backgroundImage: `url("${popupImage('bg')}")` }}>
      <h1 className={styles.heading}>{t('Welcome To the Corvantile in-game Overlay')}</h1>
      <p className={styles.game}>
        {translateWithElements('for {{game_icon}} League of Legends', { game_icon: gameIcon })}
      </p>
      <div className={styles.cards}>
        {features.map((feature) => (
          <FeaturePreviewCard key={feature.widget} {...feature} />
        ))}
      </div>
      <footer className={styles.bar}>
        <HotkeyBadge
          hotkey={`${toggleKey} + ...`}
          description={t(
            'Use the respective hotkeys to Show / Hide overlay widgets. You can also change Hotkey using the Desktop App Settings.',
          )}
          isWrapping
          className={styles.hint}
        />
        <LabeledCheckbox
          id="refuse"
          label={t('Don’t show this message again')}
          isChecked={isRefused}
          onChange={onRefuse}
        />
      </footer>
      <button type="button" className={styles.close} onClick={onClose}>
        <Icon src={systemIcon('16-close')} alt="close icon" />
      </button>
    </Panel>
  );
}

/**
 * A component of its own and not markup inside the `map`, because it calls a hook: the number of
 * features changes with the queue, and the count of hooks in one component may not. The width
 * comes from the feature, so cards differ in size. The title is also the picture's alternative
 * text.
 */
function FeaturePreviewCard({ preview, title, description, hotkey, width }: Feature) {
  return (
    <section className={styles.card} style={{ width }}>
      <Picture src={popupImage(preview)} alt={t(title)} className={styles.preview} />
      <h2 className={styles.title}>{t(title)}</h2>
      <p className={styles.description}>{t(description)}</p>
      <HotkeyBadge hotkey={useHotkeyChord(hotkey)} className={styles.chord} />
    </section>
  );
}

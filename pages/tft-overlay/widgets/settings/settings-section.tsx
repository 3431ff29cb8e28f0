/*
 * Frames one group of settings: a translated title, an optional question mark with a tooltip, and
 * the controls passed as children. Titles and help texts arrive as untranslated English and are
 * translated here, so callers should not translate them first.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftAnalytics } from '@corvantile/game-tft/analytics/tft-analytics';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Tooltip, tooltipBoxRaised } from '@corvantile/kit/tooltip/tooltip';
import type { ReactNode } from 'react';
import styles from './settings.module.css';

/**
 * These values go to analytics as they are, without translation, so changing one changes what is
 * reported. `as const` keeps them as literals, from which the type of `category` below is derived.
 */
export const SettingsHelpCategory = {
  DefaultView: 'Default view',
  DefaultTeamComp: 'Default team comp',
  OverlayScale: 'Overlay scale',
} as const;

interface Props {
  title: string;
  /**
   * Without it the section has a bare title, with no icon and no tooltip report.
   */
  help?: { category: (typeof SettingsHelpCategory)[keyof typeof SettingsHelpCategory]; text: string };
  children: ReactNode;
}

export function SettingsSection({ title, help, children }: Props) {
  return (
    <section className={styles.section}>
      <h3 className={styles.title}>
        {t(title)}
        {help && (
          <Tooltip
            placement="right"
            className={tooltipBoxRaised}
            tooltipFn={() => <p className={styles.helpText}>{t(help.text)}</p>}
          >
            <Icon
              src={systemIcon('question')}
              alt={t('Info')}
              className={styles.help}
              onMouseEnter={() => TftAnalytics.gameOverlay.helpTooltipShown(help.category)}
            />
          </Tooltip>
        )}
      </h3>
      {children}
    </section>
  );
}

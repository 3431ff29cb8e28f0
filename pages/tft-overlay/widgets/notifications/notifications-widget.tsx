/*
 * Draws the notification card that offers a composition recommendation at certain stages of the
 * game. The notification hook supplies the stage, the display flag and the two actions; the widget
 * joins the flag with the user's setting and picks the wording. The popup below it holds no state
 * and passes clicks straight to the hook's actions.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { TftNotificationsStage } from '@corvantile/game-tft/overlay/notifications';
import { Button } from '@corvantile/kit/controls/button';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Panel } from '@corvantile/kit/panels/panel';
import { cx } from '@corvantile/kit/theme/cx';
import { CornerHint } from '../../frame/corner-hints';
import { PlacedWidget } from '../../frame/widget-box';
import { useIsShown } from '../../state/settings';
import { useTftNotificationState } from './notification-state';
import styles from './notifications.module.css';

/**
 * The strings are English source texts that are handed to `t` when drawn, so a changed wording is
 * also a changed translation key.
 */
interface NotificationCopy {
  title: string;
  subtitle: string;
  button: string;
  /**
   * Left out, it means that the mute button is there.
   */
  disableMute?: boolean;
}

const EARLY_COPY: NotificationCopy = {
  title: 'PvP has begun!',
  subtitle: 'Not sure what comp to play based on what you have?',
  button: 'TRY RECOMMEND ME A COMP',
  disableMute: true,
};

const MID_COPY: NotificationCopy = {
  title: "You've reached Mid Game!",
  subtitle: 'Want us to recommend a comp based on your champs?',
  button: 'RECOMMEND ME A COMP',
};

/** Stays mounted while it is hidden, so that it can slide in and out. */
export function NotificationsWidget() {
  // The rest object carries `onRequest` and `muteNotifications` and is spread into the popup, so
  // the names in the hook and in `PopupProps` must agree.
  const { stage, isDisplayed, ...actions } = useTftNotificationState();
  // The hook has to stay on the left of `&&`: on the right it would be skipped whenever the card
  // is not displayed, and the order of hooks would change between renders.
  const isVisible = useIsShown('areNotificationsShown') && isDisplayed;
  // `visibility: hidden` leaves the words in place but puts the buttons out of reach of the mouse,
  // the keyboard and screen readers. Each stage other than EARLY takes the mid-game copy, and so
  // does null, which is what the still hidden card has before its first event.
  return (
    <PlacedWidget
      widget="NOTIFICATIONS"
      className={cx(styles.slider, !isVisible && styles.hidden)}
      style={{ visibility: isVisible ? 'visible' : 'hidden' }}
    >
      <CornerHint scale={isVisible ? 1 : 0}>
        <NotificationPopup
          copy={stage === TftNotificationsStage.EARLY ? EARLY_COPY : MID_COPY}
          {...actions}
        />
      </CornerHint>
    </PlacedWidget>
  );
}

interface PopupProps {
  copy: NotificationCopy;
  onRequest: () => void;
  muteNotifications: () => void;
}

/**
 * With the early copy the card has one button, with the mid-game copy two, since only the latter
 * leaves `disableMute` unset.
 */
function NotificationPopup({ copy, onRequest, muteNotifications }: PopupProps) {
  return (
    <Panel className={styles.popup}>
      <div className={styles.check}>
        <Icon src={systemIcon('check')} />
      </div>
      <div className={styles.words}>
        <div className={styles.title}>{t(copy.title)}</div>
        <div className={styles.subtitle}>{t(copy.subtitle)}</div>
        <Button
          size="H32"
          analyticsButtonName="tft-overlay-notification"
          className={styles.request}
          onClick={onRequest}
        >
          {t(copy.button)}
        </Button>
      </div>
      {!copy.disableMute && (
        <button type="button" className={styles.mute} onClick={muteNotifications}>
          <Icon src={systemIcon('off-notification')} alt={t('Mute notifications')} size={24} />
        </button>
      )}
    </Panel>
  );
}

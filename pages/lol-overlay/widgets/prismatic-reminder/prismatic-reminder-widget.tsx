/*
 * Shows a small panel for ten seconds after the first prismatic item is picked in Arena and offers
 * to change the build. The overlay event puts the item's name into a store, the widget mounts a
 * Reminder for that name, and its button asks the bridge to select a build. Whether the panel is
 * visible and whether the build was updated is state of that one Reminder.
 */
import { OverlayBridgeEventType as Event } from '@corvantile/game-lol/overlay/events';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import { Button } from '@corvantile/kit/controls/button';
import { systemIcon } from '@corvantile/kit/images/addresses';
import { Icon } from '@corvantile/kit/images/icon';
import { Panel } from '@corvantile/kit/panels/panel';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { useEffect, useState } from 'react';
import type { WidgetLayoutConfig } from '../../frame/layout';
import { WidgetFrame } from '../../frame/widget-frame';
import { getLolOverlayGameBridge as bridge } from '../../state/bridge';
import { useWidgetEnabled } from '../../state/widgets';
import styles from './prismatic-reminder.module.css';

const LAYOUT: WidgetLayoutConfig = {
  dimensions: { width: 360, height: 108 },
  offsets: { alignment: 'top-left', offsetX: 20, offsetY: 20 },
  zIndex: 100,
};

const SHOWN_MS = 10_000;

/**
 * Null until the event arrives; then its payload, the item's name, is the value.
 */
const firstPrismatic = createStore<string | null>({
  first: () => null,
  follow: ({ on, set }) => void on(Event.LOL_ARENA_FIRST_PICKED_PRISMATIC, set),
});

/** An Arena build is made around its prismatic item, so the first one picked may call for another build. */
export function ArenaPrismaticReminderWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.ARENA_PRISMATIC_REMINDER);
  const name = useStore(firstPrismatic);
  // The key makes a different item mount a fresh Reminder, with its time and button reset. The
  // same name again changes nothing, so a closed reminder stays closed.
  return isEnabled && name ? <Reminder key={name} prismaticName={name} /> : null;
}

function Reminder({ prismaticName }: { prismaticName: string }) {
  const [isShown, setIsShown] = useState(true);
  // The number itself is not shown; it exists to run the timer effect again.
  const [pressCount, setPressCount] = useState(0);
  const [isUpdated, setIsUpdated] = useState(false);
  // Each press starts the time anew.
  useEffect(() => {
    const timer = setTimeout(() => setIsShown(false), SHOWN_MS);
    // Drops the timer of the previous press. Without this, a press at 8 s would not keep the panel
    // from vanishing at 10 s instead of 18 s.
    return () => clearTimeout(timer);
  }, [pressCount]);
  // Has to stay below the hooks, since React needs the same hooks called on every render.
  if (!isShown) return null;

  function changeBuild(): void {
    // Counted before the answer is known, so a failed attempt also gets a new ten seconds.
    setPressCount(pressCount + 1);
    // Only success sets isUpdated, which disables the button. A failure is logged and leaves it
    // ready for another press.
    bridge()
      .selectAndShowArenaBuildByPrismatic(prismaticName)
      .then(
        () => setIsUpdated(true),
        (error: unknown) => console.error('Failed to change the Arena build:', error),
      );
  }

  return (
    <WidgetFrame widgetConfig={LAYOUT}>
      <Panel className={styles.box}>
        <h2 className={styles.title}>Prismatic chosen!</h2>
        <p className={styles.question}>Do you want to change your build?</p>
        <div className={styles.row}>
          <Button
            size="H32"
            color={isUpdated ? 'success' : 'primary'}
            disabled={isUpdated}
            analyticsButtonName="Change the build"
            className={styles.button}
            onClick={changeBuild}
          >
            {isUpdated ? 'Build Updated' : 'Change Build'}
          </Button>
          {isUpdated && 'Please "Alt+Tab" to check it'}
        </div>
        <button type="button" className={styles.mute} onClick={() => setIsShown(false)}>
          <Icon src={systemIcon('off-notification')} alt="Mute notifications" size={20} />
        </button>
      </Panel>
    </WidgetFrame>
  );
}

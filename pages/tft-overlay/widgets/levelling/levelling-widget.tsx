import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { GameQueueType } from '@corvantile/corv-shared/common/types/desktop/live-companion.types';
import { TftEventBusKeys as Event } from '@corvantile/game-tft/events';
import { roomBesideAugmentCards } from '@corvantile/game-tft/overlay/game-controls';
import { Icon } from '@corvantile/kit/images/icon';
import { Panel } from '@corvantile/kit/panels/panel';
import { createStore, useStore } from '@corvantile/kit/store/store';
import { tftSystemIcon } from '@corvantile/kit/tft/addresses';
import { useRoom } from '../../frame/room';
import { WidgetBox } from '../../frame/widget-box';
import { useTftOverlayWindowDimensions, widgetPositions } from '../../state/layout';
import { useAugmentOffer, useTftRoundReached } from '../../state/match';
import { useTftPreGameData } from '../../state/players';
import { useSelectedComposition } from '../../state/set-data';
import { useTftDefaultSettings } from '../../state/settings';
import { levellingAnchor } from './levelling-anchor';
import { pickLevellingStep } from './levelling-step';
import styles from './levelling.module.css';

const playerLevel = createStore<number | undefined>({
  first: () => undefined,
  follow: ({ on, set }) => void on(Event.TFT_PLAYER_INFO, (me) => set(me.xp?.level)),
});

const MAX_WIDTH = 180;

export function LevellingPopupWidget() {
  const steps = useSelectedComposition()?.levelling;
  const step = pickLevellingStep(steps, useTftRoundReached(), useStore(playerLevel));
  const isOn = useTftDefaultSettings()?.defaultLevellingVisibility;
  // The fast mode sells no experience, and numbers its rounds otherwise than the plan.
  const isLevellingByItself = useTftPreGameData()?.currentQueue === GameQueueType.RANKED_TFT_TURBO;
  const moved = useStore(widgetPositions, (all) => all.LEVELLING_POPUP);
  const { overlaySize } = useTftOverlayWindowDimensions();
  const hasOffer = useAugmentOffer().names.some(Boolean);
  const room = useRoom();
  if (!isOn || isLevellingByItself || !step || !overlaySize || !room) return null;
  const { left, bottom } = levellingAnchor(overlaySize);
  const scale = Math.min(1, room.besideBench / MAX_WIDTH);
  // Nobody has asked for the popup, so it covers no champion of the bench and no augment on offer. Where the player
  // drags it, it may, but it keeps the size that it had in the player's hand.
  const isDragged = Boolean(moved.x || moved.y);
  const besideCards = hasOffer ? roomBesideAugmentCards(room) : Infinity;
  // On a narrow screen it waits until an augment is picked.
  if (!isDragged && besideCards < MAX_WIDTH * scale) return null;
  return (
    <WidgetBox
      widget="LEVELLING_POPUP"
      endsAt={isDragged ? undefined : Math.min(room.besideBench, besideCards)}
      className={hasOffer ? styles.overCard : undefined}
      style={{
        left: `${left + moved.x * 100}%`,
        bottom: `${bottom + moved.y * 100}%`,
        scale,
        transformOrigin: 'bottom left',
        // Under every panel that the player has opened, since it has no controls itself.
        zIndex: -1,
      }}
    >
      <LevellingPopupView level={step.level} description={step.description} coins={step.preserveMoney} />
    </WidgetBox>
  );
}

interface ViewProps {
  level: number;
  description: string;
  /** The gold to keep. */
  coins: number;
}

function LevellingPopupView({ level, description, coins }: ViewProps) {
  return (
    <Panel className={styles.popup} style={{ maxWidth: MAX_WIDTH }}>
      <div className={styles.level}>
        <Icon src={figmaIcon('specific-icons', 'double-arrow-up')} className={styles.gold} />
        {level}
      </div>
      <div className={styles.advice}>
        {t(description || 'Recommended Lvl')}
        {coins !== 0 && (
          <div className={styles.coins}>
            {coins}
            <Icon src={tftSystemIcon('coin')} size={12} className={styles.gold} />
          </div>
        )}
      </div>
    </Panel>
  );
}

/*
 * Places a frame over the game's own level-up box for the ability that the build wants next. The
 * ability comes from `useSkillToLearn`, while the place is worked out from the champion, the HUD
 * scale and the logical screen size. Any missing piece means that nothing is drawn, since a frame
 * around the wrong box would mislead.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { lolIcon } from '@corvantile/game-lol/format/game-images';
import { WidgetName } from '@corvantile/game-lol/overlay/widgets';
import {
  getChampionSkillBoxConfig,
  getSkillHighlighterPosition,
  getSkillSlot,
} from '@corvantile/game-lol/rules/skill-highlighter/skill-box';
import { Picture } from '@corvantile/kit/images/picture';
import { WidgetFrame } from '../../frame/widget-frame';
import { useGameSettings, useGameTimeStarted } from '../../state/match';
import { useOverlayClientResolution } from '../../state/overlay';
import { useWidgetEnabled } from '../../state/widgets';
import { useSkillToLearn } from './skill-to-learn';
import styles from './skill-highlighter.module.css';

/** Above the game's row of level-up boxes. */
const INDICATOR_ROOM = 50;
/** For a game whose settings cannot be read. */
const ASSUMED_HUD = { globalScale: 1 };

/** Frames the level-up box of the ability to raise next. It takes no click: that is meant for the box below. */
export function SkillHighlighterWidget() {
  const isEnabled = useWidgetEnabled(WidgetName.SKILL_HIGHLIGHTER);
  const hasStarted = useGameTimeStarted();
  const next = useSkillToLearn();
  const screen = useOverlayClientResolution();
  // The assumed scale steps in when there are no settings at all. Settings whose `globalScale` is
  // null keep that null, and the next line then hides the widget.
  const { globalScale } = useGameSettings() ?? ASSUMED_HUD;
  // `isDef` and not a plain truth test, because a scale of 0 is valid and must still give a box.
  if (!isEnabled || !hasStarted || !next || !screen || !isDef(globalScale)) return null;

  const config = getChampionSkillBoxConfig(next.championSlug);
  const slot = getSkillSlot(next.skill, config, globalScale, screen.logicalWidth, screen.logicalHeight);
  if (!slot) return null;
  // The box is measured from the corner of the row. The frame starts `INDICATOR_ROOM` higher than
  // the row, so the box is moved down by as much: with the row at y 900 and the box at 5, the
  // frame starts at 850, the box at 55 in it, and so at 905 on the screen.
  const { skillBox: box, clickArea: row } = getSkillHighlighterPosition(slot);
  return (
    <WidgetFrame
      widgetConfig={{ dimensions: { width: row.width, height: row.height + INDICATOR_ROOM }, zIndex: 200 }}
      savedPosition={{ x: row.x, y: row.y - INDICATOR_ROOM }}
      scale={1}
      takesMouse={false}
    >
      <div
        className={styles.box}
        data-skill={next.skill}
        style={{ left: box.x, top: box.y + INDICATOR_ROOM, width: box.width, height: box.height }}
      >
        <Picture
          src={lolIcon('skill-highlighter-indicator')}
          alt="indicator"
          isCutOut
          className={styles.indicator}
        />
      </div>
    </WidgetFrame>
  );
}

import type { TeamComposition } from '@corvantile/game-tft/rules/compositions/team-composition';
import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { type CardContext, TeamCompListCard } from '../cards/list-cards';
import { ScrollArea } from './scroll-area';
import styles from './list.module.css';

const ROW_HEIGHT = 130;
const MAX_HEIGHT = 592.8;
/** How many rows are drawn above the first one that begins in sight, and from it on. */
const [ROWS_ABOVE, ROWS_IN_SIGHT] = [2, Math.ceil(MAX_HEIGHT / ROW_HEIGHT)];

/** The values that decide what the list holds. When one of them changes, it starts at the top. */
export type MetaListKey = readonly unknown[];
export type ScrollMemory = RefObject<{ offset: number; key: MetaListKey } | null>;

interface Props extends CardContext {
  compositions: readonly TeamComposition[];
  /** The list has no pages, but the analytics count in them. */
  pageSize: number;
  /** Stays above the list. */
  summary: ReactNode;
  listKey: MetaListKey;
  scrollMemoryRef: ScrollMemory;
}

/** A set has hundreds of compositions, so only the rows in sight are drawn. */
export function MetaCompsView(props: Props) {
  const { compositions, pageSize, summary, listKey, scrollMemoryRef, selectedSlug, ...card } = props;
  const { rowAtTop, ...scrolling } = useRememberedScroll(listKey, scrollMemoryRef);
  const first = Math.max(0, Math.min(rowAtTop, compositions.length - ROWS_IN_SIGHT) - ROWS_ABOVE);
  return (
    <div className={styles.meta} style={{ maxHeight: MAX_HEIGHT }}>
      {summary}
      <ScrollArea {...scrolling}>
        <div
          className={styles.rows}
          style={{
            height: compositions.length * ROW_HEIGHT,
            paddingTop: first * ROW_HEIGHT,
            gridAutoRows: ROW_HEIGHT,
          }}
        >
          {compositions.slice(first, rowAtTop + ROWS_IN_SIGHT).map((comp, place) => (
            <TeamCompListCard
              key={comp.key}
              {...card}
              comp={comp}
              type="Meta"
              isActive={comp.slug === selectedSlug}
              page={Math.floor((first + place) / pageSize)}
            />
          ))}
        </div>
      </ScrollArea>
    </div>
  );
}

function useRememberedScroll(key: MetaListKey, memoryRef: ScrollMemory) {
  const ref = useRef<HTMLDivElement>(null);
  const [rowAtTop, setRowAtTop] = useState(0);

  useLayoutEffect(() => {
    const kept = memoryRef.current;
    const offset = kept?.key.every((value, place) => value === key[place]) ? kept.offset : 0;
    memoryRef.current = { offset, key };
    ref.current!.scrollTop = offset;
    setRowAtTop(Math.ceil(offset / ROW_HEIGHT));
  }, [key, memoryRef]);

  function onScroll(): void {
    const offset = ref.current!.scrollTop;
    memoryRef.current = { offset, key };
    setRowAtTop(Math.ceil(offset / ROW_HEIGHT));
  }

  return { ref, onScroll, rowAtTop };
}

import { createContext, type ReactNode, use, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';

/** How far down the hints in the top left corner reach, in the units of the scaled root. */
const Reach = createContext(0);
const ReportReach = createContext<(hint: string, reach: number) => void>(() => {});

/** The panels that the menu opens end below these. */
export const useCornerHintsReach = () => use(Reach);

export function CornerHintsContext({ children }: { children: ReactNode }) {
  const [reaches, setReaches] = useState<Readonly<Record<string, number>>>({});
  const report = useMemo(
    () => (hint: string, reach: number) => setReaches((all) => ({ ...all, [hint]: reach })),
    [],
  );
  return (
    <ReportReach value={report}>
      <Reach value={Math.max(0, ...Object.values(reaches))}>{children}</Reach>
    </ReportReach>
  );
}

/**
 * Reports how far down a hint reaches that is drawn at that scale. At 0 it is hidden, or has been dragged out of the
 * corner.
 */
export function CornerHint({ scale, children }: { scale: number; children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null);
  const report = use(ReportReach);
  const id = useId();
  useLayoutEffect(() => {
    const { current } = box;
    const observer = new ResizeObserver(() => {
      // Null while the player hides the overlay. When that is back, the hint stands where it was.
      const widget = current!.offsetParent as HTMLElement | null;
      if (widget) report(id, scale && widget.offsetTop + current!.offsetHeight * scale);
    });
    observer.observe(current!);
    return () => {
      observer.disconnect();
      report(id, 0);
    };
  }, [report, id, scale]);
  return <div ref={box}>{children}</div>;
}

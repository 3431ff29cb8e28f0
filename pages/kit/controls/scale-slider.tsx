import { useEffect, useEffectEvent, useRef, useState } from 'react';
import styles from './scale-slider.module.css';

interface Props {
  /** Where the handle starts; from then on only the player moves it. */
  value: number;
  onChange: (value: number) => void;
  minValue?: number;
  maxValue?: number;
  step?: number;
}

const toPercent = (share: number) => `${Math.round(share * 100)}%`;

/** Reports only when the handle is released: a new scale would move the slider away under the pointer. */
export function ScaleSlider({ value, onChange, minValue = 0.5, maxValue = 1, step = 0.01 }: Props) {
  const [handle, setHandle] = useState(value);
  const input = useRef<HTMLInputElement>(null);
  const report = useEffectEvent(onChange);
  useEffect(() => {
    // React's `onChange` comes with every move; the browser's own event comes at the release.
    const slider = input.current!;
    const onRelease = () => report(slider.valueAsNumber);
    slider.addEventListener('change', onRelease);
    return () => slider.removeEventListener('change', onRelease);
  }, []);
  return (
    // A press here starts no drag of the panel around it.
    <div className={styles.row} onMouseDown={(event) => event.stopPropagation()}>
      <span>{toPercent(minValue)}</span>
      <input
        ref={input}
        type="range"
        className={styles.slider}
        style={{ backgroundSize: `${toPercent((handle - minValue) / (maxValue - minValue))} 4px, 100% 4px` }}
        min={minValue}
        max={maxValue}
        step={step}
        value={handle}
        onChange={({ target }) => setHandle(target.valueAsNumber)}
      />
      <span>{toPercent(maxValue)}</span>
    </div>
  );
}

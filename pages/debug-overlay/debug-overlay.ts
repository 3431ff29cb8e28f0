/*
 * Lets the mouse drag the overlay's two cards, and sets the window's passthrough as the pointer
 * enters one.
 */
import { bridge, byId } from '../local-page/local-page';

/** A card larger than the window sticks to the near edge. */
const keepInside = (start: number, room: number) => Math.max(0, Math.min(start, room));

function drag(card: HTMLElement, grab: MouseEvent): void {
  const box = card.getBoundingClientRect();
  // The measured box already includes this translation, so a move adds only the difference. With a
  // shift of 50 and the box at 150, a new left of 170 gives 50 + 170 - 150 = 70.
  const shift = new DOMMatrix(getComputedStyle(card).transform);
  const follow = ({ clientX, clientY }: MouseEvent) => {
    const left = keepInside(box.left + clientX - grab.clientX, innerWidth - box.width);
    const top = keepInside(box.top + clientY - grab.clientY, innerHeight - box.height);
    card.style.transform = `translate3d(${shift.m41 + left - box.left}px, ${shift.m42 + top - box.top}px, 0)`;
  };
  const drop = () => {
    removeEventListener('mousemove', follow);
    card.classList.remove('dragging');
  };
  card.classList.add('dragging');
  // Listening on the window keeps the drag going when the pointer outruns the card.
  addEventListener('mousemove', follow);
  addEventListener('mouseup', drop, { once: true });
}

function connectCard(card: HTMLElement, { passthrough }: { passthrough: boolean }): void {
  card.addEventListener('mouseenter', () => void bridge?.setPassthrough(passthrough));
  card.addEventListener('mousedown', (event) => drag(card, event));
}

connectCard(byId('widget1'), { passthrough: true });
connectCard(byId('widget2'), { passthrough: false });

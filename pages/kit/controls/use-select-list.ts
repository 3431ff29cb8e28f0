/*
 * Holds whether a list is open and which entry is highlighted, and hands out the props that tie
 * the button, the list and its items together. Arrow keys and typed letters move `activeIndex`
 * through the floating-ui hooks, while the click handlers here open the list, choose or close. The
 * caller must spread all three sets of props, as the element refs and the keys travel in them.
 */
import { useFloating, useInteractions, useListNavigation, useRole, useTypeahead } from '@floating-ui/react';
import { type MouseEvent, useEffect, useId, useRef, useState } from 'react';

interface Entry {
  name: string;
  isDisabled?: boolean;
}

/** The state, roles and keys of a list that drops from a button. The focus stays on the button throughout. */
export function useSelectList<Item extends Entry>(items: readonly Item[], onChoose: (item: Item) => void) {
  const [isOpen, setIsOpen] = useState(false);
  const [activeIndex, setActiveIndex] = useState<number | null>(null);
  const elements = useRef<(HTMLElement | null)[]>([]);
  const names = useRef<(string | null)[]>([]);
  const id = useId();
  useEffect(() => {
    // A null keeps the indexes in step with `items` while typing can't land on a disabled entry.
    names.current = items.map((item) => (item.isDisabled ? null : item.name));
    // Cuts off the elements of a longer list shown before, which the arrow keys could otherwise
    // still reach.
    elements.current.length = items.length;
  }, [items]);

  const { context, refs } = useFloating({ open: isOpen, onOpenChange: setIsOpen });
  const interactions = useInteractions([
    useRole(context, { role: 'select' }),
    useListNavigation(context, { listRef: elements, activeIndex, onNavigate: setActiveIndex, virtual: true }),
    useTypeahead(context, { listRef: names, activeIndex, onMatch: setActiveIndex, enabled: isOpen }),
  ]);
  const close = () => setIsOpen(false);

  function choose(item: Item | undefined): void {
    // A disabled item leaves the list open, whereas a missing one closes it with nothing chosen.
    if (item?.isDisabled) return;
    close();
    if (item) onChoose(item);
  }

  // On an open list a mouse click on the button only closes it, while a key chooses the
  // highlighted entry. With no highlight the index is -1, which finds no item, so the key just
  // closes the list too.
  function onFaceClick({ detail: clickCount }: MouseEvent): void {
    if (!isOpen) setIsOpen(true);
    // Enter and Space come as a click that no mouse has counted.
    else choose(clickCount === 0 ? items[activeIndex ?? -1] : undefined);
  }

  return {
    isOpen,
    close,
    faceProps: interactions.getReferenceProps({
      ref: refs.setReference,
      onClick: onFaceClick,
      onKeyDown: ({ key }) => (key === 'Escape' || key === 'Tab') && close(),
    }),
    listProps: interactions.getFloatingProps({
      ref: refs.setFloating,
      // Pressing the mouse would move the focus into the list; cancelling that keeps it on the
      // button, where the keys are heard.
      onMouseDown: (event) => event.preventDefault(),
    }),
    getItemProps: (item: Item, index: number) => ({
      ...interactions.getItemProps({ onClick: () => choose(item) }),
      // `void` drops the assigned element, since React takes a function returned from a ref
      // callback for its clean-up and expects nothing else.
      ref: (element: HTMLElement | null) => void (elements.current[index] = element),
      id: `${id}-${index}`,
      role: 'option',
      'aria-disabled': item.isDisabled,
      'data-active': index === activeIndex,
    }),
  };
}

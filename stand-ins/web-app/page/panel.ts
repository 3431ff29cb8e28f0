/** One card of the web app. Each file in `panels` exports one as `panel`. */
export interface Panel {
  title: string;
  /** Cards stand in rising order. */
  order: number;
  fill(card: Card): unknown;
}

export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]> = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const made = Object.assign(document.createElement(tag), properties);
  made.append(...children);
  return made;
}

export class Card {
  readonly body = element('div');
  readonly root: HTMLElement;
  readonly #failure = element('p', { className: 'failure' });

  constructor(title: string) {
    this.root = element('section', {}, element('h2', {}, title), this.body, this.#failure);
  }

  /** A labelled value under an element id; gives the function that changes it. */
  fact(id: string, label: string, value: unknown = '–'): (value: unknown) => void {
    const output = element('output', { id });
    const show = (next: unknown) => {
      output.textContent = typeof next === 'string' ? next : (JSON.stringify(next) ?? '–');
    };
    show(value);
    this.body.append(element('p', { className: 'fact' }, element('span', {}, label), output));
    return show;
  }

  button(id: string, label: string, action: () => unknown): HTMLButtonElement {
    return this.body.appendChild(element('button', { id, onclick: () => void this.attempt(action) }, label));
  }

  /** A failure shows in the card. */
  async attempt(action: () => unknown): Promise<void> {
    this.#failure.textContent = '';
    try {
      await action();
    } catch (error) {
      this.#failure.textContent = String(error);
    }
  }
}

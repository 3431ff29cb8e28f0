import type { Point } from '@corvantile/framework/geometry';
import type { WindowState } from '@corvantile/platform/control/runtime-commands';
import type { Desk } from '@corvantile/stand-ins/desk/desk';
import { saveScreenshot } from './built';
import { until } from './until';

/** One window of the running app, used as a person or the page's own script would. */
export class PageDriver {
  constructor(
    private readonly desk: Desk,
    readonly pageId: number,
  ) {}

  /** Nothing once the window has gone. */
  async state(): Promise<WindowState | undefined> {
    return (await this.desk.call<WindowState[]>('windows.list')).find(({ pageId }) => pageId === this.pageId);
  }

  /** An expression, run in the page and awaited. */
  evaluate<Result = unknown>(expression: string): Promise<Result> {
    return this.desk.call('page.evaluate', this.pageId, expression);
  }

  /** Null while there is no such element. */
  text(selector: string): Promise<string | null> {
    return this.evaluate(`document.querySelector(${JSON.stringify(selector)})?.textContent ?? null`);
  }

  /** Waits until the stand-in web app has filled its cards, which shift about until then. */
  async ready(): Promise<void> {
    await until('the web app', () => this.evaluate('!globalThis.isLeaving && document.body?.dataset.ready'));
  }

  /** Does something that loads the web app anew, and waits for the new document. */
  async reloadedBy(action: () => unknown): Promise<void> {
    await this.ready();
    await this.evaluate('globalThis.isLeaving = true');
    await action();
    await this.ready();
  }

  /** Waits for the element, then clicks its middle with the mouse; again, if the layout shifted under it. */
  async click(selector: string): Promise<void> {
    for (let missed = true; missed;) {
      const point = await until(selector, () => this.evaluate<Point | null>(aimAt(selector)));
      const mouse = (type: string) =>
        this.debug('Input.dispatchMouseEvent', { type, ...point, button: 'left', clickCount: 1 });
      await mouse('mousePressed');
      // A click that hits may close the window before any answer is out.
      missed = await mouse('mouseReleased')
        .then(() => this.evaluate<boolean>('globalThis.clickMissed === true'))
        .catch(() => false);
    }
  }

  /** A command of the browser's debugging protocol. */
  debug<Result = unknown>(method: string, params: object = {}): Promise<Result> {
    return this.desk.call('page.debug', this.pageId, method, params);
  }

  processId(): Promise<number> {
    return this.desk.call('page.processId', this.pageId);
  }

  /** Gives the path of the picture. */
  async screenshot(name: string): Promise<string> {
    const { data } = await this.debug<{ data: string }>('Page.captureScreenshot');
    return saveScreenshot(name, Buffer.from(data, 'base64'));
  }
}

/** A script that gives the element's middle, and keeps the next click from whatever else may be there by then. */
function aimAt(selector: string): string {
  return `((selector) => {
    const target = document.querySelector(selector);
    target?.scrollIntoView({ block: 'center' });
    const box = target?.getBoundingClientRect();
    if (!box?.width) return null;
    globalThis.clickMissed = false;
    addEventListener('click', (click) => {
      globalThis.clickMissed = !click.target.closest(selector);
      if (clickMissed) click.stopPropagation();
    }, { capture: true, once: true });
    return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  })(${JSON.stringify(selector)})`;
}

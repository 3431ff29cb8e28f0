import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Point } from '@corvantile/framework/geometry';
import type { WindowState } from '@corvantile/platform/control/runtime-commands';
import type { Desk } from '@corvantile/stand-ins/desk/desk';
import { SCREENSHOTS } from './built';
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

  /** Waits for the element, then clicks its middle with the mouse. */
  async click(selector: string): Promise<void> {
    const point = await until(selector, () =>
      this.evaluate<Point | null>(`(() => {
        const target = document.querySelector(${JSON.stringify(selector)});
        target?.scrollIntoView({ block: 'center' });
        const box = target?.getBoundingClientRect();
        return box?.width ? { x: box.x + box.width / 2, y: box.y + box.height / 2 } : null;
      })()`),
    );
    const mouse = (type: string) =>
      this.debug('Input.dispatchMouseEvent', { type, ...point, button: 'left', clickCount: 1 });
    await mouse('mousePressed');
    // The click may close the window before the answer is out.
    await mouse('mouseReleased').catch(() => {});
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
    const file = join(SCREENSHOTS, `${name}.png`);
    await mkdir(SCREENSHOTS, { recursive: true });
    await writeFile(file, Buffer.from(data, 'base64'));
    return file;
  }
}

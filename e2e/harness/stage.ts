import type { WindowState } from '@corvantile/platform/control/runtime-commands';
import type { StandIns } from '@corvantile/stand-ins/deployment';
import { PageDriver } from './page-driver';
import { until } from './until';

/** The stand-ins and the app that runs among them, whether a story or `npm start` has started it. */
export class Stage {
  constructor(readonly standIns: StandIns) {}

  /** Calls a service of the main process, as a game module would. Values cross as JSON. */
  callService<Result = void>(key: string, method: string, ...args: unknown[]): Promise<Result> {
    return this.standIns.desk.call('services.call', key, method, ...args);
  }

  windows(): Promise<WindowState[]> {
    return this.standIns.desk.call('windows.list');
  }

  /** Waits for the window of a key to have loaded a page. */
  async window(key = 'CORV_WEB_ROOT'): Promise<PageDriver> {
    const { pageId } = await until(`window ${key}`, async () =>
      (await this.windows()).find((window) => window.key === key),
    );
    return new PageDriver(this.standIns.desk, pageId);
  }

  /** Undefined while the main window is closed. */
  async mainWindowState(): Promise<WindowState | undefined> {
    return (await this.windows()).find(({ key }) => key?.startsWith('CORV_WEB'));
  }

  /** Waits until the main window, whichever game's it is, shows the web app at a path that begins so. */
  mainWindow(path = '/'): Promise<PageDriver> {
    return until(`the main window at ${path}`, async () => {
      const main = await this.mainWindowState();
      const page = main && new PageDriver(this.standIns.desk, main.pageId);
      const isThere = `location.pathname.startsWith(${JSON.stringify(path)}) && document.body?.dataset.ready`;
      return (await page?.evaluate(isThere)) ? page : undefined;
    });
  }
}

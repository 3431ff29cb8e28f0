import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { bridge } from './bridge';
import { Card, type Panel } from './panel';

function showPath(): void {
  document.querySelector('#path')?.replaceChildren(location.pathname + location.search);
}

function followTheDesktop(): void {
  bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.ON_NAVIGATE, (path) => {
    history.pushState(null, '', path);
    showPath();
  });
  bridge.eventBus.addRemoteEventListener(CommonEventBusKeys.WINDOW_RELOAD, (path) =>
    path ? location.assign(path) : location.reload(),
  );
}

async function showPanels(): Promise<void> {
  const panels = Object.values(import.meta.glob<Panel>('./panels/*.ts', { eager: true, import: 'panel' }));
  const filling = panels
    .sort((a, b) => a.order - b.order)
    .map((panel) => {
      const card = new Card(panel.title);
      document.querySelector('main')?.append(card.root);
      return card.attempt(() => panel.fill(card));
    });
  await Promise.all(filling);
  document.body.dataset.ready = 'true';
}

showPath();
followTheDesktop();
await showPanels();

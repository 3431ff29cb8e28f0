import { adoptImageAddresses } from '@corvantile/corv-shared/common/consts/deployment';
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { LOL_DESKTOP_BRIDGE } from '@corvantile/game-lol/desktop-bridge';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LCStep } from '@corvantile/game-lol/types/game-flow';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { bridge } from '../bridge';
import { element } from '../panel';
import { advice } from './advice';
import { builds } from './builds';
import { box, inWords } from './pieces';
import { importRequestFor } from './player-builds';
import { teams } from './teams';
import './live-companion.css';

const lol = openGameBridge(bridge, LOL_DESKTOP_BRIDGE);

/** A block that hasn't changed stays in place, so that a click on it outlasts the news of another. */
function update(parent: HTMLElement, blocks: HTMLElement[]): void {
  for (const old of [...parent.children]) if (!blocks.some((block) => block.isEqualNode(old))) old.remove();
  for (const [index, block] of blocks.entries()) {
    const present = parent.children.item(index);
    if (!block.isEqualNode(present)) parent.insertBefore(block, present);
  }
}

/** Shows the live companion's state above the cards, and follows it. */
export async function showLiveCompanion(): Promise<void> {
  const { cdn } = (await (await fetch('/addresses.json')).json()) as { cdn: string };
  adoptImageAddresses({ CDN_URL: cdn });

  const moment = element('output', { id: 'lc-moment' });
  const status = element('output', { id: 'lc-status' });
  const wantedBuild = element('output', { id: 'lc-wanted-build' });
  const blocks = box('blocks');
  const title = box('title', element('h2', {}, 'Live companion'), moment, wantedBuild, status);
  document
    .querySelector('main')
    ?.before(element('article', { id: 'live-companion', className: 'lol-view' }, title, blocks));

  function show(state: LcState): void {
    const { player, queueType, gamePhase, lcStep } = state;
    moment.textContent = queueType ? `${inWords(queueType)} · ${lcStep} · ${inWords(gamePhase)}` : 'No match';
    // The statuses come with the next state.
    const ownBuilds = builds(player, (build) =>
      lol.importBuild(importRequestFor(build, player.championId ?? 0)),
    );
    // The state that leads home still holds the teams of the match that was left.
    const shown = lcStep === LCStep.HOME ? [] : [...teams(state), ownBuilds, ...advice(state)];
    update(blocks, shown.filter(isDef));
  }
  const showStatus = (value?: string | null) => (status.textContent = value ?? '–');

  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_STATE, show);
  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_OVERALL_STATUS, showStatus);
  bridge.eventBus.addRemoteEventListener(
    LOL_IPC_MESSAGE.LOL_LC_ARENA_SELECT_BUILD_BY_PRISMATIC,
    (prismatic) => (wantedBuild.textContent = `Build with ${prismatic}`),
  );
  // A result lacks the members that are null; nothing here tells the one from the other.
  show((await lol.getState()) as LcState);
  showStatus(await lol.getOverallStatus());
}

import { adoptImageAddresses } from '@corvantile/corv-shared/common/consts/deployment';
import { openGameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import { LOL_DESKTOP_BRIDGE } from '@corvantile/game-lol/desktop-bridge';
import type { LcState } from '@corvantile/game-lol/live-companion/lc-state';
import { LOL_IPC_MESSAGE } from '@corvantile/game-lol/types/ipc-messages';
import { bridge } from '../bridge';
import { element } from '../panel';
import { advice } from './advice';
import { builds } from './builds';
import { importBuild } from './import-build';
import { box, inWords } from './pieces';
import { teams } from './teams';
import './live-companion.css';

const lol = openGameBridge(bridge, LOL_DESKTOP_BRIDGE);

/** Shows the live companion's state above the cards, and follows it. */
export async function showLiveCompanion(): Promise<void> {
  const { cdn } = (await (await fetch('/addresses.json')).json()) as { cdn: string };
  adoptImageAddresses({ CDN_URL: cdn });

  const moment = element('output', { id: 'lc-moment' });
  const status = element('output', { id: 'lc-status' });
  const blocks = box('blocks');
  const title = box('title', element('h2', {}, 'Live companion'), moment, status);
  document.querySelector('main')?.before(element('article', { id: 'live-companion' }, title, blocks));

  function show(state: LcState): void {
    const { player, queueType, gamePhase, lcStep } = state;
    moment.textContent = queueType ? `${inWords(queueType)} · ${lcStep} · ${inWords(gamePhase)}` : 'No match';
    const ownBuilds = builds(player, (build) => importBuild(lol, build, player.championId ?? 0));
    blocks.replaceChildren(...[...teams(state), ownBuilds, ...advice(state)].filter((block) => !!block));
  }
  const showStatus = (value?: string | null) => (status.textContent = value ?? '–');

  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_STATE, show);
  bridge.eventBus.addRemoteEventListener(LOL_IPC_MESSAGE.LOL_LC_OVERALL_STATUS, showStatus);
  // A result lacks the members that are null; nothing here tells the one from the other.
  show((await lol.getState()) as LcState);
  showStatus(await lol.getOverallStatus());
}

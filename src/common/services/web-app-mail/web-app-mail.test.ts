import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import { Channel } from '@corvantile/framework/bridge/channels';
import { expect, test } from 'vitest';
import { MainEventBus } from '../../core/event-bus/main-event-bus';
import { windowsBed } from '../windows-manager-service/windows-manager-service.fixture';
import { WebAppMail } from './web-app-mail';

const { ON_NAVIGATE } = CommonEventBusKeys;

async function setUp() {
  const bed = await windowsBed();
  const { runtime, manager, clock, own, open } = bed;
  const bus = own(new MainEventBus(runtime.messages));
  const mail = own(new WebAppMail(bus, manager, clock));
  const openListening = async (key: string) => {
    const { page } = await open(key);
    runtime.messages.deliver(page.document, Channel.Subscribe, ON_NAVIGATE);
    return () => page.received.map(({ args }) => args[0]);
  };
  return { ...bed, mail, openListening };
}

test('the newest event waits for the main window, whatever a companion hears meanwhile', async () => {
  const { mail, openListening } = await setUp();
  const heardByCompanion = await openListening('CORV_LC_LOL');
  mail.dispatchEvent(ON_NAVIGATE, '/tft');
  mail.dispatchEvent(ON_NAVIGATE, '/lol/champions');
  expect(heardByCompanion()).toEqual([]);

  const heard = await openListening('CORV_WEB_LOL');
  mail.dispatchEvent(ON_NAVIGATE, '/lol/builds');
  expect(heard()).toEqual(['/lol/champions', '/lol/builds']);
});

test('a page that comes much later stays where it is', async () => {
  const { mail, openListening, clock } = await setUp();
  mail.dispatchEvent(ON_NAVIGATE, '/lol/champions');
  await clock.advance(30_000);
  expect((await openListening('CORV_WEB_ROOT'))()).toEqual([]);
});

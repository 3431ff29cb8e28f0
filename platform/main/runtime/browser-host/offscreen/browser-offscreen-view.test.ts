/*
 * Checks when `catchUp` of the offscreen view may settle. A real `Session` runs over a transport
 * that records posted methods and answers every request at once, so the test alone decides when
 * the page navigates and when a picture arrives.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { Emitter } from '@corvantile/framework/emitter';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Page, PageEvents } from '../../page.types';
import { Session, type Transport } from '../devtools/session';
import { BrowserOffscreenView } from './browser-offscreen-view';

/** A page whose browser sends pictures only when told. */
function setUp() {
  const page = Object.assign(new Emitter<PageEvents>(), { isDestroyed: () => false });
  const written: string[] = [];
  const transport: Partial<Transport> = {
    write: (_session, method) => void written.push(method),
    request: async () => ({ result: {} }),
  };
  const session = new Session(transport as Transport, 'page');
  const view = new BrowserOffscreenView(page as Partial<Page> as Page);
  // Ends the watching, and with it the view's pulse and screencast, even when a test fails.
  onTestFinished(() => view.setWatched(false));
  view.follow(session);
  view.setWatched(true);
  // The view accepts a document in a `setImmediate` after 'dom-ready'; the turn awaited here is
  // queued behind that one.
  const loadDocument = async () => (page.emit('navigated', ''), page.emit('dom-ready'), nextTurn());
  // The protocol counts timestamps in seconds, hence the division.
  const sendPicture = (data: string, takenAt = Date.now()) =>
    session.emit('Page.screencastFrame', { data, sessionId: 1, metadata: { timestamp: takenAt / 1000 } });
  return { page, view, written, loadDocument, sendPicture };
}

test('a page that goes elsewhere while its picture is awaited has not been caught up with', async () => {
  const { page, view, loadDocument, sendPicture } = setUp();
  await loadDocument();
  const onCaughtUp = vi.fn();
  const caughtUp = view.catchUp().then(onCaughtUp);
  await nextTurn();
  page.emit('navigated', '');
  await nextTurn();
  expect(onCaughtUp).not.toHaveBeenCalled();

  // The new document gets a new screencast, so `catchUp` goes round its loop again and waits for
  // that one's picture.
  await loadDocument();
  sendPicture('next');
  await caughtUp;
  expect(view.isLive).toBe(true);
});

test('a picture taken before the question, and encoded since, does not answer it', async () => {
  const { view, loadDocument, sendPicture } = setUp();
  await loadDocument();
  const onCaughtUp = vi.fn();
  const caughtUp = view.catchUp().then(onCaughtUp);
  await nextTurn();
  sendPicture('old', Date.now() - 200);
  await nextTurn();
  expect(onCaughtUp).not.toHaveBeenCalled();
  sendPicture('new');
  await caughtUp;
});

/*
 * Turns a requested screenshot into a JPEG on disk and a multipart upload. takeScreenshot runs
 * within the frame handler and merely fetches the picture and compares timestamps; encoding,
 * saving and uploading then follow one another without the handler waiting. Its result tells the
 * caller whether to keep the request for the next frame. Failures of these steps end in the log.
 */
import { randomUUID } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { GameDateEventSources } from '@corvantile/corv-shared/desktop/events/game-events';
import type { OcrFrame } from '@corvantile/corv-shared/desktop/types/ocr';
import type { Logger } from '@corvantile/framework/log-levels';
import { toSafeFileName } from '@corvantile/framework/text/safe-file-name';
import type { Clock } from '@corvantile/framework/time/clock';
import type { OCRGameCapture, OcrImage } from '@corvantile/platform/capture/ocr-module.types';
import type { Runtime } from '@corvantile/platform/runtime/runtime.types';
import { makeDir } from '../../core/files/files';
import type { AuthService } from '../../services/auth-service/auth-service.types';
import { assertSuccess, fetchText, type HttpRequest } from '../../utils/http';
import { toOcrPayload } from './ocr-payload';

const SCREENSHOT_JPEG_QUALITY = 90;
export const SAMPLE_UPLOAD_TIMEOUT_MS = 20_000;

export interface ScreenshotContext {
  readonly game: string;
  /** Where pictures go as samples for the text recognition; empty when the deployment takes none. */
  readonly endpoint: string;
  readonly auth: Pick<AuthService, 'getCurrentAuthCredentials'>;
  readonly runtime: Runtime;
  readonly clock: Clock;
  readonly logger: Logger;
}

/**
 * Saves the picture of a frame and uploads both as a sample, in the background. The module may be a picture ahead
 * of the frame in hand, and then the next frame has to be tried.
 */
export function takeScreenshot(
  context: ScreenshotContext,
  capture: OCRGameCapture,
  frame: OcrFrame,
): 'done' | 'retry' {
  const { logger } = context;
  try {
    const image = capture.lastOcrFrame();
    // A missing picture, like an exception below, ends the request: the result is "done" and the
    // next frame is not tried.
    if (!image.ok) {
      logger.warn(`screenshot unavailable: ${image.problem}`);
    } else if (image.timestamp !== frame.timestamp) {
      logger.info(
        `screenshot ts ${image.timestamp} is not frame ts ${frame.timestamp}, retrying on next frame`,
      );
      return 'retry';
    } else {
      // Not awaited, so the frame handler returns while the picture is still being encoded.
      void keepScreenshot(context, image, frame);
    }
  } catch (error) {
    logger.error('lastOcrFrame failed:', error);
  }
  return 'done';
}

async function keepScreenshot(context: ScreenshotContext, image: OcrImage, frame: OcrFrame): Promise<void> {
  // The handler returned here swallows the error after logging it. A failed encoding thus leaves
  // no jpeg and ends the work, while a failed save still lets the upload go ahead.
  const logAs = (what: string) => (error: unknown) => context.logger.error(what, error);
  const jpeg = await context.runtime.desktop
    .encodeJpeg(image, SCREENSHOT_JPEG_QUALITY)
    .catch(logAs('unable to encode screenshot:'));
  if (!jpeg) return;
  await saveScreenshot(context, jpeg, frame).catch(logAs('unable to save screenshot:'));
  await uploadSample(context, jpeg, frame).catch(logAs('unable to upload screenshot sample:'));
}

async function saveScreenshot(
  { game, runtime, logger }: ScreenshotContext,
  jpeg: Uint8Array,
  { timestamp, width, height }: OcrFrame,
): Promise<void> {
  // The game's name is made fit for a single folder name first, so "a/b" becomes "a_b" and does
  // not open a subfolder.
  const folder = join(runtime.app.paths.userData, 'screenshots', toSafeFileName(game));
  // The readable time stops at whole seconds; the timestamp after it keeps two pictures of the
  // same second apart.
  const file = join(folder, `${localDateTime(new Date(timestamp))}.${timestamp}.jpg`);
  await makeDir(folder);
  await writeFile(file, jpeg);
  logger.info(`screenshot saved: ${file} (${width}x${height} @ ${timestamp})`);
}

/** "2024-05-01 13-45-10". By hand, since the date library would have to be loaded in the middle of a match. */
function localDateTime(date: Date): string {
  const dashed = (...parts: number[]) => parts.map((part) => String(part).padStart(2, '0')).join('-');
  // getMonth counts from 0, so May gives 4 and needs the 1 added; padding then makes it "05".
  const day = dashed(date.getFullYear(), date.getMonth() + 1, date.getDate());
  return `${day} ${dashed(date.getHours(), date.getMinutes(), date.getSeconds())}`;
}

async function uploadSample(
  { game, endpoint, auth, clock, logger }: ScreenshotContext,
  jpeg: Uint8Array,
  frame: OcrFrame,
): Promise<void> {
  // Checked first, so that no credentials are fetched when there is nowhere to send to.
  if (!endpoint) return;
  const token = await auth.getCurrentAuthCredentials();
  if (!token) return logger.warn('sample not uploaded: not signed in');

  const { timestamp, lines } = frame;
  const type = GameDateEventSources.OCR;
  // The uuid is made for the sample and is not that of any game-data event. The timestamp is the
  // frame's, while sentAt is the time of the upload.
  const sample = {
    uuid: randomUUID(),
    game,
    type,
    timestamp,
    sentAt: clock.now(),
    payload: toOcrPayload(frame),
  };
  const body = new FormData();
  body.append(
    'frame',
    new Blob([JSON.stringify(sample)], { type: 'application/json' }),
    `frame.${timestamp}.json`,
  );
  body.append('screen', new Blob([Buffer.from(jpeg)], { type: 'image/jpeg' }), `screen.${timestamp}.jpg`);
  // Redirects are not followed, so the token is not carried on to another address. No content type
  // is set, since fetch derives it from the form together with the boundary.
  const request: HttpRequest = {
    method: 'POST',
    redirect: 'manual',
    headers: { Authorization: token },
    body,
  };
  // A refusal by the server becomes an error here, which keepScreenshot logs; the success line
  // below is then not reached.
  assertSuccess(await fetchText(clock, SAMPLE_UPLOAD_TIMEOUT_MS, endpoint, request));
  logger.info(`sample uploaded @ ${timestamp} (${jpeg.length} bytes, ${lines.length} lines)`);
}

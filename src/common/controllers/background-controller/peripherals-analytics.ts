import { readFile } from 'node:fs/promises';
import { EventProp } from '@corvantile/corv-shared/common/types/analytics.types';
import { getErrorMessage } from '@corvantile/corv-shared/common/utils/error';
import { Mixpanel } from '@corvantile/corv-shared/common/utils/mixpanel';
import type { Logger } from '@corvantile/framework/log-levels';
import { decodeDxDiagReport, parseDxDiagPeripherals } from './dxdiag-peripherals';

/** Sends the makers of the user's mice, keyboards and monitors as one event. Never rejects. */
export async function impressPeripheralDevices(sysInfoPath: string | null, logger: Logger): Promise<void> {
  if (!sysInfoPath) return;
  try {
    const peripherals = parseDxDiagPeripherals(decodeDxDiagReport(await readFile(sysInfoPath)));
    Mixpanel.trackEvent('Peripheral devices', {
      [EventProp.MouseManufacturers]: peripherals.mouseManufacturers,
      [EventProp.KeyboardManufacturers]: peripherals.keyboardManufacturers,
      [EventProp.MonitorManufacturers]: peripherals.monitorManufacturers,
      [EventProp.MonitorModels]: peripherals.monitorModels,
    });
    logger.info('Peripheral devices impressed', peripherals);
  } catch (error) {
    logger.info('Unable to impress peripheral devices', { error: getErrorMessage(error) });
  }
}

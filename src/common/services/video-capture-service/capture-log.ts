/*
 * Shares one logger, under one category, among the capture modules.
 */
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';

export const logger = getLogger(LoggingCategory.VideoCaptureServiceLoLImpl);

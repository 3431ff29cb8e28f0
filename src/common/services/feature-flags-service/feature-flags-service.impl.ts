import { SuperProps } from '@corvantile/corv-shared/common/types/analytics.types';
import type {
  FeatureKey,
  FeaturesMap,
  FeatureVariant,
} from '@corvantile/corv-shared/common/types/desktop/feature-flags.types';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { Clock } from '@corvantile/framework/time/clock';
import type { UnleashClient } from 'unleash-proxy-client';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { EnvService } from '../env-service/env-service.types';
import type { MixpanelService } from '../mixpanel-service/mixpanel-service.types';
import type { FeatureFlagsService } from './feature-flags-service.types';
import { toExperiments, toFeaturesMap, toFeatureVariant } from './features';
import { createFlagClient } from './flag-client';

const logger = getLogger(LoggingCategory.FeatureFlagsService);

type Analytics = Pick<MixpanelService, 'superPropsSet' | 'superPropsUnset'>;

export class FeatureFlagsServiceImpl implements FeatureFlagsService, Disposable {
  readonly #env: EnvService;
  readonly #analytics: Analytics;
  readonly #bus: BaseEventBus;
  readonly #clock: Clock;
  readonly #owned = new DisposableStack();
  #client: UnleashClient | undefined;
  #isReady = false;

  constructor(env: EnvService, analytics: Analytics, bus: BaseEventBus, clock: Clock) {
    this.#env = env;
    this.#analytics = analytics;
    this.#bus = bus;
    this.#clock = clock;
  }

  async init(): Promise<void> {
    if (this.#client) return;
    logger.info('init');
    try {
      const requests = this.#owned.adopt(new AbortController(), (controller) => controller.abort());
      this.#client = createFlagClient(this.#env.getConfig(), this.#clock, requests.signal);
      this.#follow(this.#client);
      void this.#start(this.#client);
    } catch (error) {
      logger.error('Failed to init Unleash client', error);
    }
  }

  isEnabled(key: FeatureKey): boolean {
    if (!this.#isReady || !this.#client) return false;
    const isEnabled = this.#client.isEnabled(key);
    logger.debug(`Feature ${key}: ${isEnabled ? 'enabled' : 'disabled'}`);
    return isEnabled;
  }

  getFeatureState(key: FeatureKey): boolean | undefined {
    return this.#isReady
      ? this.#client?.getAllToggles().find(({ name }) => name === key)?.enabled
      : undefined;
  }

  getFeature(key: FeatureKey): FeatureVariant | null {
    try {
      return this.isEnabled(key) ? toFeatureVariant(this.#client?.getVariant(key)) : null;
    } catch (error) {
      logger.error(`Failed to get feature ${key}:`, error);
      return null;
    }
  }

  getAllFeatures(): FeaturesMap {
    const toggles = this.#client?.getAllToggles() ?? [];
    logger.debug('raw toggles data', toggles);
    return toFeaturesMap(toggles);
  }

  [Symbol.dispose](): void {
    this.#owned.dispose();
  }

  #follow(client: UnleashClient): void {
    client.on('ready', () => this.#onReady());
    client.on('update', () => this.#onUpdate());
    client.on('error', (error: unknown) => logger.error('Unleash error:', causeOf(error)));
    this.#owned.defer(() => client.stop());
    this.#owned.use(
      this.#bus.addEventListener(CommonEventBusKeys.ACCOUNT_DATA_CHANGED, (account) =>
        client.updateContext({ userId: account?.uid ?? undefined }),
      ),
    );
  }

  async #start(client: UnleashClient): Promise<void> {
    try {
      await client.start();
      // The client sets its timers only once its first request has ended.
      if (this.#owned.disposed) client.stop();
    } catch (error) {
      logger.error('Failed to start Unleash client', error);
    }
  }

  #onReady(): void {
    this.#isReady = true;
    logger.info('ready');
    const features = this.getAllFeatures();
    this.#bus.dispatchEvent(CommonEventBusKeys.FEATURE_FLAG_READY, features);
    this.#bus.dispatchEvent(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON, features);
    this.#report(features);
  }

  #onUpdate(): void {
    logger.debug('updated');
    const features = this.getAllFeatures();
    this.#analytics.superPropsUnset(SuperProps.Experiments);
    this.#report(features);
    this.#bus.dispatchEvent(CommonEventBusKeys.FEATURE_FLAG_UPDATED_ELECTRON, features);
  }

  #report(features: FeaturesMap): void {
    logger.debug('Features: ', Object.fromEntries(features));
    this.#analytics.superPropsSet({ [SuperProps.Experiments]: toExperiments(features) });
  }
}

/** unleash-proxy-client wraps an error in a record, whose JSON in the log would say nothing. */
function causeOf(report: unknown): unknown {
  return (report as { error?: unknown } | undefined)?.error ?? report;
}

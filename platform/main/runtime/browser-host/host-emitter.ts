import { Emitter, type EventMap } from '@corvantile/framework/emitter';
import { isolated } from './isolated';

/** An emitter whose listeners cannot break off the host's work. */
export class HostEmitter<Events extends EventMap<Events>> extends Emitter<Events> {
  override emit<Name extends keyof Events>(name: Name, ...args: Events[Name]): boolean {
    const isHeard = this.listenerCount(name) > 0;
    isolated(() => super.emit(name, ...args));
    return isHeard;
  }
}

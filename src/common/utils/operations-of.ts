/** The named methods of a service, bound to it, and nothing else of it: what a bridge hands to pages. */
export function operationsOf<Service extends object, Name extends keyof Service>(
  service: Service,
  names: readonly Name[],
): Pick<Service, Name> {
  const bound = names.map((name) => [name, (service[name] as () => unknown).bind(service)]);
  return Object.fromEntries(bound) as Pick<Service, Name>;
}

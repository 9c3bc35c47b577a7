/** Of a form's fields those that somebody has typed into. Sent alone, they leave what colleagues have changed meanwhile. */
export function onlyTyped<Fields extends object>(
  fields: Fields,
  typed: { readonly [Name in keyof Fields]?: unknown },
): Partial<Fields> {
  const entries = Object.entries(fields).filter(([name]) => name in typed);
  return Object.fromEntries(entries) as Partial<Fields>;
}

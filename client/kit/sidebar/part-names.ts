/** The two names by which styles and tests find a part. */
export function partNames(name: string) {
  return { "data-slot": `sidebar-${name}`, "data-sidebar": name };
}

/** The option that a stored model value stands for today: retired models name their successor. */
export function resolveModelOption<Option extends { readonly value: string }>(
  options: readonly Option[],
  value: string | null | undefined,
  replacements: Readonly<Record<string, string>> = {},
): Option | null {
  if (!value) return null;
  const current = Object.hasOwn(replacements, value) ? replacements[value] : value;
  return options.find((option) => option.value === current) ?? null;
}

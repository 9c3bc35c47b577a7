/** What can be the name of an environment variable. */
export const secretNamePattern = /^[A-Z][A-Z0-9_]{0,99}$/;

/** Whether people are told of the rule: not before they have typed anything. */
export function isWrongSecretName(typed: string): boolean {
  const name = typed.trim();
  return name !== "" && !secretNamePattern.test(name);
}

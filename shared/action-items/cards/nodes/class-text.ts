/** A list of classes with one of them added or taken out. */
export function toggleClassName(classText: string, name: string, isOn: boolean): string {
  const names = classText.split(/\s+/).filter(Boolean);
  if (!isOn) return names.filter((each) => each !== name).join(" ");
  return (names.includes(name) ? names : [...names, name]).join(" ");
}

export function withHiddenClass(isVisible: boolean, classText: string): string {
  return toggleClassName(classText, "hidden", !isVisible);
}

import type { CommandPaletteAction } from "./command-palette-action";
import { matchesWords } from "./palette-filter";

/** The settings that the typed text finds, those first whose own name it begins. None for an empty text. */
export function rankSettingsActions(
  actions: readonly CommandPaletteAction[],
  text: string,
): readonly CommandPaletteAction[] {
  if (text.trim() === "") return [];
  const found = actions.filter(({ searchText }) => matchesWords(searchText, text));
  const isNamed = ({ label }: CommandPaletteAction) => matchesWords([label], text);
  return [...found.filter(isNamed), ...found.filter((action) => !isNamed(action))];
}

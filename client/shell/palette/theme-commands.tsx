import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { Icon } from "@/client/kit/icons/icon";
import { CommandActionLabel } from "./command-action-item";
import { CommandEntries } from "./command-entries";
import { STRICT_NESTED_COMMAND_MATCH } from "./palette-filter";
import { usePaletteSearch } from "./palette-search";

/** Each theme adds its own name: who types it and presses Enter gets that one. */
const KEYWORDS = ["change", "theme", "appearance", "mode", STRICT_NESTED_COMMAND_MATCH];

const CHOICES = [
  { preference: "system", label: "System preference", icon: "IconMonitor" },
  { preference: "light", label: "Light mode", icon: "IconSun" },
  { preference: "dark", label: "Dark mode", icon: "IconMoon" },
] as const;

/** Among all commands a theme is there for those who search for it. */
export function ThemeCommandResults() {
  return usePaletteSearch().trim() === "" ? null : <ThemeCommands />;
}

/** Changes the theme at once; the palette stays, so that people can look at another one. */
export function ThemeCommands({ isPage = false }: { readonly isPage?: boolean }) {
  const { value, isSystem } = useTheme();
  const entries = CHOICES.map(({ preference, label, icon }) => {
    const isChosen = isSystem ? preference === "system" : preference === value;
    const isToggled = preference !== "system" && preference !== value;
    return {
      value: `Change theme ${label}`,
      keywords: [...KEYWORDS, preference],
      keyboardBinding: isToggled ? getShortcutBinding("toggleTheme") : undefined,
      onSelect: () => setTheme(preference),
      content: (
        <>
          <Icon name={icon} />
          <CommandActionLabel parent={isPage ? undefined : "Change theme"}>{label}</CommandActionLabel>
          {isChosen && <Icon name="IconCheckmark2Small" className="ms-auto" aria-label="Chosen" />}
        </>
      ),
    };
  });
  return (
    <CommandEntries heading={isPage ? "Change theme" : "Settings"} entries={entries} isNested={isPage} />
  );
}

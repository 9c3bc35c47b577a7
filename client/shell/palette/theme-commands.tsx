import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { CommandGroup, CommandItem } from "@/client/kit/commands/command";
import { Icon } from "@/client/kit/icons/icon";
import { CommandActionLabel } from "./command-action-item";
import { matchesWords, STRICT_NESTED_COMMAND_MATCH } from "./palette-filter";

/** Each theme adds its own name: who types it and presses Enter gets that one. */
const KEYWORDS = ["change", "theme", "appearance", "mode"];

const CHOICES = [
  { preference: "system", label: "System preference", icon: "IconMonitor" },
  { preference: "light", label: "Light mode", icon: "IconSun" },
  { preference: "dark", label: "Dark mode", icon: "IconMoon" },
] as const;

interface ThemeCommandsProps {
  readonly search: string;
  /** On its page the choice is there without being searched for. */
  readonly isPage?: boolean;
}

/** Changes the theme at once; the palette stays, so that people can look at another one. */
export function ThemeCommands({ search, isPage = false }: ThemeCommandsProps) {
  const { value, isSystem } = useTheme();
  const choices = CHOICES.map((choice) => ({ ...choice, keywords: [...KEYWORDS, choice.preference] }));
  const isFound = search.trim() !== "" && choices.some(({ keywords }) => matchesWords(keywords, search));
  if (!isPage && !isFound) return null;
  return (
    <CommandGroup heading={isPage ? "Change theme" : "Settings"}>
      {choices.map(({ preference, label, icon, keywords }) => {
        const isChosen = isSystem ? preference === "system" : preference === value;
        const isToggled = preference !== "system" && preference !== value;
        return (
          <CommandItem
            key={preference}
            value={`Change theme ${label}`}
            keywords={[...keywords, STRICT_NESTED_COMMAND_MATCH]}
            keyboardBinding={isToggled ? getShortcutBinding("toggleTheme") : undefined}
            onSelect={() => setTheme(preference)}
          >
            <Icon name={icon} />
            <CommandActionLabel parent={isPage ? undefined : "Change theme"}>{label}</CommandActionLabel>
            {isChosen && <Icon name="IconCheckmark2Small" className="ms-auto" aria-label="Chosen" />}
          </CommandItem>
        );
      })}
    </CommandGroup>
  );
}

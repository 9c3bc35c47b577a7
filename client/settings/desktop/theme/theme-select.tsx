/*
 * Shows the theme in use in a select and passes a new choice straight to setTheme. No state is
 * kept here: useTheme tells what is chosen, and OPTIONS supplies both the rows and the trigger's
 * label.
 */
import { setTheme, useTheme } from "@/client/core/theme/theme";
import { Select, SelectContent, SelectItem, SelectTrigger } from "@/client/kit/forms/select";
import { Icon } from "@/client/kit/icons/icon";

const SYSTEM = { value: "system", label: "System preference", icon: "IconMonitor" } as const;
/**
 * The literal types from "as const" make each value one of three strings, not just any string, and
 * ThemeOption is derived from them.
 */
const OPTIONS = [
  SYSTEM,
  { value: "light", label: "Light", icon: "IconSun" },
  { value: "dark", label: "Dark", icon: "IconMoon" },
] as const;

type ThemeOption = (typeof OPTIONS)[number];

/** Changes the colours at once. */
export function ThemeSelect({ id }: { readonly id: string }) {
  const { value, isSystem } = useTheme();
  // isSystem is asked first, so value isn't looked at then. A value that matches no option also
  // falls back to SYSTEM, which leaves the trigger with a label in any case.
  const chosen = isSystem ? SYSTEM : (OPTIONS.find((option) => option.value === value) ?? SYSTEM);
  return (
    <Select items={OPTIONS} value={chosen.value} onValueChange={(choice) => choice && setTheme(choice)}>
      <SelectTrigger id={id} analyticsId="open" analyticsCategory="theme-select">
        <OptionLabel option={chosen} />
      </SelectTrigger>
      <SelectContent align="end">
        {OPTIONS.map((option) => (
          <SelectItem
            key={option.value}
            value={option.value}
            analyticsId={`theme-select-${option.value}`}
            analyticsCategory="theme-select"
          >
            <OptionLabel option={option} />
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

function OptionLabel({ option: { icon, label } }: { readonly option: ThemeOption }) {
  return (
    <span className="flex items-center gap-2">
      <Icon name={icon} size={14} />
      {label}
    </span>
  );
}

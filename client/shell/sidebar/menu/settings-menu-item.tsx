/*
 * Renders one dropdown row that links to the profile page of the settings and shows the keys of
 * its shortcut. The caller passes the warning count and the analytics props, and the latter go to
 * the menu item as they are. A count above zero adds a badge, whose hidden words let a screen
 * reader say, for example, "3 to reconnect".
 */
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { KeyboardShortcut } from "@/client/kit/keys/keyboard-shortcut";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

interface SettingsMenuItemProps extends AnalyticsProps {
  /** Connections that must be connected again. */
  readonly warningCount: number;
}

/** Leads from a menu to the settings, and says how much there waits for somebody. */
export function SettingsMenuItem({ warningCount, ...analytics }: SettingsMenuItemProps) {
  // Also decides who takes `ms-auto`: the badge if there is one, otherwise the shortcut. So one
  // element alone pushes the trailing part to the row's end.
  const hasWarnings = warningCount > 0;
  return (
    <DropdownMenuItem
      {...analytics}
      render={
        <AppLink unstyled to="/settings/account/profile">
          <Icon name="IconSettingsGear2" />
          Settings
          {hasWarnings && (
            <Badge variant="warning" size="xs" rounded="full" className="ms-auto min-w-4 tabular-nums">
              {warningCount}
              <span className="sr-only"> to reconnect</span>
            </Badge>
          )}
          <KeyboardShortcut
            variant="subtle"
            className={cn(!hasWarnings && "ms-auto")}
            binding={getShortcutBinding("settings")}
          />
        </AppLink>
      }
    />
  );
}

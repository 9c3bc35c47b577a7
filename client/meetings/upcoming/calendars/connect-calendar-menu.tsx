/*
 * Puts the same calendar options that the row of buttons shows behind a single dropdown button.
 * The trigger carries the logos of all options, or a spinner in their place, and each menu entry
 * is a link out of the client that starts polling for its connection when clicked. An entry
 * without an address is disabled.
 */
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { CalendarLogo } from "./calendar-logo";
import { useCalendarConnectOptions } from "./use-calendar-connect-options";
import type { CalendarConnections } from "./use-calendar-connections";

interface ConnectCalendarMenuProps extends CalendarConnections {
  /**
   * Concerns the trigger alone. Inside the menu each option brings its own flag of the same name,
   * which hides this one, so one entry can spin while the others keep their logos.
   */
  readonly isLoading: boolean;
  /**
   * Shared by the trigger and the entries, which differ in their analytics ids.
   */
  readonly analyticsCategory: string;
  readonly size?: "xs" | "sm";
}

/** The ways to connect a calendar, behind one button. */
export function ConnectCalendarMenu({
  isLoading,
  google,
  outlook,
  analyticsCategory,
  size = "xs",
}: ConnectCalendarMenuProps) {
  // Called once for both places, so the logos on the trigger and the entries in the menu keep the
  // same order.
  const options = useCalendarConnectOptions({ google, outlook });
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant="secondary"
        size={size}
        analyticsId="connect-calendar"
        analyticsCategory={analyticsCategory}
      >
        {isLoading ? (
          <Spinner aria-label={undefined} />
        ) : (
          options.map(({ id, logoUrl }) => <CalendarLogo key={id} logoUrl={logoUrl} isLoading={false} />)
        )}
        Connect calendar
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {options.map(({ id, analyticsId, menuLabel, logoUrl, href, isLoading, onClick }) => (
          <DropdownMenuItem
            key={id}
            textValue={menuLabel}
            disabled={!href}
            analyticsId={analyticsId}
            analyticsCategory={analyticsCategory}
            onClick={onClick}
            className="group/calendar"
            render={
              <ExternalLink unstyled href={href}>
                <CalendarLogo logoUrl={logoUrl} isLoading={isLoading} />
                {menuLabel}
                <Icon
                  name="IconArrowUpRight"
                  className="ml-auto opacity-0 group-data-highlighted/calendar:opacity-100"
                />
              </ExternalLink>
            }
          />
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

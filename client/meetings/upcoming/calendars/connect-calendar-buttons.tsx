/*
 * Draws an outlined link for each calendar option, stacked on narrow screens and in a row on wider
 * ones. The options hook turns the two connections into addresses, loading flags and click
 * handlers, so a click follows the link and also starts polling for the new connection. While that
 * runs, "Connect Google Calendar" reads "Connecting Google Calendar"; without an address the link
 * is disabled.
 */
import { ExternalLink } from "@/client/kit/basics/external-link";
import { CalendarLogo } from "./calendar-logo";
import { useCalendarConnectOptions } from "./use-calendar-connect-options";
import type { CalendarConnections } from "./use-calendar-connections";

interface ConnectCalendarButtonsProps extends CalendarConnections {
  readonly analyticsCategory: string;
}

/** Lead to where a calendar is connected, one link for each kind. */
export function ConnectCalendarButtons({ google, outlook, analyticsCategory }: ConnectCalendarButtonsProps) {
  const options = useCalendarConnectOptions({ google, outlook });
  return (
    <div className="flex flex-col gap-2 sm:flex-row">
      {options.map(({ id, analyticsId, label, logoUrl, href, isLoading, onClick }) => (
        <ExternalLink
          key={id}
          variant="outline"
          size="sm"
          href={href}
          disabled={!href}
          onClick={onClick}
          analyticsId={analyticsId}
          analyticsCategory={analyticsCategory}
        >
          <CalendarLogo logoUrl={logoUrl} isLoading={isLoading} />
          {isLoading ? label.replace("Connect", "Connecting") : label}
        </ExternalLink>
      ))}
    </div>
  );
}

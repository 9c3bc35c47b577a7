/*
 * Puts the coming meetings of the calendar into a card, under a header with a pager and a link to
 * the calendar settings. useUpcomingEventPages turns the given events into the groups of the
 * current page and the pager's flags and handlers, so that pager and list move together. The
 * remaining props go on to UpcomingMeetingsList as they are.
 */
import type { CalendarEvent } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Card } from "@/client/kit/basics/card";
import { SectionHeader } from "@/client/kit/basics/section-header";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useUpcomingEventPages } from "@/client/meetings/upcoming/days/use-upcoming-event-pages";
import {
  UpcomingMeetingsList,
  type UpcomingMeetingsListProps,
} from "@/client/meetings/upcoming/upcoming-meetings-list";
import { UpcomingPager } from "@/client/meetings/upcoming/upcoming-pager";

const CATEGORY = "meetings-page";

/**
 * Leaves out the list props that are set below, so a caller can't pass groups that disagree with
 * the events.
 */
interface UpcomingMeetingsSectionProps
  extends Omit<UpcomingMeetingsListProps, "analyticsCategory" | "hasEvents" | "groupedEvents"> {
  readonly upcomingEvents: readonly CalendarEvent[];
}

/** The next meetings of the user's calendar, a few at a time. */
export function UpcomingMeetingsSection({ upcomingEvents, ...list }: UpcomingMeetingsSectionProps) {
  // Paging changes groupedEvents alone. The list's hasEvents is read from all upcoming events,
  // whichever page is in view.
  const { groupedEvents, hasPrev, hasNext, onPrev, onNext } = useUpcomingEventPages(upcomingEvents);
  return (
    <section aria-label="Upcoming">
      <SectionHeader title="Upcoming" className="mb-1.5">
        <UpcomingPager {...{ hasPrev, hasNext, onPrev, onNext }} analyticsCategory={CATEGORY} />
        <Tooltip content="Calendar settings">
          <AppLink
            variant="ghost"
            size="iconXs"
            to="/settings/account/app"
            aria-label="Calendar settings"
            analyticsId="meetings-calendar-settings"
            analyticsCategory={CATEGORY}
          >
            <Icon name="IconSliders" className="text-icon-stroke" />
          </AppLink>
        </Tooltip>
      </SectionHeader>
      <Card className="@container">
        <UpcomingMeetingsList
          {...list}
          analyticsCategory={CATEGORY}
          hasEvents={upcomingEvents.length > 0}
          groupedEvents={groupedEvents}
        />
      </Card>
    </section>
  );
}

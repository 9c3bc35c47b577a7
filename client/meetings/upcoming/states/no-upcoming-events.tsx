/*
 * Tells that no events are to come and links to the calendar settings, since hidden calendars may
 * be the reason. The message stands apart from its place beside today's label, so that it can also
 * be used alone.
 */
import { AppLink } from "@/client/kit/basics/app-link";
import { Icon } from "@/client/kit/icons/icon";
import { DashedBox, TodayBox } from "./today-box";

/** Stands in place of the events when none are to come. */
export function NoUpcomingEventsState() {
  return (
    <TodayBox>
      <NoUpcomingEventsMessage analyticsCategory="meetings-page" />
    </TodayBox>
  );
}

/**
 * The category goes to the link's analytics, and the class name to the outer box.
 */
interface NoUpcomingEventsMessageProps {
  readonly analyticsCategory: string;
  readonly className?: string;
}

export function NoUpcomingEventsMessage({ analyticsCategory, className }: NoUpcomingEventsMessageProps) {
  return (
    <DashedBox
      icon={<Icon name="IconCalendar2" size={20} className="text-icon-stroke" />}
      title="No upcoming events"
      description="Check your visible calendars"
      className={className}
    >
      <AppLink
        to="/settings/account/app"
        variant="outline"
        size="sm"
        analyticsId="meetings-empty-calendar-settings"
        analyticsCategory={analyticsCategory}
      >
        Calendar settings
      </AppLink>
    </DashedBox>
  );
}

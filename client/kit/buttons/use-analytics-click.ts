import { recordClick } from "@/client/core/analytics/record-click";

/** How a clickable control names itself; every one carries both, and null where it has no id of its own. */
export interface AnalyticsProps {
  analyticsId?: string | null | undefined;
  analyticsCategory?: string | undefined;
}

interface AnalyticsClick<ClickEvent> extends AnalyticsProps {
  onClick?: ((event: ClickEvent) => void) | undefined;
}

/** Answers the click handler a control installs: it records the click, then calls the caller's handler. */
export function useAnalyticsClick<ClickEvent>({
  analyticsId,
  analyticsCategory,
  onClick,
}: AnalyticsClick<ClickEvent>): (event: ClickEvent) => void {
  return (event) => {
    if (analyticsId) recordClick({ id: analyticsId, category: analyticsCategory });
    onClick?.(event);
  };
}

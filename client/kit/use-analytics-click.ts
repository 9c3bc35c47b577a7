import { crashReporter } from "@/client/core/crash-reports/crash-reports";

/** How a clickable control names itself; every one carries both, and null where it has no id of its own. */
export interface AnalyticsProps {
  analyticsId?: string | null | undefined;
  analyticsCategory?: string | undefined;
}

interface AnalyticsClick<ClickEvent> extends AnalyticsProps {
  onClick?: ((event: ClickEvent) => void) | undefined;
}

/**
 * Answers the click handler a control installs: it records the click, then calls the caller's handler. Clicks are
 * kept as the trail that a crash report carries, so that its readers see what led to the failure.
 */
export function useAnalyticsClick<ClickEvent>({
  analyticsId,
  analyticsCategory,
  onClick,
}: AnalyticsClick<ClickEvent>): (event: ClickEvent) => void {
  // Without it the view compiler leaves out a hook that calls no other, and each control would get a new handler.
  "use memo";
  return (event) => {
    if (analyticsId) {
      crashReporter.addBreadcrumb({
        category: "click",
        message: analyticsId,
        level: "info",
        data: { area: analyticsCategory },
      });
    }
    onClick?.(event);
  };
}

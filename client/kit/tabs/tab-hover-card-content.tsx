import type { ReactElement } from "react";

interface TabHoverCardContentProps {
  readonly payload: TabHoverCardPayload | undefined;
}

export interface TabHoverCardPayload {
  readonly icon: ReactElement;
  readonly title: string;
  readonly description: string;
}

/** What a tab's hover card says: the whole title, which the tab may cut, and what it is. */
export function TabHoverCardContent({ payload }: TabHoverCardContentProps) {
  if (!payload) return null;
  return (
    <div className="posthog-sensitive flex flex-col gap-1">
      <p className="flex items-start gap-2 font-medium wrap-anywhere [&>svg]:mt-px [&>svg]:shrink-0">
        {payload.icon}
        {payload.title}
      </p>
      <p className="text-secondary-foreground text-xs">{payload.description}</p>
    </div>
  );
}

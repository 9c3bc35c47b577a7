/*
 * Draws a single row with an icon, a message and a button that tries again. It keeps no state: the
 * parent decides when it shows and when it goes.
 */
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

interface SidebarSectionErrorProps extends AnalyticsProps {
  /**
   * Cut off with an ellipsis when the row is too narrow for it.
   */
  readonly message: string;
  /**
   * The button shows only an icon, so this is its accessible name.
   */
  readonly retryLabel: string;
  /**
   * May return anything, a promise included; the result is not used here.
   */
  readonly onRetry: () => unknown;
  readonly className?: string;
}

/** Stands in a section whose list could not be loaded. */
export function SidebarSectionError({
  message,
  retryLabel,
  analyticsId,
  analyticsCategory,
  onRetry,
  className,
}: SidebarSectionErrorProps) {
  return (
    <div className={cn("flex h-7 items-center gap-2 ps-2 text-secondary-foreground text-sm", className)}>
      <Icon name="IconCircleInfo" className="shrink-0 text-destructive" />
      <span className="min-w-0 flex-1 truncate">{message}</span>
      <Button
        variant="ghost"
        size="iconXs"
        className="text-icon-stroke"
        aria-label={retryLabel}
        analyticsId={analyticsId}
        analyticsCategory={analyticsCategory}
        onClick={onRetry}
      >
        <Icon name="IconArrowRotateClockwise" size={14} />
      </Button>
    </div>
  );
}

/*
 * Draws a bordered card with a header over a clipped preview and gives it at most one main action.
 * Two layouts share that action's props: an interactive card puts a real button into the header,
 * while any other card is covered by one transparent button and shows a mere picture of a button
 * in the header. Header actions are lifted above that cover, so that they get their own clicks.
 */
import { type ReactNode, useId } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { fileTypeIcon } from "@/client/kit/icons/file-type-icon";
import { Icon } from "@/client/kit/icons/icon";
import type { IconName } from "@/client/kit/icons/registry";

interface TranscriptPreviewCardProps {
  readonly title: string;
  /** The browser's own tooltip over the title. */
  readonly titleTooltip?: string | undefined;
  readonly sublabel?: ReactNode;
  /** The icon of the file's type when not given. */
  readonly icon?: IconName | undefined;
  /**
   * Serves with the file name to find an icon, and only when no icon is given.
   */
  readonly iconContentType?: string | null | undefined;
  readonly iconFilename?: string | null | undefined;
  /** Shows the action, which can't be used at the moment. */
  readonly disabled?: boolean;
  /**
   * Without it the card has no action, unless disabled asks for one to be shown that can't be
   * used.
   */
  readonly onActivate?: (() => void) | undefined;
  readonly actionText?: string;
  /**
   * The covering button has no text of its own, so its name comes from here; the action's text in
   * the header is hidden from screen readers in that layout.
   */
  readonly actionAriaLabel?: string | undefined;
  readonly actionAnalyticsId?: string | undefined;
  readonly actionAnalyticsCategory?: string | undefined;
  /** Stand in the header and take their own clicks. */
  readonly headerActions?: ReactNode;
  /** People use the preview itself: only its button opens it. Else all of the card does. */
  readonly interactive?: boolean;
  readonly children: ReactNode;
}

/** The frame of what the assistant made, with a look into it. Draws a `div`. */
export function TranscriptPreviewCard({
  title,
  titleTooltip,
  sublabel,
  icon,
  iconContentType,
  iconFilename,
  disabled = false,
  onActivate,
  actionText = "Open",
  actionAriaLabel,
  actionAnalyticsId,
  actionAnalyticsCategory,
  headerActions,
  interactive = false,
  children,
}: TranscriptPreviewCardProps) {
  // Ties the action to the title and sublabel as its description, so that cards whose actions
  // share a name can be told apart. The id has to differ between cards on one page, which useId
  // sees to.
  const titleId = useId();
  const hasAction = disabled || onActivate !== undefined;
  const action = {
    "aria-label": actionAriaLabel,
    "aria-describedby": titleId,
    analyticsId: actionAnalyticsId,
    analyticsCategory: actionAnalyticsCategory,
    disabled,
    onClick: onActivate,
  };
  // The isolate class keeps the z-indexes within the card: the cover at z-1 lies over the preview,
  // the header actions at z-2 lie over the cover. A preview with controls of its own needs
  // interactive, or the cover takes their clicks.
  return (
    <div
      className={cn(
        "relative isolate flex w-full flex-col overflow-hidden rounded-lg border border-border bg-card text-sm",
        interactive ? "h-[min(480px,70vh)]" : "aspect-[1.618] max-w-[420px]",
        !interactive && onActivate && !disabled && "transition-colors hover:border-border-strong",
      )}
    >
      <div
        title={titleTooltip}
        className="flex h-12 shrink-0 items-center gap-2.5 border-border border-b pr-2.5 pl-3"
      >
        <Icon
          name={icon ?? fileTypeIcon(iconContentType, iconFilename)}
          className="shrink-0 text-icon-stroke"
        />
        <div id={titleId} className="posthog-sensitive flex min-w-0 flex-1 flex-col">
          <span title={titleTooltip} className="truncate font-medium leading-4.5">
            {title}
          </span>
          {sublabel}
        </div>
        {headerActions && (
          <div className="relative z-2 flex shrink-0 items-center gap-1">{headerActions}</div>
        )}
        {hasAction && interactive && (
          <Button variant="outline" size="xs" {...action}>
            {actionText}
          </Button>
        )}
        {hasAction && !interactive && (
          <span
            aria-hidden
            className={cn(
              "flex h-6 shrink-0 items-center rounded-md bg-accent px-1.5 font-medium text-xs",
              disabled && "opacity-45",
            )}
          >
            {actionText}
          </span>
        )}
      </div>
      <div className="relative min-h-0 flex-1 overflow-hidden">{children}</div>
      {hasAction && !interactive && (
        <Button
          variant="base"
          size="fitContent"
          className="absolute inset-0 z-1 rounded-[inherit] -outline-offset-2 active:translate-none active:scale-none"
          {...action}
        />
      )}
    </div>
  );
}

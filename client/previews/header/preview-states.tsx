/*
 * Supplies the ground of a preview and the two states that replace its content, loading and
 * failure. Both states are laid on `PreviewSurface`, so they fill the same box as the preview
 * itself. In thumbnails they turn invisible but keep their room.
 */
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Spinner } from "@/client/kit/feedback/spinner";
import { STATE_MARK_CLASSES } from "@/client/kit/feedback/state-message";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Classes given here are added to those of the ground, for instance to center the content.
 */
interface PreviewSurfaceProps {
  readonly className?: string | undefined;
  readonly children?: ReactNode;
}

/** The ground on which a preview lies. Fills its box. */
export function PreviewSurface({ className, children }: PreviewSurfaceProps) {
  // Being `relative`, it is what absolutely placed children measure themselves by, such as the
  // loading layer of `ImagePreview`.
  return <div className={cn("relative size-full min-h-0 min-w-0 bg-elevation-2", className)}>{children}</div>;
}

/** In thumbnails of files, which show the icon of their kind until there is more to be seen. */
const HIDDEN_IN_THUMBNAILS = "in-data-preview-thumbnail:invisible";

/**
 * It takes its size from its parent, so whoever lays it over something must give it a box.
 */
export function PreviewLoadingState() {
  return (
    <PreviewSurface className={cn("flex items-center justify-center", HIDDEN_IN_THUMBNAILS)}>
      <span className="flex animate-appear-late">
        <Spinner />
      </span>
    </PreviewSurface>
  );
}

/**
 * Every part can be left out: with no props there is a mark and a title, and no row of buttons.
 */
interface PreviewErrorStateProps {
  /**
   * The default stands in for undefined alone; an empty string would leave the heading empty.
   */
  readonly title?: string;
  /**
   * Put inside a paragraph, so it may hold text and inline elements but no blocks such as a `div`.
   */
  readonly description?: ReactNode;
  /**
   * Passing null leaves the round mark standing without an icon.
   */
  readonly icon?: ReactNode;
  /** Offers to try again. */
  readonly onRetry?: (() => void) | undefined;
  /**
   * Has an effect only together with `onRetry`: it disables the button, so that a second click
   * starts no further attempt, and puts a spinner before its words.
   */
  readonly isRetrying?: boolean;
  /** What else can be done about it. */
  readonly children?: ReactNode;
}

/** Says why there is nothing to be seen. */
export function PreviewErrorState({
  title = "Failed to load preview",
  description,
  icon = <Icon name="IconCircleInfo" size={24} />,
  onRetry,
  isRetrying = false,
  children,
}: PreviewErrorStateProps) {
  // The alert covers title and description but not the buttons, which keeps the actions out of
  // what is announced.
  return (
    <PreviewSurface
      className={cn(
        "flex flex-col items-center justify-center gap-4 overflow-y-auto p-6 text-center",
        HIDDEN_IN_THUMBNAILS,
      )}
    >
      <span className={cn(STATE_MARK_CLASSES, "shrink-0 bg-accent text-icon-stroke")}>{icon}</span>
      <div role="alert" className="flex max-w-md flex-col gap-1">
        <h2 className="text-balance font-semibold text-foreground text-lg wrap-anywhere">{title}</h2>
        {description && (
          <p className="text-pretty text-muted-foreground text-sm wrap-anywhere">{description}</p>
        )}
      </div>
      {(onRetry || children) && (
        <div className="flex flex-wrap justify-center gap-2">
          {onRetry && (
            <Button
              size="sm"
              disabled={isRetrying}
              analyticsId="retry-preview"
              analyticsCategory="canvas-attachment-panel"
              onClick={onRetry}
            >
              {isRetrying && <Spinner size="xs" className="text-current" aria-label={undefined} />}
              Try again
            </Button>
          )}
          {children}
        </div>
      )}
    </PreviewSurface>
  );
}

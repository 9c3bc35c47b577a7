/*
 * Lays out a page about one thing: a scrolling, centred column, and a header of logo, title,
 * status, actions, description and facts. The pieces are joined by what the caller passes in, not
 * by shared state. The frame's `labelledBy` and the header's `titleId` must be the same id for the
 * column to take its name from the heading.
 */
import type { ReactNode } from "react";

interface DetailPageFrameProps {
  /** The id of the page's heading. */
  readonly labelledBy?: string;
  readonly children: ReactNode;
}

/** The column of a page about one connector or channel, which scrolls below the page's header. */
export function DetailPageFrame({ labelledBy, children }: DetailPageFrameProps) {
  // A section counts as a landmark for screen readers only when it has a name, so a column without
  // one is a plain `div`.
  const Column = labelledBy ? "section" : "div";
  return (
    <div className="min-h-0 flex-1 overflow-y-auto [scrollbar-gutter:stable]">
      <Column
        aria-labelledby={labelledBy}
        className="@container mx-auto flex w-full max-w-192 flex-col gap-8 px-6 py-10"
      >
        {children}
      </Column>
    </div>
  );
}

interface DetailPageHeaderProps {
  /**
   * Put on the `h1`. Leave it out when nothing refers to the heading.
   */
  readonly titleId?: string;
  readonly logo: ReactNode;
  readonly title: ReactNode;
  /** A mark right behind the title. */
  readonly status?: ReactNode;
  /**
   * They stand at the end of the title's line and wrap below it once the title would become
   * narrower than its minimum width.
   */
  readonly actions?: ReactNode;
  /**
   * An element counts as given even if it renders nothing. The wrapper is then there but empty,
   * and `empty:hidden` keeps it from adding a gap.
   */
  readonly description?: ReactNode;
  /** `DetailFact`s. */
  readonly facts?: ReactNode;
}

/** What the page is about, and what can be done with it. */
export function DetailPageHeader({
  titleId,
  logo,
  title,
  status,
  actions,
  description,
  facts,
}: DetailPageHeaderProps) {
  return (
    <header className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <span className="flex size-10 shrink-0 items-center justify-center rounded-lg border border-border bg-card shadow-raised">
          {logo}
        </span>
        <div className="flex min-w-32 flex-1 items-center gap-2">
          <h1 id={titleId} className="truncate font-semibold text-xl">
            {title}
          </h1>
          {status}
        </div>
        {actions && <div className="flex flex-wrap items-center gap-2">{actions}</div>}
      </div>
      {description && (
        <div className="flex flex-col gap-2 text-pretty text-secondary-foreground text-sm empty:hidden">
          {description}
        </div>
      )}
      {facts && (
        <div className="flex flex-wrap items-center gap-x-4 gap-y-1 text-secondary-foreground text-xs">
          {facts}
        </div>
      )}
    </header>
  );
}

interface DetailFactProps {
  readonly label: ReactNode;
  /** The value. */
  readonly children: ReactNode;
}

export function DetailFact({ label, children }: DetailFactProps) {
  // The text doesn't break inside a fact, so in the header's wrapping row a label and its value
  // move to the next line together.
  return (
    <span className="inline-flex items-center gap-1 whitespace-nowrap">
      {label} <span className="inline-flex items-center gap-1.5 font-medium text-foreground">{children}</span>
    </span>
  );
}

/*
 * Builds the titled sections of a detail page and the rows inside them. A section takes its name
 * for screen readers from its own heading unless the caller gives a separate one. Rows know
 * nothing of their section: the caller places them among its children and passes the count itself.
 */
import { type ReactNode, useId } from "react";
import { IconTile } from "@/client/kit/basics/icon-tile";

interface DetailSectionProps {
  readonly title: ReactNode;
  /** Its name for screen readers, where the title alone doesn't tell. */
  readonly label?: string;
  /**
   * Compared with undefined rather than tested for truth, so a count of 0 is shown as "0" and only
   * a missing one is left out.
   */
  readonly count?: number;
  readonly badge?: ReactNode;
  readonly description?: ReactNode;
  readonly actions?: ReactNode;
  readonly children?: ReactNode;
}

/** A part of a page about one connector or channel. Its rows stand in a `CardList`. */
export function DetailSection({
  title,
  label,
  count,
  badge,
  description,
  actions,
  children,
}: DetailSectionProps) {
  // Generated for each section, as a page can hold several and ids must not repeat in a document.
  const titleId = useId();
  // `aria-labelledby` takes precedence over `aria-label`, so it has to go when there is a label,
  // or the label would never be heard.
  return (
    <section
      aria-label={label}
      aria-labelledby={label ? undefined : titleId}
      className="flex min-w-0 flex-col gap-3"
    >
      <div className="flex flex-col gap-1">
        <div className="flex min-h-7 flex-wrap items-center gap-2">
          <h2 id={titleId} className="min-w-0 truncate font-medium text-sm">
            {title}{" "}
            {count !== undefined && (
              <span className="ml-0.5 font-normal text-muted-foreground tabular-nums">{count}</span>
            )}
          </h2>
          {badge}
          {actions && <div className="ml-auto flex items-center gap-1.5">{actions}</div>}
        </div>
        {description && <p className="text-pretty text-secondary-foreground text-sm">{description}</p>}
      </div>
      {children}
    </section>
  );
}

interface DetailListRowProps {
  readonly icon: ReactNode;
  readonly title: ReactNode;
  readonly detail?: ReactNode;
  /** Controls at the end. */
  readonly trailing?: ReactNode;
}

/** One thing of a section, in its `CardList`. */
export function DetailListRow({ icon, title, detail, trailing }: DetailListRowProps) {
  // The text keeps a minimum width. In a narrow column the trailing controls therefore wrap to a
  // second line, still at its end, instead of squeezing the title.
  return (
    <div className="flex min-h-14 flex-wrap items-center gap-x-3 gap-y-2 py-2">
      <IconTile>{icon}</IconTile>
      <div className="min-w-40 flex-1">
        <div className="truncate font-medium text-sm">{title}</div>
        {detail && (
          <div className="text-pretty text-secondary-foreground text-xs wrap-anywhere">{detail}</div>
        )}
      </div>
      {trailing && <div className="ml-auto flex shrink-0 items-center gap-2">{trailing}</div>}
    </div>
  );
}

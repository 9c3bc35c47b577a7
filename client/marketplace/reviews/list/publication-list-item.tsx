/*
 * Draws one submission as a row with icon, title and version, and whatever the caller passes below
 * them. The row holds no selection of its own: a click goes to the caller, which answers with a
 * new `isSelected`. It remembers the last value of that flag, so that the focus can return to the
 * row whose review was closed.
 */
import { type ReactNode, useEffect, useRef } from "react";
import type { AgentTemplatePublication } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { PublicationIcon } from "@/client/marketplace/reviews/publication/publication-icon";
import { publicationTitle } from "@/client/marketplace/reviews/publication/publication-texts";
import { REVIEWS_CATEGORY } from "@/client/marketplace/reviews/reviews-category";

interface PublicationListItemProps {
  readonly publication: AgentTemplatePublication;
  readonly isSelected: boolean;
  readonly analyticsId: string;
  readonly onSelect: () => void;
  /** Stands below the title. */
  readonly children: ReactNode;
}

/** One submission in a list. Draws a `button`. */
export function PublicationListItem({
  publication,
  isSelected,
  analyticsId,
  onSelect,
  children,
}: PublicationListItemProps) {
  const button = useRef<HTMLButtonElement>(null);
  // Starts with the first flag, so a row never takes the focus when it mounts. A ref, since a
  // change of it needn't draw anything.
  const wasSelected = useRef(isSelected);
  useEffect(() => {
    // The review had the focus, and has closed.
    if (wasSelected.current && !isSelected && document.activeElement === document.body)
      button.current?.focus();
    // Must come after the check, which compares the old flag with the new one. Going from true to
    // false moves the focus only if it fell back to the body; a focus that rests elsewhere stays
    // there.
    wasSelected.current = isSelected;
  }, [isSelected]);
  return (
    <Button
      ref={button}
      variant="ghost"
      size="fitContent"
      aria-pressed={isSelected}
      analyticsId={analyticsId}
      analyticsCategory={REVIEWS_CATEGORY}
      onClick={onSelect}
      className={cn(
        "w-full items-start justify-start gap-3 px-2 py-2.5 text-left font-normal text-sm",
        isSelected && "bg-accent",
      )}
    >
      <PublicationIcon publication={publication} />
      <span className="flex min-w-0 flex-1 flex-col gap-1">
        <span className="flex items-center gap-2">
          <span className="truncate font-medium">{publicationTitle(publication)}</span>
          <Badge variant="secondary" size="xs" className="tabular-nums">
            v{publication.version}
          </Badge>
        </span>
        {children}
      </span>
    </Button>
  );
}

/** The quiet lines of an item: who, and when. */
export function PublicationListDetail({ children }: { readonly children: ReactNode }) {
  return <span className="truncate text-muted-foreground text-xs">{children}</span>;
}

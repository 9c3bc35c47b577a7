/*
 * Draws the two dashed cards that invite people to add something to a wiki: a page within a
 * section, or a whole section. Both hand their click to the parent and create nothing themselves.
 * They share one dashed card, which is a button in a card's look.
 */
import type { WikiSection } from "@/api/types";
import { Card } from "@/client/kit/basics/card";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { WikiSectionHeader } from "./wiki-section-header";

interface AddWikiPageCardProps {
  /**
   * The title goes into the visible text and the spoken label, the slug into the analytics id, as
   * in "wiki-landing-guides-add-page" for the slug "guides".
   */
  readonly section: Pick<WikiSection, "slug" | "title">;
  readonly onClick: () => void;
}

/** Stands last among the cards of a section. Draws a `button`. */
export function AddWikiPageCard({ section, onClick }: AddWikiPageCardProps) {
  return (
    <DashedCard
      aria-label={`Add page to ${section.title}`}
      analyticsId={`wiki-landing-${section.slug}-add-page`}
      onClick={onClick}
    >
      <IconTile icon="IconPlusLarge" />
      <span className="pt-3 font-medium">New page</span>
      <span className="wrap-anywhere text-muted-foreground text-xs">Create in {section.title}</span>
    </DashedCard>
  );
}

/** Stands after the sections, in the shape of one that isn't there yet. */
export function NewWikiSectionCard({ onClick }: Pick<AddWikiPageCardProps, "onClick">) {
  // The two grey bars only stand in for text and are hidden from screen readers, so the button
  // needs its own label.
  return (
    <section aria-label="Create a wiki section" className="flex flex-col gap-2">
      <WikiSectionHeader icon="IconFileText" title="New section" />
      <DashedCard
        aria-label="Add a section"
        analyticsId="wiki-landing-add-section"
        onClick={onClick}
        className="flex-row items-center gap-3"
      >
        <IconTile icon="IconPlusLarge" />
        <span aria-hidden className="flex min-w-0 flex-1 flex-col gap-2">
          <span className="h-2 w-36 max-w-full rounded-full bg-accent-strong" />
          <span className="h-2 w-64 max-w-full rounded-full bg-accent" />
        </span>
      </DashedCard>
    </section>
  );
}

/**
 * Props are spread after the defaults, so a caller can replace the variant, size or analytics
 * category. The class name is taken out first and merged, because spreading it would lose either
 * the dashed look or the caller's classes.
 */
function DashedCard({ className, ...props }: ButtonProps) {
  return (
    <Card
      render={
        <Button
          variant="ghost"
          size="fitContent"
          analyticsCategory="wiki"
          {...props}
          className={cn(
            "items-start justify-start gap-0 whitespace-normal border-dashed font-normal hover:bg-transparent",
            className,
          )}
        />
      }
    />
  );
}

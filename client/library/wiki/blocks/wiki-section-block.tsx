import type { CSSProperties } from "react";
import type { WikiSection } from "@/api/types";
import { CardGrid, CardList } from "@/client/kit/basics/card";
import { AddWikiPageCard } from "./wiki-add-cards";
import { WikiEmptyLabel } from "./wiki-empty-label";
import { WikiPageCard, WikiPageRow } from "./wiki-page-card";
import { WikiSectionHeader } from "./wiki-section-header";

/** Narrower cards would break most titles. */
const MIN_CARD_PX = 190;
const GAP_PX = 12;

interface WikiSectionBlockProps {
  readonly section: WikiSection;
  /** Takes the section's slug, or nothing for the pages of all sections. */
  readonly onShowAllPages: (sectionSlug?: string) => void;
  readonly onAddPage?: ((section: WikiSection) => void) | undefined;
}

/** A section of a wiki with its latest pages. */
export function WikiSectionBlock({ section, onShowAllPages, onAddPage }: WikiSectionBlockProps) {
  const { slug, title, icon, count, placement, show_all_pages_link } = section;
  const showAll = () => onShowAllPages(placement === "main" ? slug : undefined);
  return (
    <section aria-label={title} className="flex flex-col gap-2">
      <WikiSectionHeader
        icon={icon}
        title={title}
        count={count}
        onShowAllPages={show_all_pages_link ? showAll : undefined}
      />
      {section.layout === "card_grid" ? (
        <PageGrid section={section} onAddPage={onAddPage} />
      ) : (
        <PageRows section={section} />
      )}
    </section>
  );
}

function PageGrid({ section, onAddPage }: Pick<WikiSectionBlockProps, "section" | "onAddPage">) {
  const { slug, icon, pages, grid_columns } = section;
  if (pages.length === 0 && !onAddPage) return null;
  return (
    <CardGrid style={gridColumns(grid_columns)}>
      {pages.map((page) => (
        <WikiPageCard key={page.id} page={page} defaultIcon={icon} analyticsId={`wiki-landing-${slug}`} />
      ))}
      {onAddPage && <AddWikiPageCard section={section} onClick={() => onAddPage(section)} />}
    </CardGrid>
  );
}

function PageRows({ section }: Pick<WikiSectionBlockProps, "section">) {
  const { slug, icon, pages, empty_label } = section;
  if (pages.length === 0) return <WikiEmptyLabel compact label={empty_label ?? "No pages yet"} />;
  return (
    <CardList>
      {pages.map((page) => (
        <WikiPageRow key={page.id} page={page} defaultIcon={icon} analyticsId={`wiki-landing-${slug}`} />
      ))}
    </CardList>
  );
}

/** As many columns as the section wants, fewer where there is no room for them. */
function gridColumns(columns = 3): CSSProperties {
  // One pixel less than their share: rounding must not cost the last column.
  const share = `(100% - ${(columns - 1) * GAP_PX}px) / ${columns} - 1px`;
  return { "--min-card": `max(${MIN_CARD_PX}px, ${share})` } as CSSProperties;
}

/*
 * Divides the sections of a wiki between the main column and the side by their placement, in the
 * order in which they arrive. The main part adds the home block, the card for a new section and,
 * if there are more entity types, a button to all pages. Nothing here navigates or opens a dialog:
 * clicks go up through the callbacks.
 */
import type { ReactNode } from "react";
import type { WikiLandingData, WikiSection } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { NewWikiSectionCard } from "@/client/library/wiki/blocks/wiki-add-cards";
import { WikiHomeBlock } from "@/client/library/wiki/blocks/wiki-home-block";
import { WikiSectionBlock } from "@/client/library/wiki/blocks/wiki-section-block";
import { RECENT_PAGES } from "@/shared/wiki/entity-types";

/**
 * The way out of the sections: whoever renders them decides what showing or adding means, and the
 * slug or section says for what.
 */
export interface WikiLandingActions {
  /** Takes the slug of a section, or nothing for the pages of all sections. */
  readonly onShowAllPages: (sectionSlug?: string) => void;
  readonly onAddPage: (section: WikiSection) => void;
  readonly onAddSection: () => void;
}

interface MainSectionsProps extends WikiLandingActions {
  readonly landing: WikiLandingData;
  /**
   * Given when the toggle belongs in the home block, as in the wide layout; the narrow one leaves
   * it out.
   */
  readonly activityControl?: ReactNode;
}

/** Where to begin, the sections that people add to, and the way to what isn't shown. */
export function MainSections({
  landing,
  activityControl,
  onShowAllPages,
  onAddPage,
  onAddSection,
}: MainSectionsProps) {
  // The button for all pages wraps its callback, because passing it directly would hand over the
  // click event as if it were a section's slug.
  return (
    <>
      <h1 className="sr-only">Wiki</h1>
      <WikiHomeBlock homeSection={landing.home_section} activityControl={activityControl} />
      {landing.sections
        .filter(({ placement }) => placement === "main")
        .map((section) => (
          <WikiSectionBlock
            key={section.slug}
            section={section}
            onShowAllPages={onShowAllPages}
            onAddPage={onAddPage}
          />
        ))}
      <NewWikiSectionCard onClick={onAddSection} />
      {landing.has_more_entity_types && (
        <Button
          variant="ghost"
          size="compact"
          onClick={() => onShowAllPages()}
          analyticsId="wiki-landing-browse-all-entity-types"
          analyticsCategory="wiki"
          className="self-center text-secondary-foreground"
        >
          Browse all wiki pages
          <Icon name="IconArrowRight" size={14} />
        </Button>
      )}
    </>
  );
}

/** The sections beside the others. The latest pages stand in the activity instead. */
export function SideSections({
  landing,
  onShowAllPages,
}: Pick<MainSectionsProps, "landing" | "onShowAllPages">) {
  // Every placement other than "main" lands here, so the two filters together drop no section but
  // the recent pages. These blocks get no onAddPage, unlike those in the main column.
  return landing.sections
    .filter(({ placement, slug }) => placement !== "main" && slug !== RECENT_PAGES)
    .map((section) => (
      <WikiSectionBlock key={section.slug} section={section} onShowAllPages={onShowAllPages} />
    ));
}

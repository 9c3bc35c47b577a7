/*
 * Draws the home section of a wiki: a header, and below it either a large card for the home page
 * or a compact placeholder with the section's own text. The section's icon serves twice, in the
 * header and as the fallback for a page without one. The whole card leads to the page, and its
 * text depends on whether the page has an excerpt.
 */
import type { ReactNode } from "react";
import type { WikiHomeSection, WikiPageSummary } from "@/api/types";
import { Card } from "@/client/kit/basics/card";
import { Icon } from "@/client/kit/icons/icon";
import { WikiEmptyLabel } from "./wiki-empty-label";
import { WikiPageIcon } from "./wiki-page-icon";
import { WikiPageLink } from "./wiki-page-link";
import { WikiSectionHeader } from "./wiki-section-header";

interface WikiHomeBlockProps {
  /**
   * Supplies the header as well as the page, so the block has a heading even while the page is
   * missing.
   */
  readonly homeSection: WikiHomeSection;
  /** Shows and hides the activity beside the page. */
  readonly activityControl?: ReactNode;
}

/** Where people begin to read a wiki. */
export function WikiHomeBlock({ homeSection, activityControl }: WikiHomeBlockProps) {
  const { icon, label, empty_description, page } = homeSection;
  return (
    <section aria-label={label} className="flex flex-col gap-2">
      <WikiSectionHeader icon={icon} title={label}>
        {activityControl}
      </WikiSectionHeader>
      {page ? (
        <WikiHomeCard page={page} fallbackIcon={icon} />
      ) : (
        <WikiEmptyLabel compact label={empty_description} />
      )}
    </section>
  );
}

interface WikiHomeCardProps {
  readonly page: WikiPageSummary;
  readonly fallbackIcon: string;
}

/**
 * The chevron and "Read more" are no links themselves: the page link makes the whole card lead
 * there. A missing or empty excerpt gives the sentence about getting started, without "Read more".
 */
function WikiHomeCard({ page, fallbackIcon }: WikiHomeCardProps) {
  return (
    <Card className="flex-row gap-4 p-4">
      <WikiPageLink page={page} analyticsId="wiki-landing-home" />
      <WikiPageIcon page={page} defaultIcon={fallbackIcon} variant="home" />
      <div className="flex min-w-0 flex-col gap-1">
        <h3 className="wrap-anywhere font-semibold text-xl">
          {page.title}
          <Icon name="IconChevronRight" className="ml-1.5 inline text-icon-stroke" />
        </h3>
        <p className="wrap-anywhere text-secondary-foreground">
          {page.excerpt ? (
            <>
              {page.excerpt}{" "}
              <span className="whitespace-nowrap font-medium text-foreground">Read more →</span>
            </>
          ) : (
            "This wiki is just getting started. It will grow as Korvel learns more."
          )}
        </p>
      </div>
    </Card>
  );
}

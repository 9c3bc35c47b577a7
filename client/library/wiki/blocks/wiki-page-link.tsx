import type { WikiPageSummary } from "@/api/types";
import { CoverLink } from "@/client/kit/basics/cover-link";

interface WikiPageLinkProps {
  readonly page: Pick<WikiPageSummary, "id" | "title">;
  readonly analyticsId: string;
}

/** Makes the whole card or row around it lead to a page of a wiki. */
export function WikiPageLink({ page, analyticsId }: WikiPageLinkProps) {
  return (
    <CoverLink
      to="/m/$canvasId"
      params={{ canvasId: page.id }}
      aria-label={page.title}
      data-tab-title={page.title}
      analyticsId={analyticsId}
      analyticsCategory="wiki"
    />
  );
}

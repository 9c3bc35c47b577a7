import { DateTime } from "luxon";
import type { WikiPageSummary } from "@/api/types";
import { Card, CardFooter } from "@/client/kit/basics/card";
import { Icon } from "@/client/kit/icons/icon";
import { ListRow } from "@/client/kit/lists/list-row";
import { WikiPageIcon } from "./wiki-page-icon";
import { WikiPageLink } from "./wiki-page-link";

interface WikiPageProps {
  readonly page: WikiPageSummary;
  /** Of the section, for pages without an icon of their own. */
  readonly defaultIcon: string;
  readonly analyticsId: string;
}

/** A page of a wiki among the cards of its section. */
export function WikiPageCard({ page, defaultIcon, analyticsId }: WikiPageProps) {
  return (
    <Card>
      <WikiPageLink page={page} analyticsId={analyticsId} />
      <div className="flex items-start justify-between">
        <WikiPageIcon page={page} defaultIcon={defaultIcon} variant="card" />
        <Icon name="IconChevronRight" className="text-icon-stroke" />
      </div>
      <h3 className="wrap-anywhere pt-3 font-medium">{page.title}</h3>
      {page.excerpt && (
        <p className="wrap-anywhere line-clamp-3 text-secondary-foreground text-xs">{page.excerpt}</p>
      )}
      <CardFooter className="text-muted-foreground text-xs">Updated {timeAgo(page)}</CardFooter>
    </Card>
  );
}

/** A page of a wiki as a row of a list. */
export function WikiPageRow({ page, defaultIcon, analyticsId }: WikiPageProps) {
  return (
    <ListRow
      link={<WikiPageLink page={page} analyticsId={analyticsId} />}
      icon={<WikiPageIcon page={page} defaultIcon={defaultIcon} />}
      title={page.title}
      detail={timeAgo(page)}
    />
  );
}

function timeAgo({ updated_at }: WikiPageSummary): string {
  return DateTime.fromISO(updated_at).toRelative() ?? "";
}

/*
 * Draws the changelog month by month, from the groups made when the changelog module loaded. The
 * date of the last look is handed down from the list through the months to the rows, where it
 * decides on the badge. Descriptions are Markdown, and their pictures go through a component of
 * this module that can also play videos.
 */
import type { ComponentProps } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Markdown } from "@/client/kit/markdown/markdown";
import { changelogMonths } from "./changelog";
import {
  type ChangelogEntry,
  type ChangelogMonth,
  isChangelogEntryNew,
  isChangelogVideo,
} from "./parse-changelog";

interface SinceLastView {
  readonly lastViewedDate: string | null;
}

export function ChangelogList({ lastViewedDate }: SinceLastView) {
  if (changelogMonths.length === 0) {
    return <p className="py-8 text-center text-secondary-foreground">No changelog entries yet.</p>;
  }
  return (
    <div className="flex flex-col gap-6">
      {changelogMonths.map((month) => (
        <ChangelogMonthSection key={month.label} month={month} lastViewedDate={lastViewedDate} />
      ))}
    </div>
  );
}

/**
 * Rows are keyed by date and title together, because several entries can share a day.
 */
function ChangelogMonthSection({
  month,
  lastViewedDate,
}: SinceLastView & { readonly month: ChangelogMonth }) {
  return (
    <section>
      <h3 className="font-medium text-muted-foreground text-sm">{month.label}</h3>
      {month.entries.map((entry) => (
        <ChangelogEntryRow
          key={`${entry.date} ${entry.title}`}
          entry={entry}
          lastViewedDate={lastViewedDate}
        />
      ))}
    </section>
  );
}

/**
 * The badge needs a date later than the last look: after a look at 2026-04-01, an entry of
 * 2026-04-02 is new and one of 2026-04-01 is not. With null, no row gets a badge.
 */
function ChangelogEntryRow({ entry, lastViewedDate }: SinceLastView & { readonly entry: ChangelogEntry }) {
  return (
    <article className="border-border border-b py-5 last:border-b-0">
      <div className="flex items-baseline justify-between gap-4">
        <h4 className="flex items-center gap-2 font-medium">
          {isChangelogEntryNew(entry, lastViewedDate) && <Badge size="sm">New</Badge>}
          {entry.link ? (
            <ExternalLink href={entry.link} analyticsId="changelog-entry-link" analyticsCategory="changelog">
              {entry.title}
            </ExternalLink>
          ) : (
            entry.title
          )}
        </h4>
        <time dateTime={entry.date} className="shrink-0 text-muted-foreground text-sm tabular-nums">
          {entry.date}
        </time>
      </div>
      {entry.description && (
        <div className="mt-1.5 text-secondary-foreground">
          <Markdown components={{ img: ChangelogMedia }}>{entry.description}</Markdown>
        </div>
      )}
    </article>
  );
}

const MEDIA_CLASSES = "changelog-image max-h-105 w-full object-contain";

/**
 * Takes the place of each Markdown image, so writers use the same syntax for videos. The address
 * decides: one that ends in .mp4 or .webm, before any query, is played. The wrapper is a span
 * because Markdown puts images inside paragraphs, where a div is not allowed. Browsers let a video
 * start by itself only if it is muted.
 */
function ChangelogMedia({ src, alt = "" }: ComponentProps<"img">) {
  const address = typeof src === "string" ? src : undefined;
  return (
    <span className="my-3 block rounded-md bg-muted p-4 shadow-raised">
      {isChangelogVideo(address) ? (
        <video src={address} aria-label={alt} autoPlay loop muted playsInline className={MEDIA_CLASSES} />
      ) : (
        <img src={address} alt={alt} className={MEDIA_CLASSES} />
      )}
    </span>
  );
}

/*
 * Asks the service which wiki claims cite a canvas and draws a button with their number, which
 * opens a popover listing them page by page. The flat answer is counted as it comes and then
 * grouped by `groupByPage` for the list. The popover's open state is held here so that following a
 * link can close it.
 */
import { useState } from "react";
import type { WikiClaimReference } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { countOf } from "@/client/core/format/words";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Popover, PopoverContent, PopoverTrigger } from "@/client/kit/overlays/popover";
import { MINUTE_MS } from "@/shared/durations";
import { type ReferencePage, WikiClaimReferencePage } from "./wiki-claim-reference-page";

/**
 * Serves as both stale time and interval: an answer younger than this is reused when the button
 * mounts again, and a mounted button asks anew at this pace.
 */
const REFRESH_MS = MINUTE_MS;
const GAP_PX = 6;

interface WikiClaimReferencesButtonProps {
  readonly canvasId: string;
}

/** Says how many claims of the wiki cite a canvas, and leads to them. Nothing where none does. */
export function WikiClaimReferencesButton({ canvasId }: WikiClaimReferencesButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  const { data } = useApiQuery(
    "get",
    "/wiki/claim-references/{canvas_id}",
    { params: { path: { canvas_id: canvasId } } },
    { staleTime: REFRESH_MS, refetchInterval: REFRESH_MS },
  );
  // While the first answer is pending, or if it fails, there is no data, and the list is empty
  // just as it is for a canvas that nobody cites.
  const references = data?.data ?? [];
  const count = references.length;
  // Has to stay below the hooks, which must run in the same order on each render.
  if (count === 0) return null;
  const pages = groupByPage(references);
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger
        render={
          <Button
            variant="ghost"
            size="xs"
            aria-label={`${countOf(count, "wiki claim")} ${count === 1 ? "cites" : "cite"} this canvas`}
            analyticsId="open-wiki-claim-references"
            analyticsCategory="canvas-topbar"
            className="gap-1.5 shadow-none"
          />
        }
      >
        <Icon name="IconPageTextLink" className="text-icon-stroke" />
        <span className="@max-3xl:hidden">Used in Wiki</span>
        <Badge size="sm" variant="secondary" className="tabular-nums">
          {count}
        </Badge>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        sideOffset={GAP_PX}
        aria-label="Used in Wiki"
        className="w-[min(24rem,100vw-1rem)] p-0"
      >
        <div className="flex items-center gap-2.5 border-border border-b px-3 py-2.5">
          <Icon name="IconBooks" className="shrink-0 text-icon-stroke" />
          <div className="min-w-0">
            <p className="font-medium">Used in Wiki</p>
            <p className="text-muted-foreground text-xs">
              {countOf(count, "claim")} across {countOf(pages.length, "page")}
            </p>
          </div>
        </div>
        <ul className="max-h-80 divide-y divide-border overflow-y-auto">
          {pages.map((page) => (
            <WikiClaimReferencePage key={page.id} page={page} onFollow={() => setIsOpen(false)} />
          ))}
        </ul>
      </PopoverContent>
    </Popover>
  );
}

function groupByPage(references: readonly WikiClaimReference[]): readonly ReferencePage[] {
  // A Map keeps a key at the place where it first came and the value that was set last. Pages
  // therefore stand in the order of their first claim, and if titles differ for one id, the last
  // one counts.
  const pages = new Map(references.map(({ page_id, page_title }) => [page_id, page_title]));
  // Claims keep their order within a page. Claim a of page one, c of page two and b of page one
  // become two pages: one with a and b, two with c.
  return [...pages].map(([id, title]) => ({
    id,
    title,
    claims: references.filter(({ page_id }) => page_id === id),
  }));
}

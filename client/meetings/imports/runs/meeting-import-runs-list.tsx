/*
 * Shows the number of imports with a button that unfolds one row for each of them. The rows join a
 * run with its provider, found by id in a map that the caller builds, and with the texts derived
 * from the run. Whether the list is open is kept here and starts as closed each time the list is
 * mounted.
 */
import { useId, useState } from "react";
import type { MeetingImportProvider, MeetingImportRun } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { CardList } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { ListRow } from "@/client/kit/lists/list-row";
import { IMPORTS_CATEGORY } from "@/client/meetings/imports/import-card";
import { ProviderIcon } from "@/client/meetings/imports/provider-icon";
import { importRunTexts } from "./import-run-texts";
import { MeetingImportRunStatus } from "./meeting-import-run-status";

interface MeetingImportRunsListProps {
  readonly runs: readonly MeetingImportRun[];
  /**
   * Keyed by provider id. A run whose provider isn't in it is still listed.
   */
  readonly providersById: ReadonlyMap<string, MeetingImportProvider>;
  readonly use24h: boolean;
}

/** How many imports there are and, if wanted, which. */
export function MeetingImportRunsList({ runs, providersById, use24h }: MeetingImportRunsListProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  // Ties the count to the button, so that a bare "Show" is read out together with, say, "3
  // imports".
  const countId = useId();
  return (
    <CardList>
      <div className="flex min-h-11 items-center justify-between gap-3">
        <span id={countId}>{countOf(runs.length, "import")}</span>
        <Button
          variant="ghost"
          size="xs"
          aria-expanded={isExpanded}
          aria-describedby={countId}
          analyticsId="toggle-previous-imports"
          analyticsCategory={IMPORTS_CATEGORY}
          onClick={() => setIsExpanded(!isExpanded)}
          className="-mr-1.5 gap-1"
        >
          {isExpanded ? "Hide" : "Show"}
          <Icon name={isExpanded ? "IconChevronTop" : "IconChevronBottom"} size={12} />
        </Button>
      </div>
      {isExpanded &&
        runs.map((run) => (
          <MeetingImportRunRow
            key={run.id}
            run={run}
            provider={providersById.get(run.provider_id)}
            use24h={use24h}
          />
        ))}
    </CardList>
  );
}

interface MeetingImportRunRowProps {
  readonly run: MeetingImportRun;
  /** Missing when the service doesn't offer it any more. */
  readonly provider: MeetingImportProvider | undefined;
  readonly use24h: boolean;
}

/**
 * Draws one import; the icon gets the same name as the title, so a service without a logo shows
 * the first character of what stands beside it.
 */
export function MeetingImportRunRow({ run, provider, use24h }: MeetingImportRunRowProps) {
  // Falls back to the id while the providers are still loading too, so a row may first read
  // "granola" and then change to the display name.
  const name = provider?.display_name ?? run.provider_id;
  // No present moment is passed, unlike in the tests, which fix it.
  const { time, source, counts } = importRunTexts(run, use24h);
  return (
    <ListRow
      size="lg"
      icon={<ProviderIcon providerId={run.provider_id} label={name} />}
      title={name}
      detail={
        <span className="block whitespace-normal wrap-anywhere">{[time, source, counts].join(" · ")}</span>
      }
      trailing={<MeetingImportRunStatus run={run} />}
    />
  );
}

/*
 * Shows one tab for each source, a link to connect more apps, and the results of the chosen
 * source. The panel remembers only the chosen source and looks its group up on each render, so
 * results that arrive later appear without disturbing the choice.
 */
import { useState } from "react";
import { AppLink } from "@/client/kit/basics/app-link";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { ResourceSourceIcon } from "@/client/kit/icons/resource-source-icon";
import { resourceSource } from "@/client/kit/icons/resource-sources";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ResourceResultItem } from "./resource-result-item";
import type { ResourceResultGroup } from "./resource-results";

interface ResourceResultsPanelProps {
  /**
   * The type demands at least one group, which lets the code read groups[0] unchecked; a caller
   * has to rule out an empty list first.
   */
  readonly groups: readonly [ResourceResultGroup, ...ResourceResultGroup[]];
}

/** What a tool call found, one connected system at a time. */
export function ResourceResultsPanel({ groups }: ResourceResultsPanelProps) {
  // The first group counts only at mount. If another source later moves to the front, the open tab
  // stays as it is.
  const [chosen, setChosen] = useState(groups[0].source);
  // Falls back to the first group when the chosen source is no longer there. The choice itself is
  // kept, so that tab is selected again if its source returns.
  const selected = groups.find(({ source }) => source === chosen) ?? groups[0];
  return (
    <>
      <div className="flex flex-wrap items-center gap-1">
        {groups.map((group) => (
          <ResourceSourceTab
            key={group.source}
            group={group}
            isSelected={group === selected}
            onSelect={() => setChosen(group.source)}
          />
        ))}
        <Tooltip content="Connect apps">
          <AppLink
            to="/settings/account/connections"
            variant="ghost"
            size="iconXs"
            aria-label="Connect apps"
            analyticsId="resource-add-connection"
            analyticsCategory="canvas-chat"
          >
            <Icon name="IconPlusLarge" size={12} className="text-icon-stroke" />
          </AppLink>
        </Tooltip>
      </div>
      <ul className="mt-1 max-h-[200px] overflow-y-auto">
        {selected.results.map((result, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: results are only ever added at the end, and may be alike.
          <li key={index} className="min-w-0">
            <ResourceResultItem {...result} />
          </li>
        ))}
      </ul>
    </>
  );
}

interface ResourceSourceTabProps {
  readonly group: ResourceResultGroup;
  /**
   * Decided by comparing group objects, so the fallback to the first group also marks its tab as
   * pressed.
   */
  readonly isSelected: boolean;
  readonly onSelect: () => void;
}

/**
 * Holds no state: a click only reports to the panel, which then passes the new selection down. The
 * number shown is the group's own count, not the length of its list.
 */
function ResourceSourceTab({ group, isSelected, onSelect }: ResourceSourceTabProps) {
  return (
    <Button
      variant="ghost"
      size="xs"
      aria-pressed={isSelected}
      onClick={onSelect}
      analyticsId="resource-source-tab"
      analyticsCategory="canvas-chat"
      className={cn("gap-1.5", isSelected ? "bg-accent" : "text-secondary-foreground")}
    >
      <ResourceSourceIcon source={group.source} iconUrl={group.iconUrl} />
      {resourceSource(group.source).name}
      <span className="text-muted-foreground tabular-nums">{group.count}</span>
    </Button>
  );
}

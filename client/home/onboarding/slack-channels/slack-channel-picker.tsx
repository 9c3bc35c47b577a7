/*
 * Lets somebody search the Slack channels that have been loaded and tick them. The picker keeps
 * only the search text itself. The choice comes in as a prop, and every tick goes through
 * changeChoice, whose new map is handed to onChange. One filtered list feeds both the bar on top
 * and the rows, so ticking everything touches just what the search has left. Channels arrive page
 * by page: rows can already be ticked while the bar still waits for the last page.
 */
import { useId, useRef, useState } from "react";
import type { SlackChannelOption } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { useSmoothedFlag } from "@/client/kit/feedback/use-smoothed-flag";
import { Checkbox } from "@/client/kit/forms/checkbox";
import { Label } from "@/client/kit/forms/label";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { findSlackChannels } from "./find-slack-channels";
import { SlackChannelList } from "./slack-channel-list";
import { changeChoice, type SlackChannelChoice, slackChannelSelectionKey } from "./slack-channel-selection";
import { useSlackChannels } from "./use-slack-channels";

/** Short loading shows nothing. */
const LOADING_DELAY_MS = 300;

interface SlackChannelPickerProps {
  readonly choice: SlackChannelChoice;
  readonly onChange: (choice: SlackChannelChoice) => void;
}

/** The channels of all connected workspaces, to search and to tick. */
export function SlackChannelPicker({ choice, onChange }: SlackChannelPickerProps) {
  // Channels grow with each page that comes in, and isComplete turns true only after the last one.
  // An error may therefore stand beside channels that are already usable.
  const { channels, isComplete, isFetching, error, retry } = useSlackChannels();
  const [search, setSearch] = useState("");
  const found = findSlackChannels(channels, search);
  // Judged by all loaded channels and not by the found ones, which tells a Slack without channels
  // from a search without matches.
  const isEmpty = channels.length === 0;

  // Adds or removes all the given channels in one go. With 499 chosen, adding two new ones would
  // make 501, so changeChoice returns undefined, neither is added and the parent keeps the choice
  // it had.
  const change = (options: readonly SlackChannelOption[], isChosen: boolean) => {
    const changed = changeChoice(choice, options, isChosen);
    if (changed) onChange(changed);
    else showErrorToast("Too many channels selected");
  };

  // Takes over the whole place only while there is nothing to list. When a later page fails, the
  // channels that did come stay usable, and the strip at the bottom offers to try again.
  if (error && isEmpty) {
    return (
      <ErrorState
        error={error}
        title="Failed to load Slack channels"
        onRetry={retry}
        isRetrying={isFetching}
        analyticsCategory="slack-channels-error-state"
        className="m-auto"
      />
    );
  }
  return (
    <>
      <ListSearchInput
        onSearch={setSearch}
        initialValue={search}
        debounceTime={0}
        isLoading={!isComplete && !isEmpty && !error}
        placeholder="Search channels..."
        className="w-full"
        autoFocus
        analyticsId="slack-channels-search"
        analyticsCategory="onboarding"
      />
      <div className="mt-3 flex min-h-0 flex-1 flex-col overflow-hidden rounded-[10px] border border-border">
        <SelectionBar
          found={found}
          choice={choice}
          isDisabled={!isComplete}
          onChange={change}
          onClear={() => onChange(new Map())}
        />
        {found.length > 0 ? (
          <SlackChannelList
            // Another search begins at its first match.
            key={search}
            channels={found}
            choice={choice}
            hasWorkspaces={hasSeveralWorkspaces(channels)}
            onToggle={(channel) => change([channel], !choice.has(slackChannelSelectionKey(channel)))}
          />
        ) : isComplete || error ? (
          <p className="m-auto p-6 text-center text-muted-foreground text-sm">
            {isEmpty ? "There are no channels in Slack yet." : "No channels match your search."}
          </p>
        ) : (
          <LoadingRows />
        )}
        {error && (
          <div className="flex shrink-0 items-center justify-between border-border border-t px-3 py-1.5 text-sm">
            <p role="alert">Some channels couldn't be loaded.</p>
            <Button
              variant="ghost"
              size="xs"
              disabled={isFetching}
              onClick={retry}
              analyticsId="slack-channels-retry"
              analyticsCategory="onboarding"
            >
              Try again
            </Button>
          </div>
        )}
      </div>
    </>
  );
}

interface SelectionBarProps {
  /**
   * What the search has left, not all channels.
   */
  readonly found: readonly SlackChannelOption[];
  /**
   * The whole choice, including channels that the search hides at the moment.
   */
  readonly choice: SlackChannelChoice;
  /**
   * Set until the last page is in, because ticking all before that would take just the channels
   * that had come so far.
   */
  readonly isDisabled: boolean;
  readonly onChange: (channels: readonly SlackChannelOption[], isChosen: boolean) => void;
  readonly onClear: () => void;
}

/** Ticks everything that is listed, and says how much is chosen in all. */
function SelectionBar({ found, choice, isDisabled, onChange, onClear }: SelectionBarProps) {
  const id = useId();
  const selectAll = useRef<HTMLButtonElement>(null);
  // Counts only among the found channels, while the text on the right counts the whole choice.
  // With 252 chosen and a search that finds two, one of them chosen, this is 1: the box is
  // indeterminate and the text says 252.
  const chosen = found.filter((channel) => choice.has(slackChannelSelectionKey(channel))).length;
  // Without the first condition an empty list would count as fully ticked, since 0 equals 0.
  // Pressing the box removes the found channels when this is true; from the half-ticked state it
  // adds the rest.
  const isAll = chosen > 0 && chosen === found.length;
  // Empties the whole choice, also the channels that the current search doesn't show.
  const clear = () => {
    onClear();
    // The button goes with the last choice, and would take the focus along.
    selectAll.current?.focus();
  };
  return (
    <div className="flex h-9 shrink-0 items-center gap-2.5 border-border border-b px-3">
      <Checkbox
        ref={selectAll}
        id={id}
        checked={isAll || (chosen > 0 && "indeterminate")}
        disabled={isDisabled || found.length === 0}
        onCheckedChange={() => onChange(found, !isAll)}
        analyticsId="slack-channels-select-all"
        analyticsCategory="onboarding"
      />
      <Label htmlFor={id}>Select all</Label>
      <span role="status" className="ml-auto text-muted-foreground text-sm tabular-nums">
        {choice.size} selected
      </span>
      {choice.size > 0 && (
        <Button
          variant="ghost"
          size="xs"
          onClick={clear}
          analyticsId="slack-channels-clear"
          analyticsCategory="onboarding"
        >
          Clear
        </Button>
      )}
    </div>
  );
}

/**
 * Mounted only while nothing is found and pages are still on their way, so the flag is true for
 * its whole life and the delay counts from mounting. A search without matches shows these rows too
 * until the last page is in.
 */
function LoadingRows() {
  const isShown = useSmoothedFlag(true, LOADING_DELAY_MS);
  if (!isShown) return null;
  return (
    <div role="status" aria-label="Loading channels">
      {["w-24", "w-40", "w-32", "w-48", "w-28", "w-36"].map((width) => (
        <div key={width} className="flex h-8 items-center gap-2.5 px-3">
          <Skeleton className="size-3.5 rounded-[4px]" />
          <Skeleton className={`h-3 ${width}`} />
        </div>
      ))}
    </div>
  );
}

/**
 * Compares each channel with the first: T1, T1, T2 gives true, and T1 alone gives false. The
 * picker passes all loaded channels and not the found ones, so the answer doesn't change while
 * somebody types.
 */
function hasSeveralWorkspaces(channels: readonly SlackChannelOption[]): boolean {
  // Undefined for an empty list, where some then finds nothing and the result is false.
  const first = channels[0]?.data?.slack_team?.id;
  return channels.some(({ data }) => data?.slack_team?.id !== first);
}

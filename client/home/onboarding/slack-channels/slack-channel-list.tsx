/*
 * Draws a long list as a tall empty block, with the rows in view placed over it by their index.
 * Focus stays on the list, which handles the keys and names the active row to assistive
 * technology. The choice belongs to the parent: keys and clicks call `onToggle`, and the new
 * `choice` comes back as a prop. Only the active index is kept here.
 */
import { type KeyboardEvent, useId, useRef, useState } from "react";
import type { SlackChannelOption } from "@/api/types";
import { cn } from "@/client/kit/cn";
import { CHECKBOX_CLASSES, CheckMark } from "@/client/kit/forms/checkbox";
import { Icon } from "@/client/kit/icons/icon";
import { type SlackChannelChoice, slackChannelSelectionKey } from "./slack-channel-selection";
import { useVisibleRows } from "./use-visible-rows";

/**
 * The block's height, each row's place, the visible range and the scrolling are all reckoned from
 * this, so each row must be exactly this high.
 */
const ROW_PX = 32;

interface SlackChannelListProps {
  readonly channels: readonly SlackChannelOption[];
  readonly choice: SlackChannelChoice;
  /** Tells the workspaces' channels apart where there are several. */
  readonly hasWorkspaces: boolean;
  readonly onToggle: (channel: SlackChannelOption) => void;
}

/** Thousands of channels to choose from, in one stop of the Tab key. Only the rows in view are in the page. */
export function SlackChannelList({ channels, choice, hasWorkspaces, onToggle }: SlackChannelListProps) {
  const list = useRef<HTMLDivElement>(null);
  const id = useId();
  const [wanted, setActive] = useState(0);
  // A search may shorten the list below the wanted row: with 40 wanted and 5 channels, row 4 is
  // active. Without channels this is -1, which matches no row and no channel.
  const active = Math.min(wanted, channels.length - 1);
  const { start, end } = useVisibleRows(list, channels.length, ROW_PX);

  // Scrolls just far enough to show the whole row. In a list 320 px high, row 12 has its top at
  // 384 and needs a scroll of at least 96: from 0 it goes to 96, from 500 back to 384, and from
  // 200 it stays.
  const moveTo = (index: number) => {
    const element = list.current;
    if (!element) return;
    const next = Math.max(0, Math.min(index, channels.length - 1));
    setActive(next);
    const top = next * ROW_PX;
    const lowest = top + ROW_PX - element.clientHeight;
    element.scrollTop = Math.max(lowest, Math.min(element.scrollTop, top));
  };
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    // Combinations with these keys are left to the browser.
    if (event.altKey || event.ctrlKey || event.metaKey) return;
    // One row less than fits, so that a row of the old page stays in view: 320 px hold 10 rows and
    // move by 9. A very low list still moves by 1.
    const page = Math.max(1, Math.floor(event.currentTarget.clientHeight / ROW_PX) - 1);
    // These may lie outside the list, such as -1 above the first row; `moveTo` brings them back
    // into range.
    const places: Record<string, number> = {
      ArrowDown: active + 1,
      ArrowUp: active - 1,
      PageDown: active + page,
      PageUp: active - page,
      Home: 0,
      End: channels.length - 1,
    };
    const place = places[event.key];
    const channel = channels[active];
    if (place !== undefined) moveTo(place);
    else if ((event.key === " " || event.key === "Enter") && channel) {
      // The active row may have been scrolled out of view by the wheel, so it is brought back
      // after the toggle.
      onToggle(channel);
      moveTo(active);
    } else return;
    // Reached only for keys handled above, which would otherwise scroll the list a second time.
    // Others, such as Tab, keep their usual effect.
    event.preventDefault();
  };

  return (
    <div
      ref={list}
      role="listbox"
      aria-label="Slack channels"
      aria-multiselectable
      aria-activedescendant={active >= start && active < end ? `${id}-${active}` : undefined}
      tabIndex={0}
      onKeyDown={handleKey}
      className="group/list relative min-h-0 flex-1 overflow-y-auto overscroll-contain outline-none"
    >
      <div role="presentation" style={{ height: channels.length * ROW_PX }} />
      {channels.slice(start, end).map((channel, offset) => {
        // The slice counts from 0, while ids, places and the active row count through the whole
        // list.
        const index = start + offset;
        const key = slackChannelSelectionKey(channel);
        return (
          <SlackChannelRow
            key={key}
            id={`${id}-${index}`}
            channel={channel}
            isChosen={choice.has(key)}
            isActive={index === active}
            hasWorkspace={hasWorkspaces}
            place={{ index, count: channels.length }}
            onPress={() => {
              // The keys go on from the row that was clicked.
              setActive(index);
              onToggle(channel);
            }}
          />
        );
      })}
    </div>
  );
}

interface SlackChannelRowProps {
  readonly id: string;
  readonly channel: SlackChannelOption;
  readonly isChosen: boolean;
  readonly isActive: boolean;
  readonly hasWorkspace: boolean;
  /**
   * Position in the whole list, given to assistive technology because the page holds only some of
   * the rows.
   */
  readonly place: { readonly index: number; readonly count: number };
  readonly onPress: () => void;
}

function SlackChannelRow({
  id,
  channel,
  isChosen,
  isActive,
  hasWorkspace,
  place,
  onPress,
}: SlackChannelRowProps) {
  const workspace = hasWorkspace && channel.data?.slack_team?.name;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the list answers the keys.
    // biome-ignore lint/a11y/useFocusableInteractive: the list has the focus, and names the active row.
    <div
      id={id}
      role="option"
      aria-selected={isChosen}
      aria-posinset={place.index + 1}
      aria-setsize={place.count}
      onClick={onPress}
      style={{ top: place.index * ROW_PX, height: ROW_PX }}
      className={cn(
        "absolute inset-x-0 flex cursor-pointer select-none items-center gap-2.5 px-3 text-sm hover:bg-accent",
        isActive &&
          "group-focus-visible/list:bg-accent group-focus-visible/list:outline-2 group-focus-visible/list:outline-primary group-focus-visible/list:-outline-offset-2",
      )}
    >
      <span aria-hidden data-checked={isChosen ? "" : undefined} className={cn(CHECKBOX_CLASSES)}>
        {isChosen && <CheckMark />}
      </span>
      <Icon name="IconHash" size={14} className="-mr-1.5 text-icon-stroke" />
      <span className="min-w-0 flex-1 truncate">{channel.label}</span>
      {workspace && <span className="max-w-40 truncate text-muted-foreground text-xs">{workspace}</span>}
    </div>
  );
}

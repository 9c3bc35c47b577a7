/*
 * Renders one segment that shows nothing but a logo. The type's label therefore serves twice, as
 * the tooltip and as the hidden text that names the radio, while the logo is kept from screen
 * readers because its `alt` is the raw type. The type is also the segment's value, so the switch
 * reports it unchanged.
 */
import type { ExternalChannelType } from "@/api/types";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { ChannelTypeIcon } from "./channel-type-icon";
import { getChannelTypeLabel } from "./channel-types";
import { SegmentedControlItem } from "./segmented-control";

interface ChannelTypeTabProps {
  type: ExternalChannelType;
  /**
   * Derived from the type alone when left out, as in `channel-type-github_repo`.
   */
  id?: string;
}

/** One type in the switch of the channel picker. Stands in a `SegmentedControl`. */
export function ChannelTypeTab({ type, id = `channel-type-${type}` }: ChannelTypeTabProps) {
  const name = getChannelTypeLabel(type);
  return (
    <SegmentedControlItem
      id={id}
      value={type}
      size="sm"
      className="flex-1"
      labelClassName="p-0"
      label={
        <Tooltip content={name}>
          <span className="flex size-full items-center justify-center">
            <span
              aria-hidden="true"
              className="opacity-60 transition-opacity group-hover/segment:opacity-100 group-data-checked/segment:opacity-100"
            >
              <ChannelTypeIcon channelType={type} className="size-3.5" />
            </span>
            <span className="sr-only">{name}</span>
          </span>
        </Tooltip>
      }
    />
  );
}

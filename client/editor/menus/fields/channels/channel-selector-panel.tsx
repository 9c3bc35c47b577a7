/*
 * Shows the channel selector on a menu surface and turns its events into whole new lists for
 * onChange. The given list is never changed in place, and the panel keeps no state: what is
 * selected comes back through channels.
 */
import type { BlueprintChannel, ExternalChannel } from "@/api/types";
import { Surface } from "@/client/editor/menus/surface";
import { ChannelSelector, type ChannelSelectorProps } from "@/client/kit/forms/channel-selector";
import { isSameChannel } from "@/client/kit/forms/channel-types";

interface ChannelSelectorPanelProps extends Pick<ChannelSelectorProps, "fetchOptions"> {
  readonly channels: readonly BlueprintChannel[];
  readonly onChange: (channels: readonly BlueprintChannel[]) => void;
}

/** The channels in which an automation listens. In a new one it waits to be mentioned. */
export function ChannelSelectorPanel({ channels, fetchOptions, onChange }: ChannelSelectorPanelProps) {
  // Picks out only the fields that are stored, so anything else on the fetched channel is left
  // behind. The new channel goes to the end of the list.
  const add = ({ type, origin_id, origin_name, origin_url }: ExternalChannel) => {
    const channel = { type, origin_id, origin_name, origin_url: origin_url ?? "", require_mention: true };
    onChange([...channels, { id: "", ...channel }]);
  };
  return (
    <Surface className="w-80">
      <ChannelSelector
        selectedChannels={channels}
        fetchOptions={fetchOptions}
        stopClickPropagation
        onAddChannel={add}
        onRemoveChannel={(removed) =>
          onChange(channels.filter((channel) => !isSameChannel(channel, removed)))
        }
      />
    </Surface>
  );
}

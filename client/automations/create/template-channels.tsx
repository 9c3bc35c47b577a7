/*
 * Lets the user pick the channels of an automation that is being made from a template. It holds no
 * state: chips and selector both report a complete new list through onChange, and the caller
 * passes that list back in as channels. One label, derived from the allowed types, names the
 * group, the add button and the alert.
 */
import { useId } from "react";
import type { ExternalChannel, ExternalChannelType } from "@/api/types";
import { getChannelTypeLabel, isSameChannel } from "@/client/kit/forms/channel-types";
import { AgentChannelChips } from "@/client/things/automation/channels/agent-channel-chips";
import { AgentChannelSelector } from "@/client/things/automation/channels/agent-channel-selector";

interface TemplateChannelsProps {
  /** Those that the template is made for. */
  readonly types: readonly ExternalChannelType[];
  /**
   * Never changed in place: adding spreads it into a new array, and removing filters it by
   * isSameChannel rather than by object identity.
   */
  readonly channels: readonly ExternalChannel[];
  /** The template can't do without one, and none is chosen. */
  readonly isMissing: boolean;
  readonly disabled: boolean;
  readonly onChange: (channels: readonly ExternalChannel[]) => void;
}

/** The channels in which the new automation answers. */
export function TemplateChannels({ types, channels, isMissing, disabled, onChange }: TemplateChannelsProps) {
  // Ties the group to its visible label, with an id that stays unique if several of these are on
  // the page.
  const labelId = useId();
  const [type, ...others] = types;
  // A single allowed type lends its own name to the label; with several types, or none, the
  // general word is used.
  const label = type && others.length === 0 ? getChannelTypeLabel(type) : "Channels";
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's look.
    <div role="group" aria-labelledby={labelId} className="flex flex-col gap-2">
      <span id={labelId} className="font-medium text-sm">
        {label}
      </span>
      <div className="flex flex-wrap items-center gap-1.5">
        <AgentChannelChips
          channels={channels}
          onRemoveChannel={(removed) =>
            onChange(channels.filter((channel) => !isSameChannel(channel, removed)))
          }
        />
        <AgentChannelSelector
          selectedChannels={channels}
          onAddChannel={(channel) => onChange([...channels, channel])}
          allowedChannelTypes={types}
          label={`Add ${label.toLowerCase()}`}
          disabled={disabled}
        />
      </div>
      {isMissing && (
        <p role="alert" className="text-destructive text-xs">
          Please add at least one {label.toLowerCase()}
        </p>
      )}
    </div>
  );
}

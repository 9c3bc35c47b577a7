/*
 * Turns one chosen system into the kind of trigger an automation will use: claiming a channel,
 * watching for one event, or a choice between the two. The picker narrows the loaded sources to
 * that system, then shows a skeleton, reports a sole kind by itself, or hands over to the list of
 * choices. Each route ends in the same onSelect, and only the automatic one passes false, so that
 * the caller doesn't lead back to a step that would choose again at once.
 */
import { useEffectEvent, useLayoutEffect, useState } from "react";
import type { EventTriggerType, ExternalChannelType } from "@/api/types";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { Badge } from "@/client/kit/basics/badge";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { getChannelTypeNoun } from "@/client/kit/forms/channel-types";
import { Icon } from "@/client/kit/icons/icon";
import type { TriggerKind } from "@/client/things/automation/trigger-kinds";
import { channelTypeOf } from "./trigger-systems";
import { TriggerTypeOption } from "./trigger-type-option";
import { useTriggerSources } from "./use-trigger-sources";

interface TriggerTypePickerProps {
  readonly systemKey: string;
  /** Whether the next step may lead back here: not when there was nothing to choose. */
  readonly onSelect: (kind: TriggerKind, canGoBack?: boolean) => void;
}

/** The kinds of trigger that a system offers. The only one is chosen by itself. */
export function TriggerTypePicker({ systemKey, onSelect }: TriggerTypePickerProps) {
  const { channelTypes, eventSystems, isLoading } = useTriggerSources();
  const channelType = channelTypeOf(channelTypes, systemKey)?.type;
  const eventTypes = eventSystems.find(({ key }) => key === systemKey)?.event_types ?? [];
  // While either list is loading, a channel whose events haven't arrived would pass for the only
  // kind and be chosen too soon.
  const onlyKind = isLoading ? undefined : findOnlyKind(channelType, eventTypes);
  // findOnlyKind builds a new object on each render, so the effect can't depend on it without
  // reporting again and again. The effect event reads the newest kind and callback, and leaves a
  // plain boolean as the dependency.
  const selectOnlyKind = useEffectEvent(() => {
    if (onlyKind) onSelect(onlyKind, false);
  });
  // Before anything is painted: nobody sees a choice that isn't one.
  const hasOnlyKind = onlyKind !== undefined;
  useLayoutEffect(() => {
    if (hasOnlyKind) selectOnlyKind();
  }, [hasOnlyKind]);

  if (isLoading) {
    return (
      <div className="flex flex-col gap-2">
        {["first", "second", "third", "fourth"].map((row) => (
          <Skeleton key={row} className="h-10" />
        ))}
      </div>
    );
  }
  if (onlyKind) return null;
  // The key drops the expanded state when another system is shown.
  return <TriggerTypeChoices key={systemKey} {...{ channelType, eventTypes, onSelect }} />;
}

/**
 * A channel with no events gives the channel, and no channel with one event gives that event. A
 * channel with one event is already two choices, so it gives undefined, as does a system with
 * nothing to offer.
 */
function findOnlyKind(
  channelType: ExternalChannelType | undefined,
  eventTypes: readonly EventTriggerType[],
): TriggerKind | undefined {
  const [first, second] = eventTypes;
  if (channelType) return first ? undefined : { type: "channel", channelType };
  return first && !second ? { type: "event", eventType: first.type } : undefined;
}

interface TriggerTypeChoicesProps extends Pick<TriggerTypePickerProps, "onSelect"> {
  readonly channelType: ExternalChannelType | undefined;
  readonly eventTypes: readonly EventTriggerType[];
}

function TriggerTypeChoices({ channelType, eventTypes, onSelect }: TriggerTypeChoicesProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  const { features } = useFeaturesConfig();
  const noun = getChannelTypeNoun(channelType ?? "");
  // Both conditions must hold for a shared channel. A flag that is unset, or any other channel
  // type, leaves the claim exclusive.
  const isExclusive = !(features.slack_custom_trigger_words === true && channelType === "slack_channel");
  const events = eventTypes.map(({ type, label, description }) => (
    <TriggerTypeOption
      key={type}
      title={label}
      subtitle={description}
      onClick={() => onSelect({ type: "event", eventType: type })}
    />
  ));
  // With no channel to claim, the events are the whole choice and needn't be unfolded first.
  if (!channelType) return <div className="flex flex-col">{events}</div>;

  return (
    <div className="flex flex-col gap-2">
      <TriggerTypeOption
        size="large"
        title={`Claim a ${noun}`}
        subtitle={
          isExclusive
            ? "Only this automation answers when @Korvel is mentioned there."
            : "Runs when somebody mentions @Korvel there, or says a phrase of your choice."
        }
        trailing={
          isExclusive && (
            <Badge variant="secondary" size="sm">
              1 per {noun}
            </Badge>
          )
        }
        onClick={() => onSelect({ type: "channel", channelType })}
      />
      <TriggerTypeOption
        size="large"
        title="Watch for events"
        subtitle="Korvel reacts when something specific happens."
        isExpanded={isExpanded}
        trailing={
          <Icon
            name={isExpanded ? "IconChevronTop" : "IconChevronBottom"}
            className="shrink-0 text-icon-stroke"
          />
        }
        onClick={() => setIsExpanded(!isExpanded)}
      />
      {isExpanded && <div className="flex flex-col">{events}</div>}
    </div>
  );
}

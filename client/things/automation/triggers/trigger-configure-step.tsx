/*
 * Picks the editor that fits the kind of trigger and passes on the props it needs. What all three
 * editors share travels in `step`, while the props that only some of them take are named and
 * handed over case by case.
 */
import { ChannelTriggerEditor } from "@/client/things/automation/channels/editor/channel-trigger-editor";
import type { TriggerKind } from "@/client/things/automation/trigger-kinds";
import type { ChannelStepProps, TriggerWriteStepProps } from "@/client/things/automation/trigger-steps";
import { EventTriggerEditor } from "@/client/things/automation/triggers/events/event-trigger-editor";
import { ScheduleTriggerStep } from "./schedule-trigger-step";

/**
 * `channelType` is left out because it comes from `triggerKind`, so the two cannot disagree.
 */
interface TriggerConfigureStepProps extends Omit<ChannelStepProps, "channelType">, TriggerWriteStepProps {
  readonly triggerKind: TriggerKind;
  readonly canvasId?: string | undefined;
}

/** The editor of one kind of trigger. */
export function TriggerConfigureStep({
  triggerKind,
  editingTriggerId,
  canvasId,
  onSaveChannels,
  onSaveTriggers,
  ...step
}: TriggerConfigureStepProps) {
  switch (triggerKind.type) {
    // Channels are saved through `onSaveChannels`, so neither `editingTriggerId` nor
    // `onSaveTriggers` is passed here.
    case "channel":
      return (
        <ChannelTriggerEditor
          channelType={triggerKind.channelType}
          onSaveChannels={onSaveChannels}
          {...step}
        />
      );
    case "event":
      return (
        <EventTriggerEditor
          eventType={triggerKind.eventType}
          {...{ editingTriggerId, canvasId, onSaveTriggers }}
          {...step}
        />
      );
    // A schedule has no use for `canvasId`, which serves the event editor's mail address.
    case "schedule":
      return <ScheduleTriggerStep {...{ editingTriggerId, onSaveTriggers }} {...step} />;
  }
}

/*
 * Chooses the editor that fits `triggerKind.type` and hands it the props it works with.
 * `onSaveChannels` goes to the channel editor alone, `onSaveTriggers` to the other two, and
 * `canvasId` only to the event editor. What remains in `step` is passed on to whichever editor is
 * drawn.
 */
import { ChannelTriggerEditor } from "@/client/automations/channels/editor/channel-trigger-editor";
import type { TriggerKind } from "@/client/automations/model/trigger-kinds";
import type { ChannelStepProps, TriggerWriteStepProps } from "@/client/automations/model/trigger-steps";
import { EventTriggerEditor } from "./events/event-trigger-editor";
import { ScheduleTriggerStep } from "./schedule-trigger-step";

/**
 * `channelType` is left out because callers don't choose it separately: the channel case takes it
 * from `triggerKind`.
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
    case "schedule":
      return <ScheduleTriggerStep {...{ editingTriggerId, onSaveTriggers }} {...step} />;
  }
}

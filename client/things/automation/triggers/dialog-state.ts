import type { AutomationTrigger, ExternalChannelType } from "@/api/types";
import { channelTypeProviders } from "@/client/kit/forms/channel-types";
import { getChannelConnectUrl } from "@/client/things/automation/channel-connect-url";
import type { TriggerKind } from "@/client/things/automation/trigger-kinds";

/** Where the triggers dialog stands. While it is closed there is none. */
export type TriggerDialogState =
  | { readonly step: "pick-type"; readonly systemKey: string }
  | {
      readonly step: "connect";
      readonly systemKey: string;
      /** Where the system is connected; without one that happens on a settings page. */
      readonly connectUrl: string | null;
    }
  | {
      readonly step: "configure";
      readonly systemKey: string;
      readonly triggerKind: TriggerKind;
      /** The channel editor always edits all channels of its type: "channel" stands for them. */
      readonly editingTriggerId?: string | undefined;
      /** Whether "Back" leads to the kinds of trigger that the system offers. */
      readonly canGoBack: boolean;
    };

type Change = TriggerDialogState | undefined;

/** A setter of `useState`. A step leaves by a function: a dialog that was opened after it stays as it is. */
export type SetTriggerDialogState = (next: Change | ((current: Change) => Change)) => void;

export const SCHEDULE_KEY = "schedule";
const UNKNOWN_KEY = "unknown";

/** What the dialog opens with when somebody adds a trigger of a connected system. */
export function addingFrom(systemKey: string): TriggerDialogState {
  return { step: "pick-type", systemKey };
}

export function addingSchedule(): TriggerDialogState {
  return configuring(SCHEDULE_KEY, { type: "schedule" });
}

export function connecting(systemKey: string): TriggerDialogState {
  return { step: "connect", systemKey, connectUrl: getChannelConnectUrl(systemKey) };
}

export function editingChannels(channelType: ExternalChannelType): TriggerDialogState {
  return configuring(channelTypeProviders[channelType], { type: "channel", channelType }, "channel");
}

export function editingTrigger(trigger: AutomationTrigger): TriggerDialogState {
  return trigger.type === "rrule"
    ? configuring(SCHEDULE_KEY, { type: "schedule" }, trigger.id)
    : configuring(
        trigger.event_system_key ?? UNKNOWN_KEY,
        { type: "event", eventType: trigger.event_type },
        trigger.id,
      );
}

function configuring(
  systemKey: string,
  triggerKind: TriggerKind,
  editingTriggerId?: string,
): TriggerDialogState {
  return { step: "configure", systemKey, triggerKind, editingTriggerId, canGoBack: false };
}

/** How large the dialog is: between two fifths and four fifths of the window, and wider for editors. */
export function getTriggerDialogSize(state: TriggerDialogState | undefined): string {
  const width = state?.step === "configure" ? "max-w-[36rem]" : "max-w-[28rem]";
  return `min-h-[40vh] max-h-[80vh] ${width}`;
}

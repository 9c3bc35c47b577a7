import type {
  AutomationTriggerWrite,
  BlueprintChannelWrite,
  ExternalChannelType,
  PromptBlueprint,
} from "@/api/types";

/** The automation whose triggers are set: a saved one, or what a card of a proposed change holds of it. */
export type TriggeredAutomation = Pick<PromptBlueprint, "id" | "channels" | "triggers">;

/** What each editor of the triggers dialog gets, one step of it. */
export interface TriggerStepProps {
  readonly blueprint: TriggeredAutomation;
  /** Leaves the step: after it has saved, or when the user cancels. A dialog opened meanwhile stays open. */
  readonly onClose: () => void;
  /** A save is on its way: `TriggerStepFooter` shows it. */
  readonly isPending: boolean;
}

/** Sets the automation's channels of one type. */
export interface ChannelStepProps extends TriggerStepProps {
  readonly channelType: ExternalChannelType;
  /** Takes all channels of the automation, of every type. Rejects when they couldn't be saved. */
  readonly onSaveChannels: (channels: BlueprintChannelWrite[]) => Promise<unknown>;
}

/** Adds a schedule or an event, or edits one. */
export interface TriggerWriteStepProps extends TriggerStepProps {
  /** Of the trigger that is edited; a new one has none. */
  readonly editingTriggerId?: string | undefined;
  /** Takes all triggers of the automation, as `toTriggerWriteList` gives them. Rejects when they couldn't be saved. */
  readonly onSaveTriggers: (triggers: AutomationTriggerWrite[]) => Promise<unknown>;
}

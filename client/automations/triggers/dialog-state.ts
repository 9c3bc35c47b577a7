import type { TriggerKind } from "@/client/automations/model/trigger-kinds";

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
      readonly editingTriggerId?: string;
      /** Whether "Back" leads to the kinds of trigger that the system offers. */
      readonly canGoBack: boolean;
    };

type Change = TriggerDialogState | undefined;

/** A setter of `useState`. A step closes itself by a function: a dialog that was opened after it stays as it is. */
export type SetTriggerDialogState = (next: Change | ((current: Change) => Change)) => void;

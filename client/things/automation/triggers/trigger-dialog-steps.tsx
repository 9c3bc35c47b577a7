/*
 * Shows the current step of the trigger dialog under a matching heading: choosing a type,
 * connecting a system or configuring the trigger. The dialog state is owned by the caller, and
 * `state.step` decides what is drawn. Steps move on by replacing that state, and closing sets it
 * to undefined. Each such move applies only if the state it started from is still the current one.
 */
import type { ReactNode } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Icon } from "@/client/kit/icons/icon";
import { getTriggerKindLabel, type TriggerKind } from "@/client/things/automation/trigger-kinds";
import type {
  ChannelStepProps,
  TriggeredAutomation,
  TriggerWriteStepProps,
} from "@/client/things/automation/trigger-steps";
import { useEventTriggerSchema } from "@/client/things/automation/use-event-trigger-schema";
import { ConnectSystemStep } from "./connect-system-step";
import { addingFrom, type SetTriggerDialogState, type TriggerDialogState } from "./dialog-state";
import { TriggerConfigureStep } from "./trigger-configure-step";
import { TriggerSystemIcon } from "./trigger-system-icon";
import { TriggerTypePicker } from "./trigger-type-picker";
import { useTriggerSystemLabel } from "./use-trigger-sources";

interface TriggerDialogStepsProps
  extends Pick<ChannelStepProps, "onSaveChannels">,
    Pick<TriggerWriteStepProps, "onSaveTriggers"> {
  readonly state: TriggerDialogState;
  readonly onStateChange: SetTriggerDialogState;
  readonly blueprint: TriggeredAutomation;
  readonly canvasId?: string | undefined;
  readonly isPending?: boolean;
}

/** The steps to a new or a changed trigger, with their heading. Stands in the dialog of whoever keeps the triggers. */
export function TriggerDialogSteps({
  state,
  onStateChange,
  isPending = false,
  ...automation
}: TriggerDialogStepsProps) {
  // The label follows the system key, so the heading and the connect step name the system alike.
  const label = useTriggerSystemLabel(state.systemKey);
  // What a step began may end after the dialog was closed, and opened again for something else.
  const leaveFor = (next: TriggerDialogState | undefined) =>
    onStateChange((current) => (current === state ? next : current));
  // Calling this twice does no harm: after the first call the current state is no longer `state`,
  // so the second leaves it as it is.
  const close = () => leaveFor(undefined);
  // Carries the system key over from the present state, so the heading still knows the system.
  // `canGoBack` holds unless the caller passes false.
  const configure = (triggerKind: TriggerKind, canGoBack = true) =>
    leaveFor({ step: "configure", systemKey: state.systemKey, triggerKind, canGoBack });

  // The `key` on the configure step remounts the editor when another trigger is edited. The event
  // and schedule editors read their starting values only on mount, so without it they would keep
  // those of the previous trigger.
  return (
    <>
      <StepHeader state={state} label={label} onBack={() => leaveFor(addingFrom(state.systemKey))} />
      {state.step === "pick-type" && <TriggerTypePicker systemKey={state.systemKey} onSelect={configure} />}
      {state.step === "connect" && (
        <ConnectSystemStep
          systemKey={state.systemKey}
          connectUrl={state.connectUrl}
          label={label}
          onClose={close}
        />
      )}
      {state.step === "configure" && (
        <TriggerConfigureStep
          key={state.editingTriggerId}
          triggerKind={state.triggerKind}
          editingTriggerId={state.editingTriggerId}
          onClose={close}
          isPending={isPending}
          {...automation}
        />
      )}
    </>
  );
}

interface StepHeaderProps {
  readonly state: TriggerDialogState;
  readonly label: string;
  readonly onBack: () => void;
}

function StepHeader({ state, label, onBack }: StepHeaderProps) {
  const schema = useEventTriggerSchema().data?.data;
  // True where the heading shows the system's icon. A schedule belongs to no system, and the
  // connect step already names the system in its title.
  const isOfSystem =
    state.step === "pick-type" || (state.step === "configure" && state.triggerKind.type !== "schedule");
  let title: ReactNode;
  if (state.step === "configure") {
    const kind = getTriggerKindLabel(state.triggerKind, schema);
    // An `editingTriggerId` is what tells changing a trigger from adding one.
    title = state.editingTriggerId ? `Edit ${kind.toLowerCase()} trigger` : kind;
    // Put in front last, so the system's name keeps its capitals while the kind is lowercased for
    // "Edit … trigger".
    if (isOfSystem) title = `${label} · ${title}`;
  } else if (state.step === "connect") {
    title = `Connect ${label}`;
  } else {
    title = label;
  }

  // Going back is offered only while adding. For an existing trigger the button stays hidden even
  // if `canGoBack` is true.
  return (
    <div className="flex min-w-0 items-center gap-2">
      {state.step === "configure" && state.canGoBack && !state.editingTriggerId && (
        <IconButton
          label="Back"
          size="iconXs"
          analyticsId="trigger-dialog-back"
          analyticsCategory="agent-triggers"
          className="-ml-1"
          onClick={onBack}
        >
          <Icon name="IconChevronLeft" />
        </IconButton>
      )}
      {isOfSystem && (
        <span aria-hidden className="flex">
          <TriggerSystemIcon systemKey={state.systemKey} />
        </span>
      )}
      <h2 className="min-w-0 truncate font-semibold text-lg">{title}</h2>
    </div>
  );
}

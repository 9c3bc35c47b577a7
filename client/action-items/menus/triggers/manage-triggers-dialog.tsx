/*
 * Shows a dialog in which the channels and triggers of a proposed automation are listed, added,
 * edited and removed. ManageTriggersDialog keeps a working copy of both lists and the step that is
 * open. Without a step it shows TriggerLists, with one the TriggerDialogSteps, and both write into
 * the copy through `change`. The request hears nothing of this until `close` turns the copy back
 * into the form it came in.
 */
import { type RefObject, useEffect, useRef, useState } from "react";
import type { AppEvents } from "@/client/core/api/app-events";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogTitle } from "@/client/kit/overlays/dialog";
import {
  addingFrom,
  addingSchedule,
  connecting,
  editingChannels,
  editingTrigger,
  getTriggerDialogSize,
  type TriggerDialogState,
} from "@/client/things/automation/triggers/dialog-state";
import { TriggerRowList } from "@/client/things/automation/triggers/list/trigger-row-list";
import { TriggerDialogSteps } from "@/client/things/automation/triggers/trigger-dialog-steps";
import { TriggerSystemPicker } from "@/client/things/automation/triggers/trigger-system-picker";
import { type ListedTriggers, toListedChannels, toListedTriggers, toProposedTriggers } from "./trigger-lists";

type TriggersRequest = AppEvents["open-agent-trigger-dialog"];

const CATEGORY = "agent-triggers";
/** Stands for the automation, which isn't there yet. */
const LOCAL_ID = "blueprint_local-action-item-trigger-dialog";

interface ManageTriggersDialogProps {
  /**
   * Compared by identity: another object starts the dialog afresh, even if it holds the same
   * lists.
   */
  readonly request: TriggersRequest;
  readonly open: boolean;
  /**
   * Tells the parent to set `open` to false. The result doesn't come this way, but through the
   * request's own onChange.
   */
  readonly onClose: () => void;
}

/** Sets what starts a proposed automation. Whoever asked gets the lists as they stand when the dialog closes. */
export function ManageTriggersDialog({ request, open, onClose }: ManageTriggersDialogProps) {
  // The request from which the lists below were made.
  const [asked, setAsked] = useState(request);
  const [lists, setLists] = useState(() => listsOf(request));
  // Undefined while the lists themselves are shown.
  const [step, setStep] = useState<TriggerDialogState>();
  // The dialog stays mounted between requests, so its state has to be replaced by hand. Setting it
  // while rendering lets React start over before anything is drawn; an effect would first show the
  // former request's lists. Closing keeps the same request, so the lists stay as they are while
  // the dialog fades.
  if (asked !== request) {
    setAsked(request);
    setLists(listsOf(request));
    setStep(undefined);
  }
  const popup = useRef<HTMLDivElement>(null);
  useFocusKept(popup, step);
  // Replaces just the lists it is given: `{ channels: [] }` leaves the triggers alone. Working
  // from the current state lets two changes in a row both count.
  const change = (changes: Partial<ListedTriggers>) => setLists((current) => ({ ...current, ...changes }));
  // Hands over the lists even if nothing was changed. What was begun in a step but not saved isn't
  // in them, and so is dropped.
  const close = () => {
    onClose();
    request.onChange(toProposedTriggers(lists));
  };
  // Configuring without the id of a trigger means a new one, so the title says "Add trigger", as
  // it does for the other steps.
  const isEditing = step?.step === "configure" && step.editingTriggerId !== undefined;
  // Escape in the middle of a step and the Done button both end in `close`, so either way the
  // lists are handed over.
  return (
    <Dialog open={open} onOpenChange={(isOpen) => !isOpen && close()}>
      <DialogContent
        ref={popup}
        showCloseButton={!step}
        className={step ? getTriggerDialogSize(step) : "max-w-[42rem]"}
      >
        <DialogTitle className={step && "sr-only"}>
          {step ? (isEditing ? "Edit trigger" : "Add trigger") : "Manage triggers"}
        </DialogTitle>
        {step ? (
          // The address of its own mailbox follows from the automation's canvas: there is none to show yet.
          <TriggerDialogSteps
            state={step}
            onStateChange={setStep}
            blueprint={{ id: LOCAL_ID, ...lists }}
            onSaveChannels={async (channels) => change({ channels: toListedChannels(channels) })}
            onSaveTriggers={async (triggers) => change({ triggers: toListedTriggers(triggers) })}
          />
        ) : (
          <TriggerLists lists={lists} onChange={change} onStep={setStep} onDone={close} />
        )}
      </DialogContent>
    </Dialog>
  );
}

/** Each step takes the control away that led to it: the keys go on in the dialog. */
function useFocusKept(popup: RefObject<HTMLElement | null>, step: TriggerDialogState | undefined): void {
  // Begins with the step of the first render, so the effect does nothing on mounting and leaves
  // the focus alone until the step changes.
  const shownStep = useRef(step);
  useEffect(() => {
    if (shownStep.current === step) return undefined;
    shownStep.current = step;
    // A menu that led here still gives back the focus first.
    const frame = requestAnimationFrame(() => {
      // A step may have put the focus into one of its own fields already; it stays there.
      const hasFocus = popup.current?.contains(document.activeElement);
      if (!hasFocus) popup.current?.focus();
    });
    // If the step changes again before the frame comes, the newer effect takes over.
    return () => cancelAnimationFrame(frame);
  }, [popup, step]);
}

interface TriggerListsProps {
  readonly lists: ListedTriggers;
  /**
   * A list that is left out stays as it is.
   */
  readonly onChange: (changes: Partial<ListedTriggers>) => void;
  readonly onStep: (step: TriggerDialogState) => void;
  readonly onDone: () => void;
}

function TriggerLists({ lists: { channels, triggers }, onChange, onStep, onDone }: TriggerListsProps) {
  const addButton = useRef<HTMLElement>(null);
  // The ids decide what goes. A channel's id is that of its origin, so if "beta" is listed twice
  // with different trigger words, one click removes both entries.
  const remove = (changes: Partial<ListedTriggers>) => {
    // The row takes the button away that has the focus.
    addButton.current?.focus();
    onChange(changes);
  };
  // The rows get the triggers split by type, but removing filters the whole list. Filtering just
  // the schedules would lose the event triggers.
  return (
    <>
      <TriggerRowList
        channels={channels}
        scheduleTriggers={triggers.filter((trigger) => trigger.type === "rrule")}
        eventTriggers={triggers.filter((trigger) => trigger.type === "event")}
        onEditChannel={(type) => onStep(editingChannels(type))}
        onEditSchedule={(trigger) => onStep(editingTrigger(trigger))}
        onEditEvent={(trigger) => onStep(editingTrigger(trigger))}
        onRemoveChannel={(id) => remove({ channels: channels.filter((channel) => channel.id !== id) })}
        onRemoveTrigger={(id) => remove({ triggers: triggers.filter((trigger) => trigger.id !== id) })}
      />
      <div className="flex items-center justify-between">
        <TriggerSystemPicker
          onSystemSelected={(system) =>
            onStep(typeof system === "string" ? addingFrom(system) : addingSchedule())
          }
          onDisconnectedSystemSelected={(systemKey) => onStep(connecting(systemKey))}
        >
          <Button
            ref={addButton}
            variant="ghost"
            size="compact"
            className="-ml-2 font-normal"
            analyticsId="add-trigger"
            analyticsCategory={CATEGORY}
          >
            <Icon name="IconPlusSmall" />
            Add Trigger
          </Button>
        </TriggerSystemPicker>
        <Button
          size="compact"
          analyticsId="close-trigger-dialog"
          analyticsCategory={CATEGORY}
          onClick={onDone}
        >
          Done
        </Button>
      </div>
    </>
  );
}

/**
 * Triggers without an id get one here. This runs once for a request and not with each render, so
 * that the ids by which rows are edited and removed hold still.
 */
function listsOf({ value: { channels, triggers } }: TriggersRequest): ListedTriggers {
  return { channels: toListedChannels(channels), triggers: toListedTriggers(triggers) };
}

/*
 * Lists the channels and triggers that start an automation and, unless read-only, lets them be
 * added, changed and removed. Row actions and the system picker set one dialog state, which the
 * triggers dialog shows; removals skip the dialog and go straight to the change functions. With
 * nothing set up yet, two large tiles stand in for the list. The component also looks after
 * keyboard focus when the element that held it disappears.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { AutomationsTemplatesDialog } from "@/client/automations/create/automations-templates-dialog";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import type { AutomationCanvas } from "@/client/things/automation/automation-canvas";
import {
  addingFrom,
  addingSchedule,
  connecting,
  editingChannels,
  editingTrigger,
  type TriggerDialogState,
} from "@/client/things/automation/triggers/dialog-state";
import { TriggerRowList } from "@/client/things/automation/triggers/list/trigger-row-list";
import { TriggerSystemPicker } from "@/client/things/automation/triggers/trigger-system-picker";
import { AgentTriggersDialog } from "./agent-triggers-dialog";
import { TriggerStartTile } from "./trigger-start-tile";
import { useTriggerChanges } from "./use-trigger-changes";

interface AutomationTriggersListProps {
  readonly canvas: AutomationCanvas;
  readonly readOnly?: boolean;
}

/** When an automation runs: its triggers, to read or to set. */
export function AutomationTriggersList({ canvas, readOnly = false }: AutomationTriggersListProps) {
  const { id, prompt_blueprint: blueprint } = canvas;
  const { channels = [], triggers = [] } = blueprint;
  // Undefined while no trigger is being added or changed.
  const [dialog, setDialog] = useState<TriggerDialogState>();
  const [isBrowsing, setIsBrowsing] = useState(false);
  const changes = useTriggerChanges(id, blueprint);
  // Channels and triggers count together: no channels and one trigger is already a list, not the
  // empty state.
  const isEmpty = channels.length + triggers.length === 0;
  // Held by the tile or the button, whichever is shown, so the focus code needn't know which.
  const addButton = useRef<HTMLElement>(null);
  // A ref, because setting it needn't render: it only waits for the render in which the row goes.
  const hasRemoved = useRef(false);

  // A trigger takes the button away that removed it, and those of a template the tile that led to it. What is left to
  // do is to add another one.
  const hasTakenTemplate = isBrowsing && !isEmpty;
  // Runs after each commit, as the row may go some renders after the click. The browser moves
  // focus to the body when the focused element is removed, so focus elsewhere means the button is
  // still there or the user has moved on, and nothing is taken from them.
  useLayoutEffect(() => {
    if (!(hasRemoved.current || hasTakenTemplate) || document.activeElement !== document.body) return;
    hasRemoved.current = false;
    addButton.current?.focus();
  });
  // The removal isn't awaited; the effect above acts once the row has gone.
  const remove = (removal: Promise<unknown>) => {
    hasRemoved.current = true;
    void removal;
  };

  const rows = (
    <TriggerRowList
      channels={channels}
      scheduleTriggers={triggers.filter((trigger) => trigger.type === "rrule")}
      eventTriggers={triggers.filter((trigger) => trigger.type === "event")}
      isOn={blueprint.enabled}
      readOnly={readOnly}
      onEditChannel={(type) => setDialog(editingChannels(type))}
      onEditSchedule={(trigger) => setDialog(editingTrigger(trigger))}
      onEditEvent={(trigger) => setDialog(editingTrigger(trigger))}
      onRemoveChannel={(channelId) => remove(changes.removeChannel(channelId))}
      onRemoveTrigger={(triggerId) => remove(changes.removeTrigger(triggerId))}
    />
  );
  // Comes after the hooks, which must run in the same order in each render. Readers get the rows
  // without picker or dialogs.
  if (readOnly) return rows;

  // A system given as a string starts a trigger from that system, and anything else starts a
  // schedule. One that isn't connected yet opens the dialog at the connect step.
  const picker = (
    <TriggerSystemPicker
      onSystemSelected={(system) =>
        setDialog(typeof system === "string" ? addingFrom(system) : addingSchedule())
      }
      onDisconnectedSystemSelected={(systemKey) => setDialog(connecting(systemKey))}
    >
      {isEmpty ? (
        <TriggerStartTile
          ref={addButton}
          type="trigger"
          icon="IconThunder"
          title="Add Trigger"
          description="When should this run?"
        />
      ) : (
        <Button
          ref={addButton}
          variant="ghost"
          size="compact"
          className="-ml-2 font-normal"
          analyticsId="add-trigger"
          analyticsCategory="agent-triggers"
        >
          <Icon name="IconPlusSmall" />
          Add Trigger
        </Button>
      )}
    </TriggerSystemPicker>
  );
  // The triggers dialog sits outside the choice between tiles and list, so it stays mounted when
  // the first trigger is saved and the tiles give way to rows.
  return (
    <div className="flex flex-col items-start gap-2">
      <AgentTriggersDialog
        state={dialog}
        onStateChange={setDialog}
        blueprint={blueprint}
        canvasId={id}
        changes={changes}
      />
      {isEmpty ? (
        <div className="flex w-full flex-wrap gap-3">
          {picker}
          {/* What was installed keeps the instructions of its listing. */}
          {!canvas.source_template_canvas_id && (
            <AutomationsTemplatesDialog
              isOpen={isBrowsing}
              setIsOpen={setIsBrowsing}
              canvasId={id}
              customTrigger={
                <TriggerStartTile
                  type="template"
                  icon="IconFlashcards"
                  title="Browse templates"
                  description="Start from a template"
                />
              }
            />
          )}
        </div>
      ) : (
        <>
          {rows}
          {picker}
        </>
      )}
    </div>
  );
}

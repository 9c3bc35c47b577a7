/*
 * Lets a user set the filters of one event type and saves them as a trigger. The schema supplies
 * the filter definitions, while the blueprint supplies the trigger being edited, if there is one.
 * Both meet in local state, which the filter inputs change one key at a time. On submit the
 * trigger is put into the full list of the automation's triggers and that list is handed to the
 * caller for saving. Submitting stays disabled while the schema loads or a required filter is
 * unset.
 */
import { useState } from "react";
import type { EventTrigger } from "@/api/types";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { getAutomationIngressEmail } from "@/client/things/automation/ingress-email";
import { TriggerStepFooter } from "@/client/things/automation/trigger-step-footer";
import type { TriggerWriteStepProps } from "@/client/things/automation/trigger-steps";
import { toTriggerWriteList, upsertTrigger } from "@/client/things/automation/trigger-writes";
import { useEventTriggerSchema } from "@/client/things/automation/use-event-trigger-schema";
import { CopyableValue } from "./copyable-value";
import { EventTriggerFilterInput } from "./event-filter-input";
import { areRequiredFiltersSet, findEventType, withFilter } from "./event-filters";

interface EventTriggerEditorProps extends TriggerWriteStepProps {
  readonly eventType: string;
  readonly canvasId?: string | undefined;
}

/** Sets which events of one type start the automation, and shows where they are sent to. */
export function EventTriggerEditor({
  eventType,
  editingTriggerId,
  blueprint: { triggers = [] },
  canvasId,
  onClose,
  onSaveTriggers,
  isPending,
}: EventTriggerEditorProps) {
  // Undefined when a new trigger is added, and also when the id belongs to a trigger of another
  // type.
  const edited = triggers.find(
    (trigger): trigger is EventTrigger => trigger.type === "event" && trigger.id === editingTriggerId,
  );
  const schema = useEventTriggerSchema();
  const definition = findEventType(schema.data?.data, eventType);
  const definitions = definition?.filters ?? [];
  // Seeded on the first render only, so a later change to the blueprint does not overwrite what
  // the user has entered. Showing another trigger needs a remount, which TriggerDialogSteps gets
  // from its `key`.
  const [filters, setFilters] = useState(edited?.filters ?? {});
  // Key of the one filter whose search is open. A filter that reports closing clears it only while
  // it still holds that filter's key, so a late close from one filter cannot shut another that has
  // just opened.
  const [openFilter, setOpenFilter] = useState<string>();
  // An address stored on the edited trigger wins over the one the schema gives for the event type.
  const webhookUrl =
    eventType === "webhook.received" ? (edited?.data?.url ?? definition?.data?.url) : undefined;
  const mailAddress =
    eventType === "ingress_email.received" ? getAutomationIngressEmail(canvasId, edited) : undefined;

  const save = async () => {
    // Without any filter the `filters` key is left out altogether instead of being sent as an
    // empty object.
    const trigger = {
      type: "event",
      event_type: eventType,
      ...(Object.keys(filters).length > 0 && { filters }),
      ...(definition?.data && { data: definition.data }),
    } as const;
    try {
      // When a colleague has removed it meanwhile, what was set up here begins anew.
      await onSaveTriggers(upsertTrigger(toTriggerWriteList(triggers), trigger, edited?.id));
      // Reached only once saving has succeeded. A failure skips it, so the editor stays open with
      // the filters as they were set.
      onClose();
    } catch (error) {
      showErrorToast(error, "Failed to save event trigger");
    }
  };

  const hasNothingToSet = definitions.length === 0 && !webhookUrl && !mailAddress;
  return (
    <>
      <div className="flex flex-col gap-5">
        {webhookUrl && <CopyableValue label="Webhook URL" value={webhookUrl} />}
        {mailAddress && <CopyableValue label="Email Address" value={mailAddress} />}
        {definitions.length > 0 && (
          <h3 className="font-medium text-secondary-foreground text-sm">
            {definitions.some(({ required }) => required)
              ? "Configure filters"
              : "Configure optional filters"}
          </h3>
        )}
        {definitions.map((filter) => (
          <EventTriggerFilterInput
            key={filter.key}
            filter={filter}
            value={filters[filter.key]}
            onChange={(value) => setFilters((current) => withFilter(current, filter.key, value))}
            isSearchOpen={openFilter === filter.key}
            onSearchOpenChange={(open) =>
              setOpenFilter((current) => (open ? filter.key : current === filter.key ? undefined : current))
            }
          />
        ))}
        {schema.isLoading && <Skeleton className="h-16" />}
        {!schema.isLoading && hasNothingToSet && (
          <p className="text-secondary-foreground text-sm">
            No additional configuration needed. Click save to create this trigger.
          </p>
        )}
      </div>
      <TriggerStepFooter
        submitLabel="Done"
        onCancel={onClose}
        onSubmit={save}
        isPending={isPending}
        disabled={schema.isLoading || !areRequiredFiltersSet(definitions, filters)}
      />
    </>
  );
}

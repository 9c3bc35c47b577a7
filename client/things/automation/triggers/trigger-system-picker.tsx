/*
 * Offers a dropdown with Schedule first and then the systems built from the channel types and
 * event systems. Choosing an entry only reports it to the caller, which decides on the next step.
 * Connected and unconnected systems go to different callbacks, so the caller need not look up the
 * connection again.
 */
import type { ReactElement } from "react";
import { Badge } from "@/client/kit/basics/badge";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";
import { SCHEDULE_KEY } from "./dialog-state";
import { TriggerSystemIcon } from "./trigger-system-icon";
import { buildTriggerSystems } from "./trigger-systems";
import { useTriggerSources } from "./use-trigger-sources";

const CATEGORY = "agent-triggers";

interface TriggerSystemPickerProps {
  /**
   * Receives a system's key as a string, or an object for the schedule, which is no system and has
   * no connection to check.
   */
  readonly onSystemSelected: (system: string | { readonly type: "schedule" }) => void;
  /**
   * Called instead of `onSystemSelected`, not in addition to it.
   */
  readonly onDisconnectedSystemSelected: (systemKey: string) => void;
  /** The button that opens the list. */
  readonly children: ReactElement;
}

/** Where a new trigger comes from: time, or one of the systems around. */
export function TriggerSystemPicker({
  onSystemSelected,
  onDisconnectedSystemSelected,
  children,
}: TriggerSystemPickerProps) {
  // The caller's own element is rendered as the trigger, and `nativeButton` goes with it, so
  // `children` should draw a real button.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        analyticsId="open-system-picker"
        analyticsCategory={CATEGORY}
        nativeButton
        render={children}
      />
      <DropdownMenuContent align="start" className="w-64">
        <SystemItems {...{ onSystemSelected, onDisconnectedSystemSelected }} />
      </DropdownMenuContent>
    </DropdownMenu>
  );
}

function SystemItems({
  onSystemSelected,
  onDisconnectedSystemSelected,
}: Omit<TriggerSystemPickerProps, "children">) {
  const { channelTypes, eventSystems, isLoading } = useTriggerSources();
  // Schedule waits for the sources as well, so the list appears in one go and does not grow under
  // the pointer.
  if (isLoading) {
    return (
      <>
        <Skeleton className="m-1 h-6" />
        <Skeleton className="m-1 h-6" />
      </>
    );
  }
  // Schedule is listed even when there are no systems at all. A system's key serves as its React
  // key and in its analytics id, for example `pick-system-slack`, so keys must be unique in the
  // list. An unconnected system stays clickable and carries a badge, as choosing it leads to the
  // other callback.
  return (
    <>
      <DropdownMenuItem
        analyticsId="pick-system-schedule"
        analyticsCategory={CATEGORY}
        onClick={() => onSystemSelected({ type: "schedule" })}
      >
        <TriggerSystemIcon systemKey={SCHEDULE_KEY} />
        Schedule
      </DropdownMenuItem>
      {buildTriggerSystems(channelTypes, eventSystems).map(({ key, label, connected }) => (
        <DropdownMenuItem
          key={key}
          analyticsId={`pick-system-${key}`}
          analyticsCategory={CATEGORY}
          textValue={label}
          onClick={() => (connected ? onSystemSelected(key) : onDisconnectedSystemSelected(key))}
        >
          <span aria-hidden className="flex">
            <TriggerSystemIcon systemKey={key} />
          </span>
          <span className="min-w-0 flex-1 truncate">{label}</span>
          {!connected && (
            <Badge variant="outline" size="sm">
              Not connected
            </Badge>
          )}
        </DropdownMenuItem>
      ))}
    </>
  );
}

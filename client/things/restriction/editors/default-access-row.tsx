/*
 * Draws the row for the default access, with a summary of the systems that follow it and a select
 * to change it. Below stands `AddSystemPicker`, through which a system leaves the default and gets
 * an override. Both work from `availableSystems`, but the summary shows just those that
 * `followsDefaultAccess` accepts. The row holds no state, and its main job beyond layout is to
 * work out which lock applies to which control.
 */
import type { AccessLevel, AccessLevelKey, RestrictionSystemSchema } from "@/api/types";
import { followsDefaultAccess } from "@/client/things/restriction/policy/access-levels";
import { AccessLevelSelect, type LockProps } from "./access-level-select";
import { AddSystemPicker } from "./add-system-picker";
import { type OfferedLevel, selectedAccess } from "./row-levels";
import { SystemsSummary } from "./systems-summary";

interface DefaultAccessRowProps extends LockProps {
  /** Those without an override, in the order shown. */
  readonly availableSystems: readonly RestrictionSystemSchema[];
  readonly defaultAccessLevels: readonly OfferedLevel[];
  readonly defaultAccess: AccessLevel;
  readonly onDefaultAccessChange: (level: AccessLevelKey) => void;
  readonly onAddSystem: (system: RestrictionSystemSchema) => void;
  /** Locks the default access alone. */
  readonly defaultAccessDisabled?: boolean;
  /**
   * Shown only when the row as a whole isn't disabled: the general reason comes first.
   */
  readonly defaultAccessDisabledTooltip?: string | null;
}

/** The first row of an editor: what holds for all systems without an override. */
export function DefaultAccessRow({
  availableSystems,
  defaultAccessLevels,
  defaultAccess,
  onDefaultAccessChange,
  onAddSystem,
  disabled = false,
  disabledTooltip,
  openingLock,
  defaultAccessDisabled = false,
  defaultAccessDisabledTooltip,
}: DefaultAccessRowProps) {
  // Having no override isn't enough to be listed as a follower. The picker below still gets all
  // the available systems, so one that is missing from the summary can be given an override.
  const followers = availableSystems.filter((system) => followsDefaultAccess(system, defaultAccess));
  // The select and the add button are locked separately. With `defaultAccessDisabled` alone, the
  // select is shut with its own reason and systems can still be added. With `openingLock` alone,
  // the add button is shut and shows that text. `disabled` shuts both, and its tooltip wins. The
  // add button is left out once no system is available.
  return (
    <div className="flex flex-col items-start gap-1 py-3">
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for the fields of a form. */}
      <div
        role="group"
        aria-label="Default access"
        className="flex min-h-7 w-full min-w-0 items-center gap-3"
      >
        <div className="flex min-w-0 flex-1">
          <SystemsSummary systems={followers} disabled={disabled} />
        </div>
        <AccessLevelSelect
          {...selectedAccess(defaultAccess)}
          accessLevels={defaultAccessLevels}
          onChange={onDefaultAccessChange}
          disabled={disabled || defaultAccessDisabled}
          disabledTooltip={disabled ? disabledTooltip : defaultAccessDisabledTooltip}
        />
      </div>
      {availableSystems.length > 0 && (
        <AddSystemPicker
          systems={availableSystems}
          onAddSystem={onAddSystem}
          disabled={disabled || Boolean(openingLock)}
          disabledTooltip={disabled ? disabledTooltip : openingLock}
        />
      )}
    </div>
  );
}

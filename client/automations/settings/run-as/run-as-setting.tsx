/*
 * Takes the run-as user and the creator from the canvas and hands the same pair to the summary,
 * the notice and the control, so that they can't disagree. A read-only page gets a plain label
 * with a lock and its reason, without the notice; otherwise the menu is shown. Nothing is drawn
 * without a session user.
 */
import {
  type AutomationSettingProps,
  AutomationSettingRow,
} from "@/client/automations/settings/automation-setting";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { DisabledReason } from "@/client/kit/tooltips/disabled-reason";
import { RunAsMenu } from "./run-as-menu";
import { RunAsLabel, RunAsNotice, RunAsSummary } from "./run-as-texts";

/** Chooses whose identity and connections an automation's runs use. */
export function RunAsSetting({ canvas, readOnly = false, readOnlyMessage }: AutomationSettingProps) {
  const { user } = useSession();
  if (!user) return null;
  // A missing run-as user becomes null, the value that means the invoker.
  const runAs = { runAsUser: canvas.prompt_blueprint.run_as_user ?? null, creator: canvas.creator };
  return (
    <AutomationSettingRow
      title="Run as"
      description={<RunAsSummary {...runAs} />}
      below={!readOnly && <RunAsNotice {...runAs} />}
    >
      {readOnly ? (
        <DisabledReason reason={readOnlyMessage}>
          <span className="flex h-6 min-w-0 items-center gap-1.5 px-1.5 text-secondary-foreground text-sm">
            <RunAsLabel {...runAs} currentUserId={user.id} />
            <Icon name="IconLock" size={14} className="shrink-0" />
          </span>
        </DisabledReason>
      ) : (
        <RunAsMenu {...runAs} canvasId={canvas.id} currentUserId={user.id} />
      )}
    </AutomationSettingRow>
  );
}

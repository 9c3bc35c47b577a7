import { Spinner } from "@/client/kit/feedback/spinner";
import type { PendingSkillInstall } from "@/client/things/skill/use-skill-bulk-actions";

/** A package on its way, before its skill is in the lists. */
export function PendingSkillInstallRow({ name }: Pick<PendingSkillInstall, "name">) {
  return (
    <div role="status" className="flex min-w-0 items-center gap-2 text-secondary-foreground text-sm">
      <Spinner aria-label={undefined} />
      <span className="truncate">Installing {name}…</span>
    </div>
  );
}

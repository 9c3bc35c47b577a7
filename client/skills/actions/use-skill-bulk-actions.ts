/*
 * Installs several skills with one request each and keeps the set of ids still in progress, so
 * that views can mark them. One failed request does not stop the others.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Canvas } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { refreshSkillLists } from "@/client/skills/model/refresh-skill-lists";

/** Changes which skills the user has, several at once. */
export function useSkillBulkActions() {
  const queryClient = useQueryClient();
  const { mutateAsync: install } = useApiMutation("post", "/skills/{canvas_id}/install");
  const [installingSkillIds, setInstallingSkillIds] = useState<ReadonlySet<string>>(new Set());

  return {
    /** Those whose own installation is under way. */
    installingSkillIds,
    async installSkills(skills: readonly Canvas[]): Promise<void> {
      // Only an explicit `false` counts as not installed, so a skill without the field is skipped,
      // as is one that is installed by force.
      const ids = skills
        .filter(({ installed, force_installed }) => installed === false && force_installed !== true)
        .map(({ id }) => id);
      if (ids.length === 0) return;
      setInstallingSkillIds((current) => new Set([...current, ...ids]));
      try {
        // Waits for every request, whatever its outcome. With three skills and one rejection, one
        // error toast appears and then "2 skills installed".
        const results = await Promise.allSettled(
          ids.map((canvas_id) => install({ params: { path: { canvas_id } } })),
        );
        for (const result of results) {
          if (result.status === "rejected") showErrorToast(result.reason);
        }
        const count = results.filter(({ status }) => status === "fulfilled").length;
        if (count === 0) return;
        await refreshSkillLists(queryClient);
        toastSuccess(count === 1 ? "Skill installed" : `${count} skills installed`);
      } finally {
        // Runs after failures and the early return too. Only this call's ids are removed from the
        // current set, so other skills stay marked.
        setInstallingSkillIds((current) => new Set([...current].filter((id) => !ids.includes(id))));
      }
    },
  };
}

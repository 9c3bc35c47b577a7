import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { SkillInstallSource } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { getErrorMessage } from "@/client/core/api/api-error";
import { toastError, toastSuccess } from "@/client/kit/feedback/toasts";
import { refreshSkillLists } from "./refresh-skill-lists";

interface SkillImportOptions {
  readonly successMessage?: string;
}

/** Brings skills into the workspace from elsewhere, and tells how it went. */
export function useSkillImport() {
  const queryClient = useQueryClient();
  const [running, setRunning] = useState(0);
  return {
    /** For the imports of this view only. */
    isPending: running > 0,
    /** Answers whether the service took the skill; it never fails. */
    async importSkill(
      source: SkillInstallSource,
      { successMessage = "Skill installed" }: SkillImportOptions = {},
    ): Promise<boolean> {
      setRunning((count) => count + 1);
      try {
        await sendSkillImport(source);
        await refreshSkillLists(queryClient);
        toastSuccess(successMessage);
        return true;
      } catch (error) {
        // The reason may quote the skill, which anybody may have written: it is shown as it stands, not as markdown.
        toastError(getErrorMessage(error));
        return false;
      } finally {
        setRunning((count) => count - 1);
      }
    },
  };
}

export async function sendSkillImport(source: SkillInstallSource): Promise<void> {
  const { error } = await apiClient.POST("/skills/install", { body: source });
  if (error) throw error;
}

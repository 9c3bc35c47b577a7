import type { QueryClient } from "@tanstack/react-query";
import type { Canvas } from "@/api/types";
import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { toastSuccess } from "@/client/kit/feedback/toasts";
import { refreshSkillLists } from "./refresh-skill-lists";

// What an admin has installed for everybody is left alone by what people do for themselves.

/** Gives the user those of the skills that they don't have yet. */
export function installSkills(queryClient: QueryClient, skills: readonly Canvas[]): Promise<void> {
  return changeSkills(queryClient, skills.filter(canInstall), {
    change: ({ id }) =>
      apiClient.POST("/skills/{canvas_id}/install", { params: { path: { canvas_id: id } } }),
    done: "installed",
  });
}

/** Only a skill that is known to be missing: records of some lists don't say. */
export function canInstall({ installed, force_installed }: Canvas): boolean {
  return installed === false && force_installed !== true;
}

/** Takes from the user those of the skills that they have. */
export function uninstallSkills(queryClient: QueryClient, skills: readonly Canvas[]): Promise<void> {
  const own = skills.filter(({ installed, force_installed }) => installed !== false && !force_installed);
  return changeSkills(queryClient, own, {
    change: ({ id }) =>
      apiClient.DELETE("/skills/{canvas_id}/install", { params: { path: { canvas_id: id } } }),
    done: "uninstalled",
  });
}

/** Installs skills for everybody who can open them, or ends that. Admins only. */
export function setSkillsForceInstall(
  queryClient: QueryClient,
  skills: readonly Canvas[],
  on: boolean,
): Promise<void> {
  const others = skills.filter(({ force_installed = false }) => force_installed !== on);
  return changeSkills(queryClient, others, {
    change: ({ id }) => sendForceInstall(id, on),
    done: on ? "installed for all users" : "removed for all users",
  });
}

/** The same for one skill. A failure is the caller's to show. */
export async function setSkillForceInstall(
  queryClient: QueryClient,
  skillId: string,
  on: boolean,
): Promise<void> {
  const { error } = await sendForceInstall(skillId, on);
  if (error) throw error;
  await refreshSkillLists(queryClient);
  toastSuccess(on ? "Installed for all users" : "Removed for all users");
}

function sendForceInstall(skillId: string, on: boolean) {
  return apiClient.POST("/canvas/{canvas_id}/admin_update", {
    params: { path: { canvas_id: skillId } },
    body: { force_installed: on },
  });
}

interface SkillChange {
  readonly change: (skill: Canvas) => Promise<{ readonly error?: unknown }>;
  /** What the skills are afterwards, in a sentence. */
  readonly done: string;
}

/** All at once; one that fails is told of and doesn't stop the others. */
async function changeSkills(
  queryClient: QueryClient,
  skills: readonly Canvas[],
  { change, done }: SkillChange,
): Promise<void> {
  const results = await Promise.allSettled(
    skills.map(async (skill) => {
      const { error } = await change(skill);
      if (error) throw error;
    }),
  );
  for (const result of results) {
    if (result.status === "rejected") showErrorToast(result.reason);
  }
  const count = results.filter(({ status }) => status === "fulfilled").length;
  if (count === 0) return;
  await refreshSkillLists(queryClient);
  toastSuccess(count === 1 ? `Skill ${done}` : `${count} skills ${done}`);
}

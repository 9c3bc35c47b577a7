/*
 * Finds out whether a skill can be brought up to date from the GitHub folder that it came from.
 * `sourceOfSkill` looks up the canvas at the level of permission that the caller names, then the
 * folder; `syncStatus` compares the two without reading the store again.
 */
import type { ExternalOrigin, PermissionLevel, SkillSyncStatus } from "@/api/types";
import { notFound } from "../contract/service-error";
import type { CanvasRecord } from "../records/canvases";
import type { Person } from "../records/people";
import { memberCanvasFor } from "../rights/canvases-and-folders";
import type { Store } from "../store/store";
import { type GithubFolder, githubFolders, parseFolderAddress } from "./github-folders";

interface SkillSource {
  readonly skill: CanvasRecord;
  readonly origin: ExternalOrigin | undefined;
  /** What it can be synced with, as long as that still stands there. */
  readonly folder: GithubFolder | undefined;
}

/** Where a skill came from, for somebody who may do that much with it. */
export function sourceOfSkill(
  store: Store,
  person: Person,
  canvasId: string,
  needed: PermissionLevel,
): SkillSource {
  const skill = memberCanvasFor(store, person, canvasId, needed, "source");
  if (skill.canvas_type !== "skill") throw notFound("Skill");
  // Only the first origin counts; `readSource` gives a skill just one.
  const origin = skill.external_origins?.[0];
  const address = origin?.type === "github_repo_folder" && origin.origin_url;
  // A folder that is gone gives undefined here, where `githubFolderAt` would throw, so the skill's
  // status can still be told.
  const folder = address ? githubFolders(store).get(parseFolderAddress(address).id) : undefined;
  return { skill, origin, folder };
}

export function syncStatus({ skill, origin, folder }: SkillSource): SkillSyncStatus {
  // With "a1" stored and the folder at "b2", both flags are true. Without a folder both are false.
  // A skill with a folder but no stored commit counts as outdated.
  return {
    is_syncable: folder !== undefined,
    update_available: folder !== undefined && folder.commit !== skill.source_commit,
    source_type: origin?.type ?? null,
    source_url: origin?.origin_url ?? null,
  };
}

import type { ActionItemType } from "@/api/types";
import { automationChange } from "./automation-changes";
import { canvasCreation, canvasEdit, canvasMove } from "./canvas-changes";
import type { ChangeHere } from "./change-here";
import { folderChange } from "./folder-changes";
import { automationRun, runFollowUp, runStart } from "./run-changes";
import { skillCreation, skillDeletion, skillInstallation, skillUpdate } from "./skill-changes";
import { wikiClaimsDeletion, wikiClaimsMove, wikiClaimsUpsert } from "./wiki-changes";

/** The changes of the workspace itself, a line for each kind. */
export const changesHere: Partial<Readonly<Record<ActionItemType, ChangeHere>>> = {
  canvas_create: canvasCreation,
  canvas_edit: canvasEdit,
  canvas_move: canvasMove,
  folder_upsert: folderChange,
  agent_upsert: automationChange,
  automation_run: automationRun,
  run_start: runStart,
  run_follow_up: runFollowUp,
  skill_create: skillCreation,
  skill_update: skillUpdate,
  skill_delete: skillDeletion,
  skill_install_github: skillInstallation,
  wiki_claims_upsert: wikiClaimsUpsert,
  wiki_claims_move: wikiClaimsMove,
  wiki_claims_delete: wikiClaimsDeletion,
};

import { ServiceError } from "../contract/service-error";
import { builtinSkills } from "../records/builtin-skills";
import { canvasAnswer } from "../records/canvas-answers";
import { readGithubSkill, readSource } from "../skills/read-source";
import { addSkill, replaceSkill } from "../skills/store-skill";
import { sourceOfSkill, syncStatus } from "../skills/sync";
import { operations } from "./operations";

export const skills = operations({
  listBuiltinSkills: () => ({
    data: builtinSkills.map(({ text: _, ...skill }) => ({ ...skill, files: [{ path: "SKILL.md" }] })),
  }),

  async importSkill({ user, body, service }) {
    const { skill, origin } = await readSource(service, user, body);
    return { data: canvasAnswer(service, user, addSkill(service, user, skill, origin)) };
  },

  getSkillSyncStatus: ({ user, path, store }) => ({
    data: syncStatus(sourceOfSkill(store, user, path.canvas_id, "viewer")),
  }),

  syncSkill({ user, path, store, service }) {
    const { skill, folder } = sourceOfSkill(store, user, path.canvas_id, "editor");
    if (!folder)
      throw new ServiceError(422, "This skill has no source any more that it could be synced with");
    replaceSkill(service, user, skill, readGithubSkill(folder), folder.commit);
    return { data: null };
  },
});

/*
 * Connects the API's skill operations to the modules that read, store, install and sync skills.
 * The handlers hold little logic: they pass on the user, so that rights are checked further in,
 * and wrap the result as data. Imports and syncs both read the source in full before they store
 * anything.
 */
import { notFound, ServiceError } from "../contract/service-error";
import { builtinSkillAnswer, builtinSkillFile, builtinSkills } from "../records/builtin-skills";
import { canvasAnswer } from "../records/canvas-answers";
import { installFor } from "../skills/installed-skills";
import { readGithubSkill, readSource } from "../skills/read-source";
import { skillCatalog } from "../skills/skill-catalog";
import { searchDirectory } from "../skills/skill-directory";
import { addSkill, replaceSkill } from "../skills/store-skill";
import { sourceOfSkill, syncStatus } from "../skills/sync";
import { operations } from "./operations";

export const skills = operations({
  listBuiltinSkills: ({ service }) => ({
    data: builtinSkills.map((skill) => builtinSkillAnswer(skill, service.address)),
  }),

  getBuiltinSkillFile({ path }) {
    const file = builtinSkillFile(path.skill_dir, path.file_path);
    if (!file) throw notFound("File");
    return { data: file };
  },

  getSkillCatalog: ({ user, store }) => ({ data: skillCatalog(store, user) }),

  searchSkillDirectory: ({ user, query, store }) => ({ data: searchDirectory(store, user, query) }),

  installSkill({ user, path, store }) {
    // The last argument tells installing from uninstalling, so both operations share one path.
    installFor(store, user, path.canvas_id, true);
    return { data: null };
  },

  uninstallSkill({ user, path, store }) {
    installFor(store, user, path.canvas_id, false);
    return { data: null };
  },

  async importSkill({ user, body, service }) {
    // If the source can't be read this rejects, and no skill is added.
    const { skill, origin } = await readSource(service, user, body);
    return { data: canvasAnswer(service, user, addSkill(service, user, skill, origin)) };
  },

  // Seeing the status takes the viewer level, while syncing below takes the editor level.
  getSkillSyncStatus: ({ user, path, store }) => ({
    data: syncStatus(sourceOfSkill(store, user, path.canvas_id, "viewer")),
  }),

  syncSkill({ user, path, store, service }) {
    const { skill, folder } = sourceOfSkill(store, user, path.canvas_id, "editor");
    if (!folder)
      throw new ServiceError(422, "This skill has no source any more that it could be synced with");
    // The folder is read before replaceSkill is called, so a faulty source throws while the skill
    // is still untouched. The commit comes from the same folder as the text.
    replaceSkill(service, user, skill, readGithubSkill(folder), folder.commit);
    return { data: null };
  },
});

/*
 * Hands the model the instructions of a skill, or one of the files that belong to it. A skill
 * comes either from a canvas, whose files are attachments, or with its own files by name, and the
 * helpers here tell the two apart by `source`. Both ways begin with the skills that the asker can
 * use, so a file can't be reached without its skill.
 */
import { z } from "zod";
import { notFound } from "../../contract/service-error";
import { attachmentsOf } from "../../records/canvas-attachments";
import { fileFor } from "../../rights/files";
import { countSkillUse } from "../../skills/installed-skills";
import { type UsableSkill, usableSkills } from "../../skills/usable-skills";
import { excerpt, FROM_LINE } from "./excerpt";
import { readWords } from "./read-file";
import { defineTool, type ToolAnswer, type ToolCall } from "./tool";

export const skillLoad = defineTool({
  name: "skill_load",
  description:
    "Tells how a kind of work is done here. Load a skill before you begin with what it describes, and work by it. Reads the files of a skill, too.",
  input: z.object({
    name: z.string().min(1).describe("The skill's name, as your instructions list it"),
    file: z.string().optional().describe("One of its files instead of its text, by the name given there"),
    from_line: FROM_LINE,
  }),
  changes: "nothing",
  async run({ name, file, from_line }, call) {
    const skill = findSkill(call, name);
    // Returns before the counting and the report: reading a file is a part of using the skill, not
    // another use.
    if (file) return readSkillFile(call, skill, file, from_line);
    // The count is kept by canvas, so skills that bring their own files have none.
    if ("canvas" in skill.source) countSkillUse(call.service.store, skill.source.canvas.id, call.asker);
    call.turn.report({ type: "skill_activated", tool_use_id: call.id, resource_name: skill.name });
    const files = namesOf(call, skill);
    const more = files.length > 0 ? `\nIts files, which this tool reads: ${files.join(", ")}` : "";
    // Not marked as material: the assistant is to work by these words. The file names stand
    // outside the excerpt, so they are told wherever it starts.
    return { output: `<skill>\n${excerpt(skill.text, from_line)}\n</skill>${more}` };
  },
});

/**
 * A skill that exists but isn't usable for the asker gives the same answer as one that doesn't
 * exist.
 */
function findSkill({ service, asker }: ToolCall, name: string): UsableSkill {
  const wanted = name.trim().toLowerCase();
  const skill = usableSkills(service.store, asker).find((each) => each.name.toLowerCase() === wanted);
  if (!skill) throw notFound("Skill");
  return skill;
}

function namesOf({ service }: ToolCall, { source }: UsableSkill): string[] {
  if ("files" in source) return Object.keys(source.files);
  // Attachments without a file are left out, since there would be nothing to read.
  return attachmentsOf(service.store, source.canvas.id).flatMap(({ name, file_id }) => (file_id ? name : []));
}

async function readSkillFile(
  call: ToolCall,
  { source }: UsableSkill,
  name: string,
  fromLine?: number,
): Promise<ToolAnswer> {
  if ("files" in source) {
    // Without this, a name such as “toString” would find what every object inherits.
    if (!Object.hasOwn(source.files, name)) throw notFound("File");
    return { output: excerpt(source.files[name] ?? "", fromLine) };
  }
  const { store } = call.service;
  // Compared letter by letter, unlike the skill's name: the model gets the exact file names when
  // it loads the skill.
  const attached = attachmentsOf(store, source.canvas.id).find((each) => each.name === name);
  return readWords(call, fileFor(store, call.asker, attached?.file_id ?? ""), fromLine);
}

import type { ServiceContext } from "../../context";
import { builtinSkills } from "../../records/builtin-skills";
import { canvases } from "../../records/canvases";
import type { StoredBlock } from "../../records/chat-log";
import { feedItemFor } from "../../records/feed-items";
import type { Person } from "../../records/people";
import { skillText } from "../../records/skills";
import { canOpen, isMember } from "../../rights/levels";
import { digest } from "../../sessions/secrets";
import { excerpt } from "../tools/excerpt";
import { asMaterial } from "../tools/material";

/**
 * Who attached something, and for whom the assistant works now. Both must be able to open it: else one of them would
 * read, by way of the assistant, what only the other one may.
 */
export type Readers = readonly (Person | undefined)[];

type Attached = Extract<StoredBlock, { type: "skill" | "feed_item" | "action_item" }>;

/** The text behind something attached to a message, as a part of what its writer says. */
export function attachedText(service: ServiceContext, block: Attached, readers: Readers): string {
  if (block.type === "feed_item") return feedItemText(service, block.feed_item_id, readers);
  if (block.type === "action_item") return proposalText(service, block.action_item_id, readers);
  const { canvas_id, skill_name: name } = block;
  const text = canvas_id
    ? installedSkill(service, canvas_id, readers)
    : builtinSkills.find((skill) => skill.name === name)?.text;
  if (text === undefined) return `[The skill “${name}” can't be opened here]`;
  return `Use the skill “${name}” for this:\n<skill>\n${excerpt(text)}\n</skill>`;
}

function installedSkill(service: ServiceContext, id: string, readers: Readers): string | undefined {
  const canvas = canvases(service.store).get(id);
  if (canvas?.canvas_type !== "skill") return undefined;
  if (!readers.every((reader) => reader && canOpen(service.store, reader, canvas))) return undefined;
  return skillText(service.readCanvas(id) ?? canvas);
}

function feedItemText({ store }: ServiceContext, id: string, readers: Readers): string {
  try {
    const items = readers.map((reader) => reader && feedItemFor(store, reader, id));
    const [item] = items;
    if (item && items.every(Boolean)) return `[What Korvel found: ${item.headline}]\n${item.body}`;
  } catch {
    // It is another person's, or gone.
  }
  return "[Something that Korvel found, which can't be opened here]";
}

function proposalText({ store, readActionItem }: ServiceContext, id: string, readers: Readers): string {
  const { canvas_id, item } = readActionItem(id) ?? {};
  const canvas = canvases(store).get(canvas_id ?? "");
  if (!item || !canvas || !readers.every((reader) => reader && isMember(store, reader, canvas))) {
    return "[A proposed change, which can't be opened here]";
  }
  const state = item.result ? `${item.result.status} already` : "nobody has decided on it yet";
  const text = excerpt(JSON.stringify(item.action, null, 2));
  return `[About the proposed change with the id ${id}, ${state}:]\n${asMaterial("proposal", text, digest(text))}`;
}

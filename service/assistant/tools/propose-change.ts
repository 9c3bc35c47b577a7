import { z } from "zod";
import { buildActionItemNode } from "@/client/action-items/cards/build-action-item";
import { actionItemsSchema } from "@/client/editor/schema/document-schema";
import { createId } from "@/shared/identifiers";
import { newItem, titleOf } from "../../action-items/new-item";
import { saveItem } from "../../action-items/save-item";
import { defineTool } from "./tool";

const TYPES = [
  "issue_create",
  "issue_update",
  "issue_comment",
  "linear_customer_request_upsert",
  "linear_document_create",
  "linear_document_update",
  "linear_initiative_create",
  "linear_initiative_update",
  "linear_project_update",
  "linear_project_update_post",
  "linear_project_upsert",
  "google_workspace_apply_change",
  "mcp_apply_change",
] as const;

const FIELDS = `What the change says. Texts are markdown, dates are like 2027-01-31, people go by their e-mail addresses. Leave out what you don't know.
- issue_create and issue_update: title, description, team_with_properties {team_key, state, labels}, project {id, name, url}, priority (urgent, high, medium, low or no_priority), assigned_to, due_date. An update also needs issue_reference, the issue as it is now: identifier, url and the same fields.
- issue_comment: issue_reference {identifier, title, url}, comment.
- linear_customer_request_upsert: customer {id, name, url}, issue_or_project {id, title, url}, body, important.
- linear_document_create: title, content, project {id, name, url}. linear_document_update: document {title, url}, title, content.
- linear_initiative_create: name, description, content, owner_email, target_date. linear_initiative_update: the same, and initiative {name, url}.
- linear_project_upsert: name, description, content, team_keys, priority, lead_email, start_date, target_date, member_emails, labels. linear_project_update: project {name, url}, name, description, content. linear_project_update_post: project {name, url}, body, health (on_track, at_risk or off_track).
- google_workspace_apply_change and mcp_apply_change: ref (the document's address), ref_label (its name), instructions, diff_from (the text now), diff_to (the text wanted), and system_name or mcp_server_name.`;

export const proposeChange = defineTool({
  name: "propose_change",
  description:
    "Proposes a change in another system, such as a new Linear issue. It stands as a card, on which people change what they like and then accept or reject it: nothing happens before. Use it whenever something is to be made or changed there.",
  input: z.object({
    type: z.enum(TYPES),
    fields: z.record(z.string(), z.unknown()).describe(FIELDS),
    place: z
      .enum(["canvas", "chat"])
      .optional()
      .describe(
        "Where the card stands: under the canvas, or in the chat when the change belongs to what is being said. Without it under the canvas.",
      ),
  }),
  changes: "canvas",
  async run({ type, fields: { type: _, ...fields }, place = "canvas" }, { service, chat }) {
    const now = new Date(service.clock.now()).toISOString();
    const proposal = newItem(createId("action_item"), { type, ...fields }, now);
    const item = place === "chat" ? { ...proposal, display_location: place } : proposal;
    try {
      buildActionItemNode(actionItemsSchema, item).check();
    } catch (error) {
      return { output: `No card can show these fields, so nothing was proposed: ${error}`, isError: true };
    }
    saveItem(service, { id: item.id, canvas_id: chat.canvas_id, chat_id: chat.id, item });
    return {
      output: `“${titleOf(item.action)}” is proposed. People find it ${place === "chat" ? "in the chat" : "under the canvas"} and decide on it there.`,
    };
  },
});

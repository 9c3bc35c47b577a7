/*
 * Turns what the model wants done into a card that waits for people, or changes a card that still
 * waits. The fields are prepared first, which may take time; then the right to write is checked
 * again and an earlier proposal is looked up. From both comes one complete action, and the card
 * must pass the document's schema before the item is stored. An unknown, decided or differently
 * typed proposal ends the call by a thrown error, while fields that no card can show come back as
 * an answer.
 */
import { z } from "zod";
import { buildActionItemNode } from "@/shared/action-items/cards/build-action-item";
import { actionItemsSchema } from "@/shared/document/schema/document-schema";
import { createId } from "@/shared/identifiers";
import { isBeingDecided } from "../../action-items/decisions";
import { newItem, titleOf } from "../../action-items/new-item";
import { completeProposal, prepareProposal } from "../../action-items/proposals/complete-proposal";
import { FIELDS_OF_PROPOSALS, proposedTypes } from "../../action-items/proposals/proposal-fields";
import { proposeItem } from "../../action-items/save-item";
import type { ServiceContext } from "../../context";
import { notFound, ServiceError } from "../../contract/service-error";
import type { ActionItemRecord } from "../../records/action-items";
import type { ChatRecord } from "../../records/chats";
import { showFilesNamedIn } from "../../rights/show-files";
import { checkMayStillWrite, defineTool } from "./tool";

export const proposeChange = defineTool({
  name: "propose_change",
  description:
    "Proposes a change in this workspace or in another system, such as a new folder, an e-mail or a Linear issue. It stands as a card, on which people change what they like and then accept or reject it: nothing happens before. Use it whenever something is to be made or changed in another system, and here when people want to decide on it first.",
  input: z.object({
    type: z.enum(proposedTypes),
    fields: z.record(z.string(), z.unknown()).describe(FIELDS_OF_PROPOSALS),
    place: z
      .enum(["canvas", "chat"])
      .optional()
      .describe(
        "Where the card stands: under the canvas, or in the chat when the change belongs to what is being said. Without it under the canvas.",
      ),
    proposal_id: z
      .string()
      .optional()
      .describe(
        "To change a proposal that nobody has decided on yet: its id. Its other fields stay as they are, also what people wrote in them.",
      ),
  }),
  changes: "canvas",
  // A `type` among the fields is dropped, so that only the one checked against `proposedTypes`
  // counts.
  async run({ type, fields: { type: _, ...fields }, place, proposal_id }, call) {
    const { service, chat, asker } = call;
    const { store } = service;
    await prepareProposal(service, fields);
    // Must come after the wait above. Nothing from here to `proposeItem` awaits, so neither the
    // right to write nor the earlier proposal can change in between.
    checkMayStillWrite(call);
    const earlier = proposal_id === undefined ? undefined : openProposal(service, chat, proposal_id, type);
    // Later spreads win: an earlier action with title “A” and text “B”, given only the title “C”,
    // becomes “C” with “B”. The merge goes one level deep, so a nested value is replaced as a
    // whole.
    const action = completeProposal({ service, person: asker }, { ...earlier?.item.action, ...fields, type });
    const now = service.clock.iso();
    const proposal = newItem(earlier?.id ?? createId("action_item"), action, now);
    // Without a place an earlier card in the chat still counts as being there; a new one counts as
    // under the canvas.
    const isInChat = (place ?? earlier?.item.display_location) === "chat";
    const item = { ...earlier?.item, ...proposal, ...(isInChat && { display_location: "chat" }) };
    // Tried before anything is stored. The error goes back as an answer, so that the model can
    // call again with other fields.
    try {
      buildActionItemNode(actionItemsSchema, item).check();
    } catch (error) {
      return { output: `No card can show these fields, so nothing was proposed: ${error}`, isError: true };
    }
    // Goes over the finished action and not just the new fields, so files named in fields that
    // were kept count too.
    const filePlace = { kind: "action_items", id: chat.canvas_id } as const;
    showFilesNamedIn(store, Buffer.from(JSON.stringify(action)), asker, filePlace);
    // The order matters: a `chat_id` in the earlier record replaces this chat's, while id, canvas
    // and item are always the ones worked out here.
    proposeItem(service, { chat_id: chat.id, ...earlier, id: item.id, canvas_id: chat.canvas_id, item });
    return {
      output: `“${titleOf(item.action)}” is proposed. People find it ${isInChat ? "in the chat" : "under the canvas"} and decide on it there.`,
    };
  },
});

/** A proposal beside the same canvas that still waits for people. */
function openProposal(
  { store, readActionItem }: ServiceContext,
  { canvas_id }: ChatRecord,
  id: string,
  type: string,
): ActionItemRecord {
  const record = readActionItem(id);
  // An unknown id gives no record and so fails here as well, with the same answer as a proposal of
  // another canvas.
  if (record?.canvas_id !== canvas_id) throw notFound("Proposal");
  if (record.item.result || record.item.interaction?.state === "running" || isBeingDecided(store, id)) {
    throw new ServiceError(409, "Somebody has decided on this proposal already");
  }
  // The earlier fields are kept in the merge, so another type would mix the fields of two kinds of
  // change.
  if (record.item.action.type !== type) {
    throw new ServiceError(422, `This proposal is of the type ${record.item.action.type}`);
  }
  return record;
}

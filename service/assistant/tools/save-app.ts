/*
 * Stores an app that the model wrote, either as a new one or over an earlier one that the asker
 * may edit. The right to the earlier app is checked before anything is saved. A new app is also
 * attached to the canvas beside the chat, and the answer holds the link to it.
 */
import { z } from "zod";
import { saveApp as save } from "../../apps/save-app";
import { canvasAttachments } from "../../records/canvas-attachments";
import { appFor } from "../../rights/apps";
import { defineTool, type ToolCall } from "./tool";

/**
 * Counted in characters of the string, not in bytes.
 */
const LARGEST_PAGE = 1_000_000;

/**
 * A name has 1 to 50 characters: a small letter and up to 49 more. The defaults are filled in when
 * the input is checked, so `save` gets every field.
 */
const table = z.object({
  name: z.string().regex(/^[a-z][a-z0-9_]{0,49}$/),
  read_scope: z.enum(["own", "all"]).default("all").describe("Whose rows each person sees"),
  max_rows_per_person: z.int().min(1).max(2_147_483_647).nullable().default(null),
});

export const saveApp = defineTool({
  name: "save_app",
  description: `Builds a small app for the team, or changes one. An app is one HTML page with its own scripts and styles. It runs closed off: no network, no other files, no frames, no form submits, no dialogs, no browser storage. It never loads itself anew: that cuts it off from its data. It keeps its data in tables, by promises of the global korvelData:
- me() and store(); access(table) tells can_read, can_write and closed
- list(table, { cursor, limit, mine }) answers { rows, next_cursor }; a row has id, data, version, and user with full_name
- create(table, data), get(table, rowId), update(table, row, data), remove(table, row)
- save(table, data) creates or replaces the one row of the person who uses the app
People are told by an error's message. At first only the builder has the data: they choose above the app who else does.`,
  input: z.object({
    name: z.string().min(1).max(100),
    app: z.string().optional().describe("The address or id of the app to change; none for a new one"),
    tables: z.array(table).max(20).default([]),
    page: z.string().min(1).max(LARGEST_PAGE).describe("The whole page as HTML"),
  }),
  changes: "other things",
  async run({ app: named, ...content }, call) {
    const { service, asker } = call;
    // Takes the id out of an address; a text without one goes to `appFor` as it stands, which then
    // decides whether there is such an app.
    const [id = named] = /\bapp_\w+/.exec(named ?? "") ?? [];
    const earlier = id ? appFor(service.store, asker, id, "editor") : undefined;
    const app = save(service, asker, content, earlier);
    // Only the attachment touches the canvas, so only it depends on the right to write there:
    // without that right the app is saved all the same. A changed app isn't attached again.
    if (!earlier && call.turn.mayWrite()) attach(call, app);
    const address = `${service.address}/apps/${app.id}`;
    return { output: `It is there. Link to it in your answer: [${app.name}](${address})` };
  },
});

/** Whoever asked for it finds it beside the canvas. */
function attach(
  { service, asker, chat }: ToolCall,
  { id, name, updated_at }: { id: string; name: string; updated_at: string },
) {
  // The id is made from the app's, so the attachment can be found again when only the app is
  // known. Without a `file_id`, the tools that read files pass over it.
  canvasAttachments(service.store).put({
    ...{ id: `attachment_${id}`, canvas_id: chat.canvas_id, file_id: null, name, author_id: asker.id },
    ...{ source: "assistant", version: 1, created_at: updated_at, updated_at },
    thing: { type: "app", app: { id, name } },
  });
}

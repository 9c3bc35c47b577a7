import type { ServiceContext } from "../context";
import { files, removeFile } from "../files/files";
import { endSession, sessions } from "../sessions/sessions";
import type { StoredRecord } from "../store/store";
import { automations } from "./automations";
import { canvases } from "./canvases";
import { chats } from "./chats";
import { folders } from "./folders";
import { groups } from "./groups";
import { mcpServers } from "./mcp-servers";
import { people } from "./people";
import { removeCanvas } from "./remove-canvas";
import { removeChat } from "./remove-chat";
import { withdrawAccess } from "./withdraw-access";

/** Removes an organisation with everything that it and its people have here, and signs them out. */
export function removeOrganization(service: ServiceContext, id: string): void {
  const { store } = service;
  const isOwn = (record: { readonly organization_id: string }) => record.organization_id === id;
  const own = [people, folders, groups, mcpServers].flatMap((records) => records(store).list().filter(isOwn));
  const owners = new Set([id, ...own.map((record) => record.id)]);
  const ownCanvases = canvases(store).list().filter(isOwn);
  const canvasIds = new Set(ownCanvases.map((canvas) => canvas.id));
  for (const automation of automations(store).list()) {
    if (canvasIds.has(automation.canvas_id)) owners.add(automation.id);
  }
  const ownFiles = files(store).list().filter(isOwn);
  store.transaction(() => {
    // What is open closes when it hears that these are gone. Of the rest nobody has to hear.
    for (const { id: sessionId } of sessions(store).list()) {
      // As it is by now: the end of one may have made the next account of its browser the active one.
      const session = sessions(store).get(sessionId);
      if (session && owners.has(session.user_id)) endSession(service, session);
    }
    for (const canvas of ownCanvases) removeCanvas(store, canvas.id);
    // In canvases of others stays what these could read.
    for (const chat of chats(store).list()) {
      if (owners.has(chat.creator_id) && !chat.is_shared) removeChat(store, chat.id);
    }
    store.erase((record) => isOwnedBy(owners, record));
    withdrawAccess(store, owners);
  });
  // Only once nothing speaks of them any more: a crash leaves bytes behind, never a picture without its file.
  for (const file of ownFiles) removeFile(service, file);
}

/** Fields that tell whose a record is. What is kept by month or by day begins with its organisation. */
const OWNER_FIELDS = ["id", "organization_id", "user_id", "folder_id", "month", "day"];

function isOwnedBy(owners: ReadonlySet<string>, record: StoredRecord): boolean {
  const fields = record as unknown as Readonly<Record<string, unknown>>;
  return OWNER_FIELDS.some((field) => {
    const value = fields[field];
    return typeof value === "string" && owners.has(value.split("/", 1)[0] ?? "");
  });
}

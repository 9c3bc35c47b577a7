import { notFound } from "../contract/service-error";
import type { Person } from "../records/people";
import type { Store } from "../store/store";
import { files, type StoredFile } from "./files";

export function readableFile(store: Store, user: Person, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready" || file.organization_id !== user.organization_id) throw notFound("File");
  return file;
}

/** A stored file that the person uploaded: only such a one becomes a picture or an icon. */
export function ownFile(store: Store, user: Person, id: string): StoredFile {
  const file = files(store).get(id);
  if (file?.status !== "ready" || file.owner_id !== user.id) throw notFound("File");
  return file;
}

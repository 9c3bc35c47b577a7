/*
 * Lists, adds and removes the links and files attached to a folder. Each operation first resolves
 * the folder with the right it needs, viewer to read and editor to change, and then works with the
 * id of the record it got back. Additions and removals each run in a single store transaction, and
 * stored records pass through the same conversion before they are returned.
 */
import type { FolderResource, FolderResourceCreate } from "@/api/types";
import { checkAddress } from "@/shared/address/check-address";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../context";
import { ServiceError } from "../contract/service-error";
import {
  type FolderResourceRecord,
  folderResourceAnswer,
  folderResources as resourcesIn,
  resourcesOf,
} from "../records/folder-resources";
import type { Person } from "../records/people";
import { resourceUrlType } from "../records/resource-url-type";
import { folderFor } from "../rights/canvases-and-folders";
import { fileFor } from "../rights/files";
import { operations } from "./operations";

/** Whoever opens the folder gets them all. */
const MOST_RESOURCES = 1000;

export const folderResources = operations({
  listFolderResources({ user, path, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "viewer");
    return { data: answers(service, resourcesOf(store, folder.id)) };
  },

  createFolderResources({ user, path, body, store, service }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    // Counts what is there plus the whole request before anything is written: with 990 present, 10
    // more pass and 11 are refused together.
    if (resourcesOf(store, folder.id).length + body.length > MOST_RESOURCES) {
      throw new ServiceError(409, `A folder can't have more than ${MOST_RESOURCES} links and files`);
    }
    const added = store.transaction(() =>
      body.map((resource) =>
        resourcesIn(store).put({
          id: createId("folder_resource"),
          folder_id: folder.id,
          name: resource.name.trim(),
          data: storedData(service, user, resource),
        }),
      ),
    );
    return { data: answers(service, added) };
  },

  deleteFolderResources({ user, path, body, store }) {
    const folder = folderFor(store, user, path.folder_id, "editor");
    store.transaction(() => {
      // Walks the folder's own resources instead of the sent ids, so an id that is unknown or
      // belongs to another folder is passed over without an error.
      for (const { id } of resourcesOf(store, folder.id)) {
        if (body.resource_ids.includes(id)) resourcesIn(store).remove(id);
      }
    });
    return { data: null };
  },
});

function answers(service: ServiceContext, resources: readonly FolderResourceRecord[]): FolderResource[] {
  // A resource for which there is no answer is dropped, so the list can be shorter than the
  // records.
  return resources.flatMap((resource) => folderResourceAnswer(service, resource) ?? []);
}

function storedData(
  { store }: ServiceContext,
  user: Person,
  resource: FolderResourceCreate,
): FolderResourceRecord["data"] {
  // Everybody in the folder gets the file: only who can open it themselves may put it there.
  if (resource.type === "file") return { type: "file", file_id: fileFor(store, user, resource.file_id).id };
  const url = withScheme(resource.url.trim());
  if (!checkAddress(url)) {
    throw new ServiceError(422, "This isn't a web address");
  }
  return { type: "url", url, url_type: resourceUrlType(url) };
}

/** People type "example.com/plan" and mean a page. */
function withScheme(address: string): string {
  return /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/.test(address) ? `https://${address}` : address;
}

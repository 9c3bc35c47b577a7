/*
 * Fills the page of one folder: an icon and a description, four links and a file. The file is
 * stored first, because the resource that shows it needs its id; the folder and its resources are
 * then written in one transaction.
 */
import type { ServiceContext } from "../context";
import { newFile, storeFile } from "../files/files";
import { type FolderResourceRecord, folderResources } from "../records/folder-resources";
import { folders } from "../records/folders";
import { NORTHWIND } from "./northwind";

/**
 * The folder isn't created here. Its record is patched, so it should have been sown before.
 */
const FOLDER = "folder_research";

const CONSENT = `We write down what you tell us, and nobody outside Northwind reads it.

You can ask us to delete it at any time.
`;

/**
 * Name, url and kind of each link. The kind's type is taken from the url variant of
 * FolderResourceRecord, so a kind that the record doesn't know fails to compile.
 */
const LINKS: [string, string, Extract<FolderResourceRecord["data"], { type: "url" }>["url_type"]][] = [
  ["#research", "https://northwind.slack.example/archives/research", "slack_channel"],
  ["Interview boards", "https://design.northwind.example/file/interviews", "figma_file"],
  ["", "https://issues.northwind.example/project/findings", "linear_project"],
  ["Who we have spoken to", "https://sheets.northwind.example/interviews", "google_sheet"],
];

/** What the page of a folder shows beside its canvases. */
export function seedFolderPages(service: ServiceContext): void {
  const { store } = service;
  const file = newFile(service, {
    organization_id: NORTHWIND,
    owner_id: "user_leila",
    filename: "consent-form.txt",
    content_type: "text/plain",
    size: 0,
  });
  // Sets is_listed to false on a copy of the new record just before it is stored.
  const { id: file_id } = storeFile(service, { ...file, is_listed: false }, CONSENT);
  store.transaction(() => {
    folders(store).patch(FOLDER, {
      icon: "🔭",
      description:
        "What we hear from teams before and during the beta. Findings first, raw notes in Interviews.",
    });
    for (const [index, [name, url, url_type]] of LINKS.entries()) {
      const data = { type: "url", url, url_type } as const;
      // Ids count from 1, so the four links are folder_resource_1 to folder_resource_4. Reordering
      // LINKS gives a link another id.
      folderResources(store).put({ id: `folder_resource_${index + 1}`, folder_id: FOLDER, name, data });
    }
    // Holds the id of the file and no url, unlike the links above. The const assertion keeps
    // "file" a literal, which is what tells the variants of data apart.
    const data = { type: "file", file_id } as const;
    folderResources(store).put({ id: "folder_resource_file", folder_id: FOLDER, name: "", data });
  });
}

import { ServiceError } from "../contract/service-error";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A folder of a sample repository. Its id is the path of its address, such as "northwind/handbook/tree/main/skills". */
export interface GithubFolder extends StoredRecord {
  /** Changes with every change of its files. */
  readonly commit: string;
  /** Texts by their places in the folder. */
  readonly files: Readonly<Record<string, string>>;
}

export const githubFolders = collection<GithubFolder>("github-folders");

const HOSTS = ["github.com", "github.example"];

/** A repository, or a folder in one of its branches. */
const FOLDER = /^[^/]+\/[^/]+(\/tree\/.+)?$/;

interface FolderAddress {
  readonly id: string;
  readonly url: string;
  /** Its owner and its name. */
  readonly repository: string;
}

/** What people typed is only compared with the sample folders' addresses, and never fetched. */
export function parseFolderAddress(typed: string): FolderAddress {
  const url = URL.parse(typed.trim());
  const id = url?.pathname.replace(/^\/+|\/+$/g, "") ?? "";
  if (url?.protocol !== "https:" || !HOSTS.includes(url.host) || !FOLDER.test(id)) {
    throw new ServiceError(
      422,
      "This is no address of a folder on GitHub. It looks like https://github.com/owner/repo/tree/main/path.",
    );
  }
  return { id, url: `${url.origin}/${id}`, repository: id.split("/", 2).join("/") };
}

export function githubFolderAt(store: Store, { id, url }: FolderAddress): GithubFolder {
  const folder = githubFolders(store).get(id);
  if (!folder) throw new ServiceError(404, `No folder was found at ${url}.`);
  return folder;
}

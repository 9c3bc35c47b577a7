/*
 * Runs the folder cache updates against a real QueryClient that is filled by hand, without any
 * request. The tests look at two things: the names in the list of all folders, which show what was
 * written straight into the cache, and the invalidated flag, which shows what is left to be read
 * again.
 */
import { QueryClient } from "@tanstack/react-query";
import { expect, test } from "vitest";
import type { Folder } from "@/api/types";
import { apiInfiniteQueryOptions } from "@/client/core/api/queries";
import { allFoldersQueryOptions, folderQueryOptions } from "@/client/core/queries/folders";
import { syncChangedFolders, syncFolderCaches, syncFolderList } from "./sync-folder-list";

const folder = (id: string, more: Partial<Folder> = {}): Folder => ({
  id,
  name: id,
  parent_id: null,
  ...more,
});
const PRODUCT = folder("product");
/**
 * Lies in PRODUCT, which gives PRODUCT a sub-folder. Without it a changed place or access would
 * not make the list of all folders old.
 */
const RESEARCH = folder("research", { parent_id: "product" });
const PAGE_INFO = { has_next_page: false, end_cursor: null };
/**
 * Another query on the same path as the list of all folders, but with its own key, so the tests
 * can tell whether one is invalidated without the other.
 */
const PAGED = apiInfiniteQueryOptions("get", "/folders", { params: { query: { size: 50 } } }).queryKey;

/**
 * With null the list of all folders is left out of the cache, while the single folder and the
 * paged query are there in either case.
 */
function cachesWith(folders: Folder[] | null) {
  const client = new QueryClient();
  if (folders) client.setQueryData(allFoldersQueryOptions.queryKey, { data: folders, page_info: PAGE_INFO });
  client.setQueryData(folderQueryOptions("product").queryKey, { data: PRODUCT });
  client.setQueryData(PAGED, { pages: [], pageParams: [] });
  return {
    client,
    names: () => client.getQueryData(allFoldersQueryOptions.queryKey)?.data.map(({ name }) => name),
    // The flag is set as soon as a query is invalidated, so the tests can read it without waiting.
    // Nothing observes these queries, hence nothing is fetched again.
    isOld: (queryKey: readonly unknown[]) => client.getQueryState(queryKey)?.isInvalidated,
  };
}

test.each<[string, Folder | null, Folder | null, string[]]>([
  [
    "a new folder, or one from beyond the list, comes first",
    null,
    folder("beta"),
    ["beta", "product", "research"],
  ],
  ["a renamed one keeps its place", PRODUCT, { ...PRODUCT, name: "Things" }, ["Things", "research"]],
  ["an unknown one isn't added by a change", folder("beta"), folder("beta"), ["product", "research"]],
  ["a deleted one goes", PRODUCT, null, ["research"]],
])("%s", (_, before, after, expected) => {
  const { client, names } = cachesWith([PRODUCT, RESEARCH]);
  syncFolderList(client, before, after);
  expect(names()).toEqual(expected);
});

test("a list that nobody has read stays unread, and a deleted folder can't be read from the cache", () => {
  const { client, names } = cachesWith(null);
  syncFolderList(client, PRODUCT, null);
  expect(names()).toBeUndefined();
  expect(client.getQueryData(folderQueryOptions("product").queryKey)).toBeUndefined();
});

// The name alone leaves parent and permissions equal, so the full list stays valid. An empty
// permission list differs from a missing one and counts as other access. A deletion makes the list
// old without a look at sub-folders.
test.each<[string, Folder | null, boolean]>([
  ["a new name", { ...PRODUCT, name: "Things" }, false],
  ["another place", { ...PRODUCT, parent_id: "people" }, true],
  ["other access", { ...PRODUCT, permissions: [] }, true],
  ["a deletion", null, true],
])(
  "%s is shown by the folders page, and by sub-folders where it reaches them",
  (_, after, reachesSubFolders) => {
    const { client, isOld } = cachesWith([PRODUCT, RESEARCH]);
    syncFolderCaches(client, PRODUCT, after);
    expect(isOld(PAGED)).toBe(true);
    expect(isOld(allFoldersQueryOptions.queryKey)).toBe(reachesSubFolders);
  },
);

// The list holds June and April and has a further page. May is newer than April, the last one, and
// goes in before it. March is older than the last and is left out. June, moved into April, now
// lies a level deeper than the last one and drops out.
test.each<[string, Folder, string[]]>([
  [
    "a shared one comes where it will stay",
    folder("may", { created_at: "2026-05-01" }),
    ["june", "may", "april"],
  ],
  [
    "one from beyond the first page stays there",
    folder("march", { created_at: "2026-03-01" }),
    ["june", "april"],
  ],
  ["one that was moved leaves its old place", folder("june", { parent_id: "april" }), ["april"]],
])("of folders that others change, %s", (_, changed, expected) => {
  // The list is set anew below because cachesWith says that there is no further page, and these
  // cases depend on there being one.
  const { client, names } = cachesWith([]);
  client.setQueryData(allFoldersQueryOptions.queryKey, {
    data: [folder("june", { created_at: "2026-06-01" }), folder("april", { created_at: "2026-04-01" })],
    page_info: { has_next_page: true, end_cursor: "april" },
  });
  syncChangedFolders(client, [changed]);
  expect(names()).toEqual(expected);
});

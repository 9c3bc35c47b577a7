/*
 * Takes the folder picker through one course in a browser, against a faked folder service: list,
 * search, choose, failed search, back to no folder. The steps build on each other, as the rows
 * found for "res" are those that the failed search has to leave in place.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { Folder } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { FolderPickerList } from "./folder-picker-list";

/**
 * The id doubles as the name, so a row's text tells which folder it is.
 */
const folder = (id: string, parent_id: string | null = null): Folder => ({ id, name: id, parent_id });
const FOLDERS = [folder("Product"), folder("Research", "Product"), folder("People")];

/**
 * Holds the value that the controlled list needs and prints it in an `output`, whose role is
 * "status", for the test to read.
 */
function Picker({ excluded }: { readonly excluded?: string[] }) {
  const [value, setValue] = useState<string | null>("People");
  return (
    <>
      <FolderPickerList
        value={value}
        onValueChange={setValue}
        excludedFolderIds={new Set(excluded)}
        analyticsIdPrefix="test"
        analyticsCategory="test"
      />
      <output>{value ?? "top level"}</output>
    </>
  );
}

/**
 * The text stands in the label around each radio button, not in the button itself.
 */
const rows = () =>
  page
    .getByRole("radio")
    .elements()
    .map((row) => row.closest("label")?.textContent);

test("a folder is found by name, also beyond the list of all folders, and chosen", async () => {
  fakeService({
    "GET /folders": ({ url }: Request) => {
      // The full list and the search share one path; only the `query` parameter tells them apart.
      const query = new URL(url).searchParams.get("query");
      if (query === "broken") return refuse(500);
      return Response.json({ data: query ? [folder("Research", "Product"), folder("Resale")] : FOLDERS });
    },
  });
  await openView(<Picker excluded={["People"]} />);
  // "People" is missing since it is excluded, though it is the value at the start.
  await expect.poll(rows).toEqual(["No folder", "Product", "Research"]);

  const search = page.getByRole("searchbox", { name: "Search folders" });
  await search.fill("res");
  // "Product" doesn't match but stays as the parent of "Research". "Resale" isn't in the full list
  // and comes from the search alone.
  await expect.poll(rows).toEqual(["No folder", "Product", "Research", "Resale"]);
  await page.getByText("Resale").click();
  // "Resale" is also the text of a row, so the role narrows the match to the printed value.
  await expect.element(page.getByRole("status").and(page.getByText("Resale"))).toBeVisible();

  await search.fill("broken");
  await expect.element(page.getByRole("img", { name: "Searching" })).not.toBeInTheDocument();
  // An answer that fails brings no data, so `useFolderSearch` goes on showing its last matches.
  expect(rows()).toEqual(["No folder", "Product", "Research", "Resale"]);

  await page.getByText("No folder").click();
  await expect.element(page.getByText("top level")).toBeVisible();
});

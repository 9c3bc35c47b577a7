/*
 * Runs the admin bar and its dialogs in a browser against a fake service, and checks both what is
 * shown and what is sent. Each test opens the bar through one helper, whose defaults describe
 * somebody who owns the app and its store. Tests then swap single answers of the service to refuse
 * a change or to hold a response back. The later ones control the order in which responses arrive,
 * since that is where stale data could overwrite a newer change.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type {
  AppDataStore,
  AppPermissions,
  DataStore,
  DataStoreTable,
  PermissionGrant,
  PermissionLevel,
} from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { makeGrant } from "@/client/things/sharing/model/grants";
import { AppAdminBar } from "./app-admin-bar";

/**
 * The id doubles as the full name, so "Ben" can be looked up on the page and compared in a request
 * body alike.
 */
const user = (id: string, permission_level: PermissionLevel) =>
  makeGrant({ grantee_type: "user", grantee_user: { id, full_name: id }, permission_level });

/**
 * The limit of 3 is what the tests expect as "3 rows per person" and as the value of the text
 * field.
 */
const trips: DataStoreTable = {
  ...{ id: "trips", store_id: "store", name: "Trips", read_scope: "own" },
  ...{ max_rows_per_person: 3, closed_at: null },
};

interface Options {
  readonly appLevel?: PermissionLevel;
  /** Null for none. */
  readonly storeLevel?: PermissionLevel | null;
  readonly dataStore?: AppDataStore | null;
  readonly appName?: string;
  readonly editors?: readonly string[];
}

/**
 * Sets up the answers before the view opens, as the bar sends its first requests when it is
 * rendered.
 */
async function openBar({
  appLevel = "owner",
  storeLevel = "owner",
  dataStore = { store_id: "store", access: "inherit" },
  appName,
  editors = ["Ben"],
}: Options = {}) {
  // "ana" is the signed-in user, which is why the bar is expected to say "You" for her. Revision 7
  // is the one that the first change of the list has to send.
  const permissions: AppPermissions = {
    ...{ your_level: appLevel, permissions_revision: 7 },
    grantees: [user("ana", "owner"), ...editors.map((id) => user(id, "editor"))],
  };
  // The fallback to "viewer" merely satisfies the type: with a null level the service answers 403
  // and this object isn't sent.
  const store: DataStore = {
    ...{ id: "store", name: "Travel", your_level: storeLevel ?? "viewer", permissions_revision: 4 },
    permissions: [user("ana", "owner"), user("Ben", "viewer")],
  };
  // An answer is either a fixed body or a function that makes the response. The binding has to
  // name this app, or the radio buttons would stay disabled even for the store's owner.
  const service = fakeService({
    "GET /users/me/pinned-items": { data: [], page_info: { has_next_page: false } },
    "GET /apps/app/permissions": { data: permissions },
    "GET /apps/app": { data: { id: "app", name: "Expenses", data_store: dataStore } },
    "GET /data_stores/store": () => (storeLevel ? Response.json({ data: store }) : refuse(403)),
    "GET /data_stores/store/bindings": { data: [{ id: "binding", app_id: "app", access: "inherit" }] },
    "GET /data_stores/store/tables": { data: [trips] },
  });
  await openView(
    <SidebarProvider>
      <AppAdminBar appId="app" appName={appName} />
    </SidebarProvider>,
    { user: {}, features: { data_stores: true } },
  );
  // Reading a body uses it up, so each request is cloned first. That lets a test poll what was
  // sent and read it again later.
  return {
    service,
    /** What changes sent, in their order. */
    sent: () =>
      Promise.all(
        service.requests.filter(({ method }) => method !== "GET").map((request) => request.clone().json()),
      ),
  };
}

const button = (name: string | RegExp) => page.getByRole("button", { name });

test("the bar says who may change an app and see its data", async () => {
  await openBar({ appName: "Expenses" });
  // The parts sit in neighbouring spans without a space between them, so "can edit" and "Inherits"
  // run together in the text.
  await expect
    .element(button("App permissions"))
    .toHaveTextContent("You and Ben can editInherits data store access");
  await expect
    .element(button("Data store permissions"))
    .toHaveTextContent("TravelYou can edit, Ben can view");
  await expect.element(page.getByRole("link", { name: "Apps" })).toHaveAttribute("href", "/apps");
});

test("viewers of an app get its name and its pin, and nothing to set", async () => {
  const { service } = await openBar({ appLevel: "viewer", appName: "Expenses" });
  await expect.element(page.getByText("Expenses")).toBeVisible();
  await expect.element(button("Pin to sidebar")).toBeVisible();
  // The check after this one is for something absent, and would pass for no reason if the
  // permissions hadn't even been asked for.
  await expect.poll(service.asked).toContain("GET /apps/app/permissions");
  await expect.element(button("App permissions")).not.toBeInTheDocument();
});

test("an app without data has none to give access to", async () => {
  await openBar({ dataStore: null });
  await expect.element(page.getByText("None")).toBeVisible();
  await button("App permissions").click();
  // Makes sure that the dialog stands open before a section is expected to be missing from it.
  await expect.element(page.getByRole("dialog").getByText("Who can edit")).toBeVisible();
  await expect.element(page.getByText("App users")).not.toBeInTheDocument();
});

// Makes the same choice twice: once cancelled at the question, once confirmed but refused by the
// service. Neither may leave the option checked.
test("data is shared with all users of an app only after a question", async () => {
  const { service, sent } = await openBar();
  await button("App permissions").click();
  const choice = page.getByRole("radio", { name: "Can view data", exact: true });
  // The radio buttons become enabled only after the store and then its bindings have answered.
  await expect.element(choice).toBeEnabled();
  await choice.click();
  const question = page.getByRole("alertdialog");
  await expect.element(question).toHaveTextContent("with the app link can read Travel through this app");
  await question.getByRole("button", { name: "Cancel" }).click();
  await expect.element(question).not.toBeInTheDocument();
  await expect.element(choice).not.toBeChecked();
  expect(await sent()).toEqual([]);

  // Set after the cancelled try, which must not reach the service at all.
  service.answers["PATCH /data_stores/store/bindings/binding"] = () => refuse(500, "Not now");
  await choice.click();
  await question.getByRole("button", { name: "Share data" }).click();
  await expect.element(page.getByText("Not now")).toBeVisible();
  // One body for two tries: the cancelled one has still sent nothing, and the refused one was sent
  // once.
  expect(await sent()).toEqual([{ access: "read" }]);
  await expect.element(choice).not.toBeChecked();
});

test("who doesn't own the data store reads its settings", async () => {
  await openBar({ storeLevel: "viewer" });
  await button("Data store permissions").click();
  const dialog = page.getByRole("dialog");
  await expect.element(dialog.getByText("3 rows per person")).toBeVisible();
  await expect.element(dialog.getByRole("switch")).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  // The locator matches whichever dialog is open, so the first has to be gone before the second is
  // opened and examined.
  await expect.element(dialog).not.toBeInTheDocument();
  await button("App permissions").click();
  await expect.element(dialog.getByText("Only data store owners can change this.")).toBeVisible();
  // Shown but disabled: without the bindings, which are read for owners only, there is no id to
  // save under.
  await expect.element(dialog.getByRole("radio", { name: "Can view data", exact: true })).toBeDisabled();
});

test("who has no access to the data store is told so", async () => {
  const { service } = await openBar({ storeLevel: null });
  await expect.element(page.getByText("No access")).toBeVisible();
  await button("App permissions").click();
  await expect
    .element(page.getByRole("dialog").getByText("You don't have access to the data store this app uses."))
    .toBeVisible();
  // A refused store leaves the level unknown, and that must count as not owning it.
  expect(service.asked()).not.toContain("GET /data_stores/store/bindings");
});

// Sends two limits in a row, 2 and then none. The first is refused, and the reading that follows
// it is held back until the second is under way, so that an outdated 3 arrives while the field is
// already empty.
test("a refused limit of rows gives way to the one that holds; an emptied field ends it", async () => {
  const TABLES = "GET /data_stores/store/tables";
  const TRIPS = "PATCH /data_stores/store/tables/trips";
  const { service, sent } = await openBar();
  await button("Data store permissions").click();
  const field = page.getByRole("textbox", { name: "Rows per person in Trips" });
  await expect.element(field).toHaveValue("3");
  // Filled with the resolve functions once the requests come in, so that the test decides when
  // each is answered.
  let answerTables: (answer: Response) => void = () => {};
  let answerUnlimited: (answer: Response) => void = () => {};
  service.answers[TABLES] = () => new Promise((resolve) => (answerTables = resolve));
  service.answers[TRIPS] = () => refuse(409, "Too few rows");
  await field.fill("2");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Too few rows")).toBeVisible();
  // The new reading of the tables is still unanswered here, so the 3 has to return without its
  // help.
  await expect.element(field).toHaveValue("3");

  // What the refusal has read again comes when the next limit stands there.
  service.answers[TRIPS] = () => new Promise((resolve) => (answerUnlimited = resolve));
  await field.fill("");
  await userEvent.keyboard("{Enter}");
  // An emptied field goes out as null, meaning no limit, and not as 0 or as an empty text.
  await expect.poll(sent).toEqual([{ max_rows_per_person: 2 }, { max_rows_per_person: null }]);
  // Delivers the old limit of 3 while the change to null still waits for its answer.
  answerTables(Response.json({ data: [trips] }));
  // Lets the outdated answer be taken in completely before the save is allowed to finish.
  await expect.poll(() => appQueryClient.isFetching()).toBe(0);
  const changed = { ...trips, max_rows_per_person: null };
  // Has to be in place before the save is answered, since a reading that follows it would
  // otherwise be held back as well.
  service.answers[TABLES] = { data: [changed] };
  answerUnlimited(Response.json({ data: changed }));
  await expect.poll(() => appQueryClient.isMutating()).toBe(0);
  // Still empty, so neither the late 3 nor the end of the save has put the old limit back.
  await expect.element(field).toHaveValue("");
});

test("everybody's rows are shown only after a question", async () => {
  const { service, sent } = await openBar();
  service.answers["PATCH /data_stores/store/tables/trips"] = { data: { ...trips, read_scope: "all" } };
  await button("Data store permissions").click();
  await page.getByRole("combobox", { name: "Rows each person sees in Trips" }).click();
  await page.getByRole("option", { name: "All rows" }).click();
  await expect.element(page.getByText("Show everyone's rows in Trips?")).toBeVisible();
  // Picking the option alone sends nothing; the request goes out after the question is confirmed.
  expect(await sent()).toEqual([]);
  await button("Show all rows").click();
  await expect.poll(sent).toEqual([{ read_scope: "all" }]);
});

// Removes two people before the first removal is answered, against a service that accepts a list
// only under its current revision.
test("quick changes of an access list all hold, each under the revision that it was made from", async () => {
  const { service, sent } = await openBar({ editors: ["Ben", "Cem"] });
  let revision = 7;
  let answer = () => {};
  // A gate that keeps answers back until the test has made both changes.
  const areBothMade = new Promise<void>((resolve) => {
    answer = resolve;
  });
  service.answers["PUT /apps/app/permissions"] = async (request: Request) => {
    // Works on a clone, because the body of the original is read again when the test looks at what
    // was sent.
    const { expected_revision, permissions } = await request.clone().json();
    await areBothMade;
    // The first save raises the revision from 7 to 8, so a second one that still carried 7 would
    // be refused with 409.
    if (expected_revision !== revision) return refuse(409, "Somebody else changed this");
    revision += 1;
    // What is sent names people by id alone, so the grants of the answer are built anew from those
    // ids.
    const grantees = permissions.map((entry: PermissionGrant) =>
      user(entry.grantee_user_id ?? "", entry.permission_level ?? "viewer"),
    );
    return Response.json({ data: { your_level: "owner", permissions_revision: revision, grantees } });
  };
  await button("App permissions").click();
  const dialog = page.getByRole("dialog");
  // Ben's row keeps its place while his removal is unanswered, which is why Cem is found at index
  // 1 and not at 0.
  for (const index of [0, 1]) {
    await dialog.getByRole("button", { name: "Editor" }).nth(index).click();
    await page.getByRole("menuitem", { name: "Remove" }).click();
  }
  answer();
  await expect.element(dialog.getByText("Cem")).not.toBeInTheDocument();
  // The second list lacks Ben too, so it builds on the first change instead of bringing him back.
  // Other fields of an entry are ignored by toMatchObject, but the number of entries has to match.
  expect(await sent()).toMatchObject([
    { expected_revision: 7, permissions: [{ grantee_user_id: "ana" }, { grantee_user_id: "Cem" }] },
    { expected_revision: 8, permissions: [{ grantee_user_id: "ana" }] },
  ]);
});

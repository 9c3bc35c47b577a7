/*
 * Opens the groups page in a browser against a fake service, and checks both what people see and
 * what is requested. Each test begins with open(), which lays the test's own answers over a common
 * set and returns the service with a reader for the bodies sent. Answers can be swapped while a
 * test runs, so a refusal can be followed by a success, or an answer held back to look at the
 * state in between.
 */
import { beforeAll, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Group, User } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { GroupsPage } from "./groups-page";

// Vitest waits for the returned promise, so the module is loaded before the first test looks for a
// toast.
beforeAll(() => import("@/client/kit/feedback/toast-stack"));

const mila: User = { id: "mila", full_name: "Mila Novak", email: "mila@northwind.example", type: "user" };
const ben: User = { id: "ben", full_name: "Ben Okafor", email: "ben@northwind.example", type: "user" };

const design: Group = {
  id: "design",
  name: "Design",
  description: "How it looks",
  icon: "IconHeart",
  members_mutable: true,
  member_count: 1,
  member_preview: [mila],
};
/**
 * Differs from design in the two fields that matter to the menu and the form: source locks the
 * texts, and members_mutable takes away Delete.
 */
const synced: Group = {
  ...design,
  id: "berlin",
  name: "Berlin office",
  source: "scim",
  members_mutable: false,
};

/**
 * The cursor is the index of the next row as text: next = 10 gives has_next_page true and
 * end_cursor "10". Without it the page is the last, with false and null.
 */
function pageOf<Row>(data: readonly Row[], next?: number) {
  return { data, page_info: { has_next_page: next !== undefined, end_cursor: next?.toString() ?? null } };
}

/**
 * The answers given come last in the spread and so replace common ones with the same key.
 */
async function open(answers: Record<string, unknown> = {}, role: "admin" | "member" = "admin") {
  const service = fakeService({
    "GET /groups": pageOf([design, synced]),
    "GET /groups/design/members": pageOf([mila]),
    "GET /groups/berlin/members": pageOf([mila]),
    "GET /users": pageOf([ben, mila]),
    ...answers,
  });
  await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <div className="w-full">
          <GroupsPage />
        </div>
      </FeedbackDialogContext>
    </SidebarProvider>,
    { user: { role } },
  );
  // Reads clones, because a request's body can be read only once; the recorded requests stay
  // readable for another call. Bodies come in the order of the requests.
  const bodies = (method: string) =>
    Promise.all(
      service.requests
        .filter((request) => request.method === method)
        .map((request) => request.clone().json()),
    );
  return { service, bodies };
}

/** Holds the answer back until it is given. */
function answerLater(service: ReturnType<typeof fakeService>, request: string) {
  // Set by the time the function below can be called, since a promise runs its executor while it
  // is being constructed.
  let give: (answer: Response) => void;
  const answer = new Promise<Response>((resolve) => {
    give = resolve;
  });
  // Has to be in place before the request is made; one that is already answered isn't affected.
  service.answers[request] = () => answer;
  return (body: object) => give(Response.json(body));
}

const button = (name: string) => page.getByRole("button", { name, exact: true });
const text = (words: string) => page.getByText(words, { exact: true });

/**
 * Waits for the menu before reading it, because elements() takes what is there at that moment.
 * Returns the labels in their order on screen, so tests check the order too.
 */
async function openMenu(group: string): Promise<string[]> {
  await userEvent.click(button(`Actions for ${group}`));
  await expect.element(page.getByRole("menu")).toBeVisible();
  return page
    .getByRole("menuitem")
    .elements()
    .map((item) => item.textContent ?? "");
}

async function choose(group: string, action: string): Promise<void> {
  await openMenu(group);
  await userEvent.click(page.getByRole("menuitem", { name: action, exact: true }));
}

test("everybody sees groups and members, but only admins are offered changes, and none that a directory would undo", async () => {
  await open();
  expect(await openMenu("Design")).toEqual(["Manage members", "Edit restrictions", "Edit", "Delete"]);
  // Closes the first menu, so that the next call reads the items of one menu only.
  await userEvent.keyboard("{Escape}");
  expect(await openMenu("Berlin office")).toEqual(["View members", "Edit restrictions", "Edit"]);
});

test("members of the organisation look at groups without changing them", async () => {
  await open({}, "member");
  expect(await openMenu("Design")).toEqual(["View members", "Edit restrictions"]);
  await userEvent.click(page.getByRole("menuitem", { name: "View members" }));
  const dialog = page.getByRole("dialog");
  await expect.element(dialog.getByText("Mila Novak")).toBeVisible();
  // Design has members_mutable true, so it is the role alone that withholds the field and the
  // remove buttons.
  await expect.element(dialog.getByRole("combobox")).not.toBeInTheDocument();
  await expect.element(dialog.getByRole("button", { name: "Remove Mila Novak" })).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  await expect.element(button("New group")).toBeDisabled();
  await expect.element(page.getByRole("note", { name: "Only admins can create groups" })).toBeVisible();
});

test("pages are turned without asking twice, and a last page that lost its only group gives way", async () => {
  // At ten to a page, 21 groups make pages of 10, 10 and 1, which leaves a last page with a single
  // row to delete.
  const groups = Array.from({ length: 21 }, (_, index) => ({
    ...design,
    id: `group_${index}`,
    name: `Group ${index + 1}`,
  }));
  const { service } = await open({
    "GET /groups"(request: Request) {
      // No cursor means the start. With after = "20" the slice holds only Group 21, and next = 30
      // is past the end, so no further page is announced.
      const start = Number(new URL(request.url).searchParams.get("after") ?? 0);
      const next = start + 10;
      return Response.json(pageOf(groups.slice(start, next), next < groups.length ? next : undefined));
    },
    "DELETE /groups/group_20"() {
      // Takes away Group 21, whose id is group_20. With 20 groups left, the page from 10 gets next
      // = 20, which is no longer below the length, so it becomes the last.
      groups.pop();
      return Response.json({ data: null });
    },
  });
  await expect.element(text("Showing 1–10")).toBeVisible();
  await userEvent.click(button("Next"));
  await expect.element(text("Showing 11–20")).toBeVisible();
  await userEvent.click(button("Next"));
  await expect.element(text("Showing 21–21")).toBeVisible();
  await userEvent.click(button("Previous"));
  await userEvent.click(button("Next"));
  await expect.element(text("Showing 21–21")).toBeVisible();
  // One request for each of the three pages: going back and forward again added none.
  expect(service.requests).toHaveLength(3);

  await choose("Group 21", "Delete");
  await userEvent.click(button("Delete"));
  await expect.element(text("Group deleted")).toBeVisible();
  // The third page has no rows any more, so the second is shown without anybody turning back.
  await expect.element(text("Showing 11–20")).toBeVisible();
  await expect.element(button("Next")).toBeDisabled();
});

test("a group is created once, however often Enter is pressed, and kept in its dialog when that fails", async () => {
  const { service, bodies } = await open({ "POST /groups": () => refuse(409, "That name is taken") });
  await userEvent.click(button("New group"));
  await expect.element(page.getByRole("textbox", { name: "Group name" })).toHaveFocus();
  // A name of spaces can't be saved, so this Enter sends nothing. The two spaces stay in the field
  // and lead the name typed next.
  await userEvent.keyboard("  {Enter}");
  expect(service.asked()).not.toContain("POST /groups");
  await userEvent.keyboard("Launch {Enter}");
  await expect.element(text("That name is taken")).toBeVisible();
  // Only the request is trimmed; the field keeps the text exactly as typed.
  await expect.element(page.getByRole("textbox", { name: "Group name" })).toHaveValue("  Launch ");

  // Held back so that the second Enter falls while the first request is still under way.
  const answer = answerLater(service, "POST /groups");
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(button("Creating…")).toBeDisabled();
  answer({ data: design });
  await expect.element(text("Group created")).toBeVisible();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  const created = { name: "Launch", description: null, icon: null, icon_file_id: null };
  // Two bodies in all: the refused attempt and the one that succeeded. Had the double Enter
  // counted twice, there would be three.
  expect(await bodies("POST")).toEqual([created, created]);
});

test("a change sends only what somebody changed, and of a directory's group the icon alone", async () => {
  const { bodies } = await open({
    "PATCH /groups/design": { data: design },
    "PATCH /groups/berlin": { data: synced },
  });
  await choose("Design", "Edit");
  // Replaces "How it looks" with a space, which is trimmed to nothing and sent as null.
  await userEvent.fill(page.getByRole("textbox", { name: "Description" }), " ");
  await userEvent.click(button("Save"));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();

  await choose("Berlin office", "Edit");
  await expect.element(page.getByRole("textbox", { name: "Group name" })).toBeDisabled();
  await expect.element(button("Save")).toBeDisabled();
  await userEvent.click(button("Set group icon"));
  // Removing the icon counts as a choice, which is what enables Save for a synced group.
  await userEvent.click(button("Remove icon"));
  await userEvent.click(button("Save"));
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  // Design's untouched name and icon are missing from the first body, and Berlin's texts from the
  // second.
  expect(await bodies("PATCH")).toEqual([{ description: null }, { icon: null, icon_file_id: null }]);
});

test("people come and go at once, and a refused change is taken back", async () => {
  const { service, bodies } = await open({
    "POST /groups/design/members": () => refuse(403, "Not you"),
    "DELETE /groups/design/members/mila": () => refuse(500, "Not now"),
  });
  await choose("Design", "Manage members");
  const members = page.getByRole("list", { name: "Members" });
  const field = page.getByPlaceholder("Add a member by name or email...");
  await userEvent.click(field);
  // Who belongs to the group already isn't offered.
  await expect.element(page.getByRole("option", { name: "Ben Okafor" })).toBeVisible();
  // The service returns both Ben and Mila, but Mila is a member already, which leaves one option.
  expect(page.getByRole("option").elements()).toHaveLength(1);
  await userEvent.keyboard("ben{Enter}");
  await expect.element(text("Not you")).toBeVisible();
  await expect.element(members).not.toHaveTextContent("Ben Okafor");
  // The search text is back after the refusal, so Enter alone can try again.
  await expect.element(field).toHaveValue("ben");

  const answer = answerLater(service, "POST /groups/design/members");
  await userEvent.click(field);
  await userEvent.keyboard("{Enter}");
  // The answer is still held back here, so Ben is shown before the service has agreed.
  await expect.element(members).toHaveTextContent("Ben Okafor");
  await expect.element(field).toHaveValue("");
  // Changed before the answer is released, so that a list read again after it includes Ben.
  service.answers["GET /groups/design/members"] = pageOf([mila, ben]);
  answer({ data: null });
  expect(await bodies("POST")).toEqual([{ user_id: "ben" }, { user_id: "ben" }]);

  await userEvent.click(button("Remove Mila Novak"));
  await expect.element(text("Not now")).toBeVisible();
  // The refusal leaves Mila in the list, and her button can be pressed again below.
  await expect.element(members).toHaveTextContent("Mila Novak");
  service.answers["DELETE /groups/design/members/mila"] = { data: null };
  service.answers["GET /groups/design/members"] = pageOf([ben]);
  await userEvent.click(button("Remove Mila Novak"));
  await expect.element(text("Member removed")).toBeVisible();
  await expect.element(members).not.toHaveTextContent("Mila Novak");
  // The button that was pressed has gone with its row, so the focus moves to the one that remains.
  await expect.element(button("Remove Ben Okafor")).toHaveFocus();
});

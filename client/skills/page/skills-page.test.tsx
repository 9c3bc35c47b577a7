/*
 * Runs the skills page in a browser against a fake service. Each test starts with openSkills,
 * which sets the skills and the answers, then acts through roles and visible names. To change what
 * a later request gets, a test replaces an entry of fake.answers or changes an object that a
 * handler still holds.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas, CanvasPermission, SkillSyncStatus } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SkillsPlace } from "./skills-place";

const ana = { id: "ana", full_name: "Ana Ruiz" };
const ben = { id: "ben", full_name: "Ben Okafor" };
/**
 * The creator's own entry can't be changed, and the sharing test expects it to be absent from what
 * is sent.
 */
const owner: CanvasPermission = {
  grantee_type: "user",
  grantee_user: ana,
  permission_level: "owner",
  source: "creator",
  mutable: false,
};
const everybody: CanvasPermission = {
  grantee_type: "organization",
  permission_level: "viewer",
  mutable: true,
};

/**
 * An installed skill that ana made and shared with everybody, unless changes say otherwise. They
 * are spread last and replace whole fields, so a test that passes permissions has to list the
 * owner again.
 */
const skill = (id: string, changes: Partial<Canvas> = {}): Canvas => ({
  ...{ id, title: id, type: "out", canvas_type: "skill", creator: ana, external_origins: [] },
  ...{ installed: true, install_count: 1, installer_user_ids: ["ana"], usage_count: 0 },
  ...{ permissions: [owner, everybody], current_permission_level: "owner" },
  ...changes,
});

/**
 * Opens the page with search as the query string of its address. Entries of answers win over the
 * defaults below, which is how a test makes the list itself fail.
 */
async function openSkills(skills: Canvas[], search = "", answers: Record<string, unknown> = {}) {
  // Wide enough for the views to appear as tabs, which the tests press by name.
  await page.viewport(1200, 800);
  const list = (request: Request) => {
    const { searchParams } = new URL(request.url);
    // The mere presence of "installed" selects the user's own skills, and a force-installed one
    // counts among them. Titles are matched with case: "pl" finds "plan" but not "notes", and
    // without a query the empty string matches each title.
    const found = skills.filter(
      ({ title, installed, force_installed }) =>
        (!searchParams.has("installed") || installed || force_installed) &&
        title?.includes(searchParams.get("query") ?? ""),
    );
    return Response.json({ data: found, page_info: { has_next_page: false, end_cursor: null } });
  };
  const fake = fakeService({
    "GET /canvas/": list,
    "POST /users/by_ids": { data: [ana, ben] },
    "GET /skills/catalog": { data: { collections: [] } },
    ...answers,
  });
  const { address } = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <SkillsPlace />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/skills${search}`, user: { role: "member" } },
  );
  // Decoded, so that a test can compare the brackets and quotes of the status as they are written.
  return { fake, address: () => decodeURIComponent(address()) };
}

/**
 * Without exact, names match by part and regardless of case, so "All" would also find "Install for
 * you".
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * Cards show a title made from the id: "meeting-notes" is found as "Meeting Notes".
 */
const card = (name: string) => page.getByRole("link", { name: `View ${name}`, exact: true });
const section = (name: string) => page.getByRole("region", { name, exact: true });

test("an installed skill moves to those that the user has", async () => {
  const notes = skill("meeting-notes", { installed: false, creator: ben, installer_user_ids: ["ben"] });
  const { fake } = await openSkills([notes]);
  await expect.element(page.getByText("No skills installed yet", { exact: false })).toBeVisible();
  await expect.element(page.getByText("Ben uses this skill")).toBeVisible();

  // The refusal comes first, to show that the error is told and the button can be pressed again.
  fake.answers["POST /skills/meeting-notes/install"] = () => refuse(500, "Try later");
  await button("Install for you").click();
  await expect.element(page.getByText("Try later")).toBeVisible();
  // The list handler reads this same object, so the lists fetched after the install return it as
  // installed.
  fake.answers["POST /skills/meeting-notes/install"] = () => {
    notes.installed = true;
    return Response.json({ data: null });
  };
  await button("Install for you").click();
  await expect.element(page.getByText("Skill installed")).toBeVisible();
  await expect.element(section("Installed").getByRole("link", { name: "View Meeting Notes" })).toBeVisible();
  // The "all" view doesn't repeat an installed skill among the shared ones. That section then has
  // nothing left and gives way to an empty state that is false here.
  await expect.element(section("From your organization")).not.toBeInTheDocument();
});

test("sharing a skill with everybody keeps those whom others have added meanwhile", async () => {
  const { fake } = await openSkills([skill("notes", { permissions: [owner] })]);
  const added: CanvasPermission = {
    ...{ grantee_type: "user", grantee_user: ben },
    ...{ permission_level: "editor", mutable: true },
  };
  // The record fetched by its id already names ben, while the copy in the list doesn't.
  // Permissions built from the list's copy would drop him.
  fake.answers["GET /canvas/notes"] = { data: skill("notes", { permissions: [owner, added] }) };
  const sent: unknown[] = [];
  fake.answers["PUT /canvas/notes/permissions"] = async (request: Request) => {
    sent.push(await request.json());
    return Response.json({ data: skill("notes", { permissions: [owner, everybody, added] }) });
  };
  // Two clicks have to lead to one request: sent is matched below as an array, whose length counts
  // too.
  await button("Share with organization").dblClick();
  await expect.element(page.getByText("Shared with your organization")).toBeVisible();
  await expect.element(page.getByText("Used only by you")).toBeVisible();
  expect(sent).toMatchObject([
    {
      permissions: [
        { grantee_type: "organization", permission_level: "viewer" },
        { grantee_type: "user", grantee_user_id: "ben", permission_level: "editor" },
      ],
    },
  ]);
});

test("a skill whose source has changed can be brought up to date by those who may edit it", async () => {
  const external_origins = [
    { type: "github_repo_folder", origin_url: "https://github.com/northwind/skills/tree/main/review" },
  ];
  // Both sync handlers answer with this object, so changing update_available later changes what
  // they report from then on.
  const status: SkillSyncStatus = {
    ...{ is_syncable: true, update_available: true },
    ...{ source_type: "github_repo_folder", source_url: "javascript:alert(1)" },
  };
  // Three cases: "review" may be edited and synced, "read" may only be viewed, and "listed" has an
  // origin of a type for which no sync status is asked.
  const skills = [
    skill("review", { external_origins }),
    skill("read", { external_origins, current_permission_level: "viewer" }),
    skill("listed", { external_origins: [{ type: "skills_sh_listing", origin_label: "data" }] }),
  ];
  const answerStatus = () => Response.json({ data: status });
  const { fake } = await openSkills(skills, '?status=["installed"]', {
    "GET /skills/review/sync": answerStatus,
    "GET /skills/read/sync": answerStatus,
  });
  const marks = page.getByRole("img", { name: "An update is available for this skill." });
  // The mark appears on "review" and "read" alike, but only the former gets a button, so the click
  // below finds exactly one.
  await expect.poll(() => marks.elements().length).toBe(2);
  await button("Update").click();
  const dialog = page.getByRole("dialog", { name: "Sync “Review” from GitHub?" });
  // What leads nowhere safe is no link.
  await expect.element(dialog.getByRole("link")).not.toBeInTheDocument();
  fake.answers["POST /skills/review/sync"] = () => refuse(500, "GitHub is away");
  await dialog.getByRole("button", { name: "Sync now" }).click();
  await expect.element(page.getByText("GitHub is away")).toBeVisible();

  fake.answers["POST /skills/review/sync"] = () => {
    status.update_available = false;
    return Response.json({ data: null });
  };
  // Pressed in the same dialog, which has to stay open after the refusal above.
  await dialog.getByRole("button", { name: "Sync now" }).click();
  await expect.element(page.getByText("Skill synced")).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(button("Update")).not.toBeInTheDocument();
  expect(fake.asked()).not.toContain("GET /skills/listed/sync");
});

test("the address keeps the view, the order and what is searched for", async () => {
  const skills = [
    skill("notes", { installed: false, force_installed: true }),
    skill("plan", { installed: false }),
  ];
  // Two statuses show everything, and an order that the menu doesn't offer falls back to the
  // page's own, "Last updated".
  const { address, fake } = await openSkills(skills, '?status=["installed","library"]&sort_by=created_at');
  await expect.element(button("All")).toHaveAttribute("aria-pressed", "true");
  await expect.element(button("Sort: Last updated")).toBeVisible();
  await button("Organization").click();
  // "notes" isn't installed by choice but is force-installed, so its button only states that. It
  // still appears, since this view shows the shared list whole.
  await expect.element(button("Notes installed")).toBeDisabled();
  await expect.element(button("Install for you")).toBeVisible();

  await button("Sort: Last updated").click();
  await page.getByRole("menuitemradio", { name: "Name Z-A" }).click();
  await userEvent.fill(page.getByRole("searchbox", { name: "Search skills" }), "pl");
  await expect.element(card("Notes")).not.toBeInTheDocument();
  await expect.element(card("Plan")).toBeVisible();
  expect(address()).toBe('/skills?status=["library"]&sort_by=title&sort_direction=desc&query=pl');
  // The list of installed skills is disabled in this view, so the last request for canvases is
  // that of the shared list.
  const asked = fake.requests.findLast(({ url }) => url.includes("/canvas/"));
  expect(asked?.url).toMatch(/sort_by=title&sort_direction=desc&query=pl/);
});

test("lists that failed to load are told of once, and tried again together", async () => {
  const { fake } = await openSkills([], "", { "GET /canvas/": () => refuse(503, "Away") });
  // Both lists are refused, yet this locator has to match a single element, so a second message
  // would fail the test.
  await expect.element(page.getByText("Failed to load skills")).toBeVisible();
  const found = [skill("notes"), skill("plan", { installed: false })];
  // Only the request for the user's own skills carries "installed=". One press of the button has
  // to repeat both requests for both cards to appear.
  fake.answers["GET /canvas/"] = ({ url }: Request) =>
    Response.json({
      data: found.filter(({ installed }) => installed || !url.includes("installed=")),
      page_info: { has_next_page: false },
    });
  await button("Try again").click();
  await expect.element(card("Notes")).toBeVisible();
  await expect.element(card("Plan")).toBeVisible();
});

/*
 * Runs the whole page in a browser against a fake service that remembers what is saved. Reads are
 * answered from the shared variables and saves change them, so a later read shows the outcome just
 * as the page would meet it. Each save also notes its body, which lets the tests check what was
 * sent and not only what is drawn. All of this is built anew before each test, so no test sees
 * another's changes.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { AccessLevelKey, Group, LabelledRestrictionPolicy, RestrictionPolicyBody } from "@/api/types";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { RestrictionsPage } from "./restrictions-page";

const restrictionsPage = (
  <SidebarProvider>
    <main className="h-screen w-full">
      <RestrictionsPage />
    </main>
  </SidebarProvider>
);

/**
 * Serves twice: its keys make up the schema's access levels, and its texts are what the tests look
 * for on the page.
 */
const LABELS = { full_access: "Full access", read_only: "Read only", no_access: "No access" };
/**
 * For "read_only" this gives that key with the label "Read only".
 */
const level = (key: string) => ({ key: key as AccessLevelKey, label: LABELS[key as keyof typeof LABELS] });
const policy = (key: string): LabelledRestrictionPolicy => ({ default_access: level(key) });

/**
 * Keyed by the field names of the organisation's restrictions, which are also the names that a
 * save sends.
 */
let stored: Record<string, LabelledRestrictionPolicy | null>;
let groups: Group[];
let sent: unknown[];
let service: ReturnType<typeof fakeService>;

/** Keeps a policy as the service does. */
const answered = (body: RestrictionPolicyBody | null) => body && policy(String(body.default_access));

beforeEach(() => {
  // The organisation starts at read only, so a group without a policy begins its editing from
  // there.
  stored = { policy: policy("read_only"), default_agent_policy: null };
  // Twelve groups against a first page of ten leave the last two out. The page can therefore get
  // "group_11" only through the request for that one group.
  groups = Array.from({ length: 12 }, (_, index) => ({
    id: `group_${index}`,
    name: `Group ${index}`,
    member_count: index,
    policy: null,
  }));
  sent = [];
  // The answers written as functions are worked out per request and so see the current variables.
  service = fakeService({
    "GET /restrictions/schema": {
      data: { systems: [], default_access_levels: Object.keys(LABELS).map(level) },
    },
    "GET /restrictions/organization": () =>
      Response.json({ data: { ...stored, restricted_preset: policy("no_access") } }),
    "PATCH /restrictions/organization": async (request: Request) => {
      const body = (await request.json()) as Record<string, RestrictionPolicyBody | null>;
      sent.push(body);
      // Changes only the fields that were sent. A null is stored as null, which means no policy.
      for (const [name, value] of Object.entries(body)) stored[name] = answered(value);
      return Response.json({ data: { ...stored, restricted_preset: policy("no_access") } });
    },
    "GET /groups": () =>
      Response.json({
        data: groups.slice(0, 10),
        page_info: { has_next_page: true, end_cursor: "10" },
      }),
    "GET /groups/group_11": () => Response.json({ data: groups[11] }),
    "PATCH /groups/group_11": async (request: Request) => {
      const body = (await request.json()) as { policy: RestrictionPolicyBody | null };
      sent.push(body);
      // Replaces the group by a changed copy, which the next read of the group or the list
      // returns.
      groups = groups.map((group) =>
        group.id === "group_11" ? { ...group, policy: answered(body.policy) } : group,
      );
      return Response.json({ data: groups[11] });
    },
  });
});

const listed = () => page.getByRole("list", { name: "Group restrictions" }).getByRole("listitem");

test("a group to which a link leads gets restrictions of its own and loses them again", async () => {
  // The spy still lets the page scroll and merely records the calls. Their arguments are flattened
  // into one list, and `Object` makes reading `behavior` possible even where an argument is a
  // number or undefined.
  const scrolls = vi.spyOn(Element.prototype, "scrollTo").mock;
  // Whoever presses something stops a glide, which is a scroll as well.
  const glides = () => scrolls.calls.flat().filter((options) => Object(options).behavior === "smooth");
  await openView(restrictionsPage, { user: {}, address: "/?groupId=group_11" });
  // The linked group is not on the first page, so it stands before the listed ones.
  const group = listed().first();
  // The name, the badge and the summary are separate elements, whose texts run together without
  // spaces.
  await expect.element(group).toHaveTextContent("Group 11DefaultUses organization restrictions");
  expect(glides()).toHaveLength(1);

  await userEvent.click(group.getByRole("button", { name: "Customize restrictions" }));
  // Asking for an editor has not yet given the group a policy of its own.
  await expect.element(group).toHaveTextContent("Group 11Default");
  await userEvent.click(group.getByRole("button", { name: "Read only" }));
  await userEvent.click(page.getByRole("menuitemradio", { name: "No access" }));
  await expect.element(group).toHaveTextContent("Group 11CustomDefault access: No access");
  // Polled, because the row can show the new level before the request has been noted.
  await vi.waitFor(() => expect(sent).toMatchObject([{ policy: { default_access: "no_access" } }]));

  await userEvent.click(group.getByRole("button", { name: "Clear overrides" }));
  // The row and the dialog both have a button of this name, so the search is confined to the
  // dialog.
  await userEvent.click(page.getByRole("alertdialog").getByRole("button", { name: "Clear overrides" }));
  await expect.element(group).toHaveTextContent("Group 11Default");
  await expect.element(group.getByRole("button", { name: "Customize restrictions" })).toBeVisible();
  // Clearing sends null itself rather than a copy of the organisation's policy.
  expect(sent.at(-1)).toEqual({ policy: null });
  // Each save reads the groups again. The page stays where it is.
  expect(glides()).toHaveLength(1);
});

test("new automations begin with the restricted preset once somebody has confirmed it", async () => {
  await openView(restrictionsPage, { user: {} });
  const use = page.getByRole("button", { name: "Use restricted preset" });
  await userEvent.click(use);
  await userEvent.click(page.getByRole("button", { name: "Cancel" }));
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  // Cancelling the dialog must not send anything.
  expect(sent).toEqual([]);
  await userEvent.click(use);
  // Needs the exact name, as "Use restricted" is also the beginning of "Use restricted preset".
  await userEvent.click(page.getByRole("button", { name: "Use restricted", exact: true }));
  await expect.element(use).toBeDisabled();
  expect(sent).toMatchObject([{ default_agent_policy: { default_access: "no_access" } }]);
});

test("members see what holds, and why they can't change it", async () => {
  // The link opens the group's row, in whose panel the "Customize restrictions" button lies.
  await openView(restrictionsPage, { user: { role: "member" }, address: "/?groupId=group_11" });
  await expect.element(page.getByRole("button", { name: "Read only" })).toBeDisabled();
  await expect.element(page.getByRole("button", { name: "Customize restrictions" })).toBeDisabled();
  await expect.element(page.getByRole("button", { name: "Use restricted preset" })).toBeDisabled();
  await expect.element(page.getByLabelText("Only admins can change this setting").first()).toBeVisible();
});

test("a search shows only what it finds, not the group of the link", async () => {
  await openView(restrictionsPage, { user: {}, address: "/?groupId=group_11" });
  await expect.element(listed().first()).toHaveTextContent("Group 11");
  // Set after the page has opened, so that the first list has groups and the search finds none.
  service.answers["GET /groups"] = { data: [], page_info: { has_next_page: false, end_cursor: null } };
  await userEvent.fill(page.getByRole("searchbox", { name: "Search groups" }), " nobody ");
  await expect.element(page.getByText("No groups match your search.")).toBeVisible();
  // The spaces typed around the word are gone from the request.
  expect(service.requests.at(-1)?.url).toContain("query=nobody");
});

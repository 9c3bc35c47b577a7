/*
 * Drives the whole skills page in a browser against a fake service and checks discovery,
 * installing, the directory's search and the feature switches. Each test opens the page through
 * openPage, then replaces entries of fake.answers to decide what later requests get. What was sent
 * is read from the recorded requests or caught by an answer that is a function.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CatalogSkill, SkillDirectoryResult } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { SkillsPlace } from "@/client/skills/page/skills-place";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { SKILL_DIRECTORY } from "@/client/things/skill/skill-directory";

const agenda: CatalogSkill = {
  ...{ name: "meeting-agenda", description: "Plans a meeting", installed: false },
  github_install_url: "https://github.example/korvel/skills/tree/main/agenda",
};
/**
 * Awkward on purpose: the asterisks must come through unchanged, 1500 must read 1.5K, and the
 * listing's address must not become a link.
 */
const names: SkillDirectoryResult = {
  ...{ listing_id: "listing_1", name: "good *names*", installs: 1500, installed: false },
  ...{ source: "writing-crew/skills", source_type: "github", listing_url: "javascript:alert(1)" },
};
const collection = (name: string, skills: CatalogSkill[]) => ({
  ...{ id: name, name, description: `About ${name}`, skills },
});

/**
 * Passing an empty object as features instead opens the page with neither switch set.
 */
const SWITCHED_ON = { skills_marketplace: true, builtin_skills_ui: true };

async function openPage(search: string, features: Record<string, boolean> = SWITCHED_ON) {
  await page.viewport(1200, 800);
  const fake = fakeService({
    "GET /canvas/": { data: [], page_info: { has_next_page: false, end_cursor: null } },
    "GET /skills/catalog": { data: { collections: [collection("Everyday work", [agenda])] } },
    "GET /skills/marketplace/search": { data: [names] },
    "GET /skills/builtin": { data: [{ skill_dir: "plain", name: "plain-words", files: [] }] },
  });
  const { address } = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <SkillsPlace />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address: `/skills${search}`, user: { role: "member" }, features },
  );
  // Decoded, so that the brackets and quotes of the status can be compared as they are written in
  // DISCOVER.
  return { fake, address: () => decodeURIComponent(address()) };
}

/**
 * Exact, because a loose match takes parts of names regardless of case, and "All" would also find
 * "Install for you".
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * A locator is looked up anew at each use, so it can be made before a page is open.
 */
const directory = page.getByLabelText(SKILL_DIRECTORY.name);
const DISCOVER = '?status=["discovery"]';

test("a recommended skill is installed from its folder", async () => {
  // Starts with a search and a sorting so that the next step can show that going to Discover drops
  // both from the address.
  const { fake, address } = await openPage("?query=x&sort_by=title");
  await button("Discover").click();
  await expect.poll(address).toBe(`/skills${DISCOVER}`);
  await expect.element(page.getByRole("link", { name: "Open Meeting Agenda" })).toBeVisible();
  // The name of a single collection says nothing.
  await expect.element(page.getByText("Everyday work")).not.toBeInTheDocument();

  const sent: unknown[] = [];
  fake.answers["POST /skills/install"] = async (request: Request) => {
    sent.push(await request.json());
    const installed = collection("Everyday work", [{ ...agenda, installed: true }]);
    // The installed state comes only with this new answer, so the disabled button proves that the
    // catalogue was fetched again. The second collection, though empty, brings the count to two,
    // which makes the descriptions appear.
    fake.answers["GET /skills/catalog"] = { data: { collections: [installed, collection("More", [])] } };
    return Response.json({ data: null });
  };
  await button("Install for you").click();
  await expect.element(page.getByText("Meeting Agenda installed")).toBeVisible();
  await expect.element(button("Meeting Agenda installed")).toBeDisabled();
  await expect.element(page.getByText("About Everyday work")).toBeVisible();
  expect(sent).toEqual([{ source: "github", url: agenda.github_install_url }]);
});

test("the directory is asked from the second letter on, and what it names is shown as it is", async () => {
  const { fake } = await openPage(DISCOVER);
  fake.answers["GET /skills/catalog"] = { data: { collections: [] } };
  const field = page.getByRole("searchbox");
  await userEvent.fill(field, "go");
  await expect.element(directory.getByText("1.5K installs on", { exact: false })).toBeVisible();
  // Its page's address leads nowhere safe.
  await expect.element(directory.getByText("writing-crew/skills")).toBeVisible();
  // The source stands there as text, but checkedLink has refused the address, so there is no link
  // to it.
  await expect.element(directory.getByRole("link", { name: "Open Good *names*" })).not.toBeInTheDocument();
  // One letter is too short: the old results go away and no request is sent, as the list of
  // queries below confirms.
  await userEvent.fill(field, "g");
  await expect.element(directory.getByText("writing-crew/skills")).not.toBeInTheDocument();
  // Two blanks are a search too.
  fake.answers["GET /skills/marketplace/search"] = () => refuse(503, "Away");
  await userEvent.fill(field, "  ");
  await expect.element(directory.getByText("Failed to load skills")).toBeVisible();
  fake.answers["GET /skills/marketplace/search"] = { data: [] };
  await directory.getByRole("button", { name: "Try again" }).click();
  await expect.element(directory.getByText("No skills found for")).toBeVisible();
  // Requests without a q give an empty array, which flatMap drops, so only searches remain.
  const asked = fake.requests.flatMap(({ url }) => new URL(url).searchParams.get("q") ?? []);
  // The blanks appear twice, once for the refused request and once for the retry, and arrive
  // untrimmed. The single letter is missing.
  expect(asked).toEqual(["go", "  ", "  "]);

  fake.answers["GET /skills/marketplace/search"] = { data: [names] };
  await userEvent.fill(field, "go");
  let sent: unknown;
  fake.answers["POST /skills/install"] = async (request: Request) => {
    sent = await request.json();
    return Response.json({ data: null });
  };
  // Looked for within the directory, so that a recommended skill's button of the same name can't
  // be meant.
  await directory.getByRole("button", { name: "Install for you" }).click();
  await expect.element(page.getByText("Good *names* installed")).toBeVisible();
  expect(sent).toEqual({ source: "marketplace", listing_id: "listing_1" });
});

test("built-in skills are searched by the page's field, and offered only where they are switched on", async () => {
  // The search comes from the address here; "lost" is in neither the name nor any other searched
  // text of the one built-in skill.
  await openPage('?status=["builtin"]&query=lost');
  await expect.element(page.getByText("No built-in skills match your search.")).toBeVisible();
  await button("Clear search").click();
  await expect.element(page.getByRole("link", { name: "View Plain Words" })).toBeVisible();
});

test("what is switched off isn't offered", async () => {
  // The address asks for a view that isn't switched on, and the page falls back to All.
  const { fake } = await openPage('?status=["builtin"]', {});
  await expect.element(button("All")).toHaveAttribute("aria-pressed", "true");
  await expect.element(button("Built-in")).not.toBeInTheDocument();
  await button("Discover").click();
  await expect.element(page.getByRole("link", { name: "Open Meeting Agenda" })).toBeVisible();
  await expect.element(directory).not.toBeInTheDocument();
  // Hiding the view isn't enough: its skills must not be requested either.
  expect(fake.asked()).not.toContain("GET /skills/builtin");
});

/*
 * Drives the whole wiki page in a real browser against a fake service, and checks what is shown,
 * what is requested and where the address ends up. The small builders make data whose names can be
 * found on screen. openWiki joins them into default answers, opens an address and returns the view
 * with helpers for the requests. Each test overrides just the answers or landing fields that it is
 * about.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { WikiInstallation, WikiLandingData, WikiSection } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { WikiPage } from "./wiki-page";

/**
 * The id serves as the title as well, so a test finds a page by the id it gave.
 */
const wikiPage = (id: string, more = {}) => ({ id, title: id, updated_at: "2027-01-01T10:00:00Z", ...more });

/**
 * One slug fills the slug, title and entity type and begins the name of the only page: "Customers"
 * holds "Customers page". Fields in more come last and win.
 */
const section = (slug: string, more: Partial<WikiSection> = {}): WikiSection => ({
  slug,
  title: slug,
  icon: "IconCube",
  count: "1",
  placement: "main",
  layout: "card_grid",
  show_all_pages_link: true,
  entity_type: slug,
  pages: [wikiPage(`${slug} page`)],
  ...more,
});

/**
 * The landing fields of a test replace these whole, not merged in depth: a test that gives
 * sections loses "Customers" unless it lists it again.
 */
const LANDING: WikiLandingData = {
  home_section: {
    icon: "IconHomeOpen",
    label: "Home",
    empty_description: "This wiki has no home page.",
    page: wikiPage("How we work"),
  },
  sections: [section("Customers")],
  digest: null,
  has_more_entity_types: false,
};

const wiki = (key: string, is_default: boolean): WikiInstallation => ({
  id: key,
  key,
  name: key,
  is_default,
  is_active: true,
});

interface OpenWikiOptions {
  readonly landing?: Partial<WikiLandingData>;
  readonly features?: Readonly<Record<string, boolean>>;
  readonly answers?: Parameters<typeof fakeService>[0];
}

/**
 * The given answers are spread last, so they replace a default for the same method and path or add
 * a new one.
 */
async function openWiki(address: string, { landing, features = {}, answers }: OpenWikiOptions = {}) {
  const service = fakeService({
    "GET /wiki/landing": { data: { ...LANDING, ...landing } },
    "GET /wiki/installations": { data: [wiki("northwind", true), wiki("sales", false)] },
    "GET /wiki/pages": { data: [wikiPage("Acme")], page_info: { has_next_page: false, end_cursor: null } },
    "GET /wiki/org-maintainer": { data: { maintainer: { canvas_id: "memo_1" } } },
    "GET /wiki/org-researcher": { data: null },
    ...answers,
  });
  // Wide enough for the activity beside the pages.
  await page.viewport(1440, 900);
  // The catch-all route receives addresses outside the wiki, such as the page that opens after it
  // was created.
  const view = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <WikiPage />
      </FeedbackDialogContext>
    </SidebarProvider>,
    { address, user: {}, features, pages: { "/wiki/{-$wikiKey}": {}, $: {} } },
  );
  /** What the latest request for a path asked for. */
  const query = (path: string) => {
    // The latest match counts, since a path is asked for again after a change of wiki or sort
    // order. Without a match the empty object leaves url undefined, and so is the result.
    const { url } =
      service.requests.findLast((request) => new URL(request.url).pathname.endsWith(path)) ?? {};
    return url === undefined ? undefined : Object.fromEntries(new URL(url).searchParams);
  };
  return { ...view, ...service, query };
}

/**
 * Names must match exactly, or a short one would also find longer ones that contain it.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const region = (name: string) => page.getByRole("region", { name, exact: true });

test("the address names the wiki; the default one is asked for without a key", async () => {
  const first = await openWiki("/wiki");
  await expect.element(page.getByRole("heading", { name: "How we work" })).toBeVisible();
  // Without a key in the address and with the feature for several wikis off, the list of wikis
  // isn't fetched.
  expect(first.asked()).not.toContain("GET /wiki/installations");
  expect(first.query("/wiki/landing")).toEqual({});
  // The second view shows the same heading, so the first has to be gone before it opens.
  await first.unmount();

  const named = await openWiki("/wiki/northwind");
  await expect.element(page.getByRole("heading", { name: "How we work" })).toBeVisible();
  // The address has a key here, but the list says that it is the default wiki, so the landing
  // request still goes out without one. It is polled because the list has to arrive first.
  await expect.poll(() => named.query("/wiki/landing")).toEqual({});
  await button("Wiki: northwind").click();
  await page.getByRole("menuitemradio", { name: "sales" }).click();
  await expect.poll(() => named.query("/wiki/landing")).toEqual({ wiki: "sales" });
  expect(named.address()).toBe("/wiki/sales");
});

test("an unknown wiki says so, and leads to the organization's own", async () => {
  const { asked, address } = await openWiki("/wiki/nowhere");
  await expect.element(page.getByRole("heading", { name: "Wiki not found" })).toBeVisible();
  // The landing data is requested only once the key is resolved, so an unknown key costs no such
  // request.
  expect(asked()).not.toContain("GET /wiki/landing");
  await page.getByRole("link", { name: "Open organization wiki" }).click();
  await expect.element(page.getByRole("heading", { name: "How we work" })).toBeVisible();
  expect(address()).toBe("/wiki");
});

test("a wiki that couldn't be looked up is tried again", async () => {
  const { answers } = await openWiki("/wiki/sales", {
    answers: { "GET /wiki/installations": () => refuse(500) },
  });
  await expect.element(page.getByRole("heading", { name: "Failed to load wiki" })).toBeVisible();
  // Changes the running service's answer, so the next request for the list succeeds and the retry
  // can resolve the key.
  answers["GET /wiki/installations"] = { data: [wiki("sales", false)] };
  await button("Try again").click();
  await expect.element(page.getByRole("heading", { name: "How we work" })).toBeVisible();
});

test("each section leads to all of its pages, those at the side to the whole wiki's", async () => {
  const view = await openWiki("/wiki", {
    landing: {
      sections: [
        section("Customers"),
        section("Empty", { count: "0", pages: [] }),
        section("Whole", { show_all_pages_link: false }),
        section("Words", { placement: "side", layout: "list" }),
        section("None", { placement: "side", layout: "list", pages: [], empty_label: "Nothing here" }),
        section("recent-pages", { title: "Latest", placement: "side", layout: "list" }),
      ],
    },
  });
  await expect.element(region("None")).toHaveTextContent("Nothing here");
  // "Empty" has no pages and "Whole" has its link turned off: neither offers "All", yet both still
  // let a page be added.
  for (const name of ["Empty", "Whole"]) {
    // The name is passed as the message, so a failure says which of the two sections it was.
    expect(region(name).getByRole("button", { name: "All" }).elements(), name).toEqual([]);
    await expect.element(region(name).getByRole("button", { name: `Add page to ${name}` })).toBeVisible();
  }
  // The recent pages belong to the activity panel, so no section of their own may appear at the
  // side.
  expect(region("Latest").elements()).toEqual([]);

  await region("Customers").getByRole("button", { name: "All" }).click();
  await expect.element(page.getByRole("heading", { name: "Customers", level: 1 })).toBeVisible();
  await expect.poll(() => view.query("/wiki/pages")).toMatchObject({ section: "Customers" });
  await button("Sort: Last updated").click();
  await page.getByRole("menuitemradio", { name: "Name A-Z" }).click();
  await expect
    .poll(() => view.query("/wiki/pages"))
    .toMatchObject({ section: "Customers", sort_by: "title" });

  // A single step back must reach the first page, so choosing a sort order may not have added a
  // history entry.
  view.router.history.back();
  await region("Words").getByRole("button", { name: "All" }).click();
  await expect.element(page.getByRole("heading", { name: "All pages", level: 1 })).toBeVisible();
  // The request for "Customers" had a section; the latest one must have none, since a side section
  // leads to all pages.
  await expect.poll(() => view.query("/wiki/pages")).not.toHaveProperty("section");
});

test("a new section begins with its first page, made once and opened", async () => {
  const bodies: unknown[] = [];
  const view = await openWiki("/wiki/sales", {
    answers: {
      "POST /wiki/pages": async (request: Request) => {
        bodies.push(await request.json());
        // The first attempt is refused and the second accepted, which makes the retry visible as a
        // second body.
        return bodies.length === 1
          ? refuse(500, "The service is busy")
          : Response.json({ data: { id: "memo_9" } });
      },
    },
  });
  await button("Add a section").click();
  const name = page.getByRole("textbox", { name: "Section name" });
  const title = page.getByRole("textbox", { name: "First page title" });
  await expect.element(name).toHaveFocus();
  await title.fill("  Acme ");
  // An ellipsis has neither letter nor number, so the name is refused and the button disabled.
  await name.fill("…");
  await expect.element(page.getByText("Use at least one letter or number.")).toBeVisible();
  await expect.element(button("Create section")).toBeDisabled();
  // The double space is deliberate: the label and the request both have to show a single one.
  await name.fill("Our  partners");
  await expect.element(page.getByText("Pages in this section use the label “Our partners”.")).toBeVisible();

  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  // The field keeps its text as typed after a failure; the spaces are trimmed for the request
  // alone.
  await expect.element(title).toHaveValue("  Acme ");
  await expect.element(button("Create section")).toBeEnabled();
  // Enter is pressed twice in a row, and the second press must not send the page again.
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.poll(() => view.address()).toBe("/m/memo_9");
  const body = { title: "Acme", entity_type: "Our partners", wiki: "sales" };
  // Exactly two bodies: the refused attempt and the accepted one. A third would mean that the
  // double Enter made two pages.
  expect(bodies).toEqual([body, body]);
});

// The last column is the number of dots expected once the panel is hidden.
test.each([
  ["marked while it has something to show", [wikiPage("Acme")], 1],
  ["not marked without anything", [], 0],
])("hidden activity is %s", async (_, pages, dots) => {
  // The digest stays null from the default landing data, so the recent pages alone decide whether
  // there is activity.
  await openWiki("/wiki", {
    landing: { sections: [section("recent-pages", { placement: "side", pages })] },
  });
  const toggle = button("Toggle activity panel");
  const countDots = () => toggle.element().querySelectorAll("[data-slot=activity-dot]").length;
  await expect.element(toggle).toHaveAttribute("aria-expanded", "true");
  // While the panel is expanded there is no dot in either case, even with a recent page.
  expect(countDots()).toBe(0);
  await toggle.click();
  await expect.element(toggle).toHaveAttribute("aria-expanded", "false");
  expect(countDots()).toBe(dots);
});

/*
 * Runs the built-in skill viewer in a browser against a fake service and checks moving between
 * files, intercepted links, failed loads and the switched-off feature. One helper builds the
 * service's answers from a shared table of files, opens the page and hands back the service and a
 * reader for the current address. Tests change the fake's answers while the page is open to make a
 * load fail or recover.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import type { BuiltinSkillFile } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { type LinkInterceptHandler, LinkInterceptProvider } from "@/client/kit/basics/link-intercept";
import { SidebarProvider } from "@/client/kit/sidebar/sidebar-provider";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { BuiltinSkillViewer } from "./builtin-skill-viewer";

/**
 * The string's length serves as the size, which equals the byte count as long as the fixtures are
 * plain ASCII.
 */
const text = (content: string): { data: BuiltinSkillFile } => ({
  data: { content, content_type: "text/plain", size: content.length },
});

/**
 * Each entry reaches a different branch: links inside and out of the skill, a link with a fragment
 * back to the main file, an upper-case ending that is not rendered as markdown, and a file without
 * content.
 */
const FILES: Readonly<Record<string, { data: BuiltinSkillFile }>> = {
  "SKILL.md": text("Read [the guide](docs/guide.md), not [this](../other/SKILL.md)."),
  "docs/guide.md": text("# Guide\n\nBack to [the skill](../SKILL.md#top)"),
  "README.MD": text("# As written"),
  "logo.png": { data: { content: null, content_type: "image/png", size: 2048 } },
};

interface ViewerOptions {
  readonly search?: string;
  readonly isOffered?: boolean;
  readonly intercept?: LinkInterceptHandler;
}

async function openViewer({ search = "", isOffered = true, intercept }: ViewerOptions = {}) {
  const skill = {
    skill_dir: "review",
    name: "pr-review",
    files: Object.keys(FILES).map((path) => ({ path })),
  };
  // The file path is a single parameter of the route, so its slash is encoded: "docs/guide.md" is
  // answered under "docs%2Fguide.md".
  const fake = fakeService({
    "GET /skills/builtin": { data: [skill] },
    ...Object.fromEntries(
      Object.entries(FILES).map(([path, answer]) => [
        `GET /skills/builtin/review/files/${encodeURIComponent(path)}`,
        answer,
      ]),
    ),
  });
  const { address } = await openView(
    <SidebarProvider>
      <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
        <LinkInterceptProvider value={intercept}>
          <BuiltinSkillViewer />
        </LinkInterceptProvider>
      </FeedbackDialogContext>
    </SidebarProvider>,
    {
      address: `/skills/builtin/review${search}`,
      features: { builtin_skills_ui: isOffered },
      pages: { "/skills/builtin/$skillDir": {}, $: {} },
    },
  );
  // Decoding lets the tests compare against a readable path, whichever way the router escapes the
  // slash in the search part.
  return { fake, address: () => decodeURIComponent(address()) };
}

/**
 * Exact names keep the links in the text apart from those in the file list, such as "the guide"
 * and "docs/guide.md".
 */
const link = (name: string) => page.getByRole("link", { name, exact: true });

test("a skill's files open from the list and by the links between them", async () => {
  const { address } = await openViewer();
  // The address names no file here, so the main one has to be selected.
  await expect.element(link("SKILL.md")).toHaveAttribute("aria-current", "page");
  // What leads out of the skill stays as it was written.
  await expect.element(link("this")).toHaveAttribute("href", "../other/SKILL.md");
  await link("the guide").click();
  await expect.element(page.getByRole("heading", { name: "Guide" })).toBeVisible();
  await expect.element(link("docs/guide.md")).toHaveAttribute("aria-current", "page");
  expect(address()).toBe("/skills/builtin/review?file=docs/guide.md");
  await link("the skill").click();
  await expect.element(link("the guide")).toBeVisible();
  // The link was written as "../SKILL.md#top"; both the fragment and the file parameter are gone,
  // since the main file has only the bare address.
  expect(address()).toBe("/skills/builtin/review");

  await link("README.MD").click();
  await expect.element(page.getByText("# As written")).toBeVisible();
  await link("logo.png").click();
  await expect.element(page.getByText("No preview available for this file type.")).toBeVisible();
  await expect.element(page.getByText("image/png · 2 KB")).toBeVisible();
});

test("a link that is pressed with a modifier is the window's", async () => {
  // Preventing the default is how a handler claims the click, so the viewer must not navigate
  // afterwards.
  const intercept = vi.fn<LinkInterceptHandler>((event) => event.preventDefault());
  const { address } = await openViewer({ intercept });
  await link("the guide").click({ modifiers: ["ControlOrMeta"] });
  await expect.poll(() => intercept.mock.calls.length).toBe(1);
  expect(intercept.mock.calls[0]?.[1]).toBe(link("the guide").element());
  expect(address()).toBe("/skills/builtin/review");
});

test("a file that fails to load is told by its name, and the others stay within reach", async () => {
  // This file is in neither the list nor the fake's answers, so its first load fails while the
  // list still shows.
  const { fake } = await openViewer({ search: "?file=lost.md" });
  await expect.element(page.getByText("Failed to load lost.md")).toBeVisible();
  fake.answers["GET /skills/builtin/review/files/lost.md"] = text("Found again");
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("Found again")).toBeVisible();
  // The main file has not been requested yet in this test, so the refusal meets its very first
  // load.
  fake.answers["GET /skills/builtin/review/files/SKILL.md"] = () => refuse(500);
  await link("SKILL.md").click();
  await expect.element(page.getByText("Failed to load SKILL.md")).toBeVisible();
});

test("where built-in skills are switched off nothing of them is asked for", async () => {
  const { fake } = await openViewer({ isOffered: false });
  await expect.element(page.getByText("This built-in skill isn't available to you.")).toBeVisible();
  // Neither the list of skills nor a file may be requested.
  expect(fake.asked()).toEqual([]);
});

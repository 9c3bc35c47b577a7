/*
 * Runs the views around the wiki's agents in a browser against a faked service, from creating a
 * maintainer and installing a researcher to a chat about the wiki. The service answers by method
 * and path, and `asked` lists the requests so far. Its `answers` can be changed in the middle of a
 * test, which lets one test see both a refusal and a success. Where an action leads is read from
 * the router's location.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { WikiInstallation } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { WikiChatInput } from "./wiki-chat-input";
import { WikiEmptyState } from "./wiki-empty-state";
import { WikiMaintainerMissingBanner } from "./wiki-maintainer-missing-banner";
import { WikiUpdatesStatus } from "./wiki-updates-status";

/**
 * Neither the default wiki nor an active one. The spaces and brackets in its name matter for the
 * link in the last test.
 */
const PAUSED: WikiInstallation = {
  id: "wiki_sales",
  key: "sales",
  name: " Sales [EU]  team",
  is_default: false,
  is_active: false,
  maintainer: { canvas_id: "memo_2" },
};
/**
 * `data: null` says that nothing is installed, which is not the same as having no answer yet.
 */
const NOBODY = { "GET /wiki/org-maintainer": { data: null }, "GET /wiki/org-researcher": { data: null } };
const MAINTAINER = { data: { maintainer: { canvas_id: "memo_1" } } };

const create = page.getByRole("button", { name: "Create Wiki Maintainer" });

test("an admin creates the maintainer once, and lands on the wiki's first page", async () => {
  let answer = () => {};
  const { asked, answers } = fakeService({
    ...NOBODY,
    "POST /wiki/org-maintainer": async () => {
      // Holds the answer back, so that the button can be seen while the request is on its way.
      await new Promise<void>((resolve) => {
        answer = resolve;
      });
      return Response.json({ data: { ...MAINTAINER.data, index_wiki: { id: "memo_9" } } });
    },
  });
  const { router } = await openView(<WikiEmptyState extraWiki={undefined} />, {
    user: {},
    features: { journal: true },
  });
  await expect.element(page.getByText("Create your organization wiki")).toBeVisible();
  await create.click();
  await expect.element(page.getByRole("button", { name: "Creating..." })).toBeDisabled();
  await expect.poll(asked).toContain("POST /wiki/org-maintainer");
  // Changed before the answer is let go, because success reads this query anew before it
  // navigates. The other way round, that read could still find no maintainer.
  answers["GET /wiki/org-maintainer"] = MAINTAINER;
  answer();
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_9");
  expect(asked().filter((name) => name.startsWith("POST"))).toHaveLength(1);
});

// The second case is an admin, so the missing feature alone has to take the button away.
test.each([
  ["a member", { role: "member" }, true, /Ask an admin to create it to resume wiki updates\./],
  ["an admin without the feature", { role: "admin" }, false, /isn't available in your organization/],
] as const)("%s reads why the wiki stands still, and can't create its maintainer", async (...given) => {
  // The first item only serves the test's name.
  const [, user, journal, text] = given;
  fakeService(NOBODY);
  await openView(<WikiMaintainerMissingBanner />, { user, features: { journal } });
  await expect.element(page.getByRole("status")).toHaveTextContent(text);
  await expect.element(create).not.toBeInTheDocument();
});

test("a refused installation can be tried again, and leads to the researcher", async () => {
  const service = fakeService({
    ...NOBODY,
    "GET /wiki/org-maintainer": MAINTAINER,
    "POST /wiki/org-researcher": () => refuse(500),
  });
  const { router } = await openView(<WikiUpdatesStatus variant="sidebar" extraWiki={undefined} />, {
    user: {},
    features: { journal: true },
  });
  await expect.element(page.getByText("Not installed")).toBeVisible();
  const install = page.getByRole("button", { name: "Install", exact: true });
  await install.click();
  await expect.poll(() => service.asked()).toContain("POST /wiki/org-researcher");
  // The refusal has to end the pending state, or the second press below would meet a disabled
  // button.
  await expect.element(install).toBeEnabled();
  service.answers["POST /wiki/org-researcher"] = { data: { researcher: { id: "memo_3" } } };
  await install.click();
  await expect.poll(() => router.state.location.pathname).toBe("/agents/memo_3");
});

test("a further wiki shows its own maintainer alone, and offers none when it is paused", async () => {
  // The organization itself has no maintainer here, so the link and the status can only come from
  // `PAUSED`.
  const { asked } = fakeService(NOBODY);
  await openView(
    <>
      <WikiUpdatesStatus extraWiki={PAUSED} />
      <WikiEmptyState extraWiki={PAUSED} />
    </>,
    { user: {}, features: { journal: true } },
  );
  await expect.element(page.getByText("Paused")).toBeVisible();
  const open = page.getByRole("link", { name: "Open Wiki Maintainer" });
  // The maintainer's canvas id serves as the agent's id in the address.
  await expect.element(open).toHaveAttribute("href", "/agents/memo_2");
  await expect.element(page.getByText(/^This wiki's Maintainer isn't running/)).toBeVisible();
  await expect.element(create).not.toBeInTheDocument();
  // The organization's researcher has no part in a further wiki, so it isn't even asked for.
  expect(asked()).not.toContain("GET /wiki/org-researcher");
});

test("a question begins a chat that starts with a link to the wiki; one that begins none stays", async () => {
  const service = fakeService({ "POST /canvas/": () => refuse(500, "The service is busy") });
  const { router } = await openView(<WikiChatInput wiki={PAUSED} />, { user: {} });
  const input = page.getByRole("textbox", { name: "Ask the wiki..." });
  await input.click();
  await userEvent.keyboard("Who sells?{Enter}");
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await expect.element(input).toHaveTextContent("Who sells?");

  service.answers["POST /canvas/"] = { data: { id: "memo_4", title: "", type: "detailed" } };
  // Enter alone is enough, as the refused try left the question in the input.
  await input.click();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_4");
  // The first message travels in the router's state under the new canvas's id. In the link's label
  // the outer spaces are gone, the double space is single and the brackets are escaped: ` Sales
  // [EU]  team` becomes `Sales \[EU\] team`.
  expect(router.state.location.state.memoNavigationData?.memo_4?.initialChatMessage).toEqual([
    {
      type: "text",
      text: expect.stringMatching(/^\[Sales \\\[EU\\\] team\]\(http.*\/wiki\/sales\) Who sells\?$/),
    },
  ]);
});

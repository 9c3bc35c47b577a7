/*
 * Browser tests for two parts of a wiki page's surroundings, run against a fake service. The first
 * follows the button from its label through the popover to a claim's address. The second sends a
 * question about a marked passage, has it refused once and then accepted, and checks that nothing
 * written is lost and that the new canvas gets the right permissions.
 */
import { expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasPermission, GranteeType, WikiClaimReference } from "@/api/types";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { WikiClaimReferencesButton } from "./wiki-claim-references-button";
import { WikiPageChatInput } from "./wiki-page-chat-input";

/**
 * Slug "b" is the contested one, so its link is expected to have the prefix "Contested: " in its
 * name.
 */
const claim = (page_id: string, claim_slug: string): WikiClaimReference => ({
  claim_slug,
  claim_text: `It says ${claim_slug}`,
  claim_status: claim_slug === "b" ? "contested" : "supported",
  page_id,
  page_title: `Page ${page_id}`,
});

// The first case covers the singular words. In the second, the claims of page one are split by one
// of page two, so three references must come out as two pages.
test.each([
  [[claim("one", "a")], "1 wiki claim cites this canvas", "1 claim across 1 page"],
  [
    [claim("one", "a"), claim("two", "c"), claim("one", "b")],
    "3 wiki claims cite this canvas",
    "3 claims across 2 pages",
  ],
])("a canvas leads to what cites it: %#", async (references, name, line) => {
  fakeService({ "GET /wiki/claim-references/memo_1": { data: references } });
  const { address } = await openView(<WikiClaimReferencesButton canvasId="memo_1" />, { user: {} });
  await page.getByRole("button", { name }).click();
  await expect.element(page.getByText(line)).toBeVisible();
  // In both cases the last reference belongs to page one: claim a in the first, the contested b in
  // the second. That is why the address below always begins with /m/one.
  const last = references[references.length - 1];
  const link = page.getByRole("link", { name: last?.claim_text });
  await expect
    .element(link)
    .toHaveAccessibleName(last?.claim_status === "contested" ? "Contested: It says b" : "It says a");
  await link.click();
  expect(address()).toBe(`/m/one#wiki-claim:${last?.claim_slug}`);
  await expect.element(page.getByText(line)).not.toBeInTheDocument();
});

const grant = (grantee_type: GranteeType): CanvasPermission => ({
  grantee_type,
  permission_level: "viewer",
  source: "direct",
  mutable: true,
});

// The third value is what the request should carry: an editor grant for the organization, or no
// permissions at all. It also decides whether the notice is expected.
test.each([
  ["the organization", "organization", [{ grantee_type: "organization", permission_level: "editor" }]],
  ["invited people", "user", undefined],
] as const)("a chat about a page for %s is open to nobody else", async (_, grantee, permissions) => {
  const service = fakeService({ "POST /canvas/": () => refuse(500, "The service is busy") });
  const wikiPage = { id: "memo_1", title: "", type: "detailed" as const, permissions: [grant(grantee)] };
  const editor = openEditor({ content: "Notes are taken on paper" });
  // The chat input finds the page's editor through this registry, which outlives a test; the entry
  // is therefore emptied at the end.
  currentContentEditors.set("memo_1", editor);
  onTestFinished(() => currentContentEditors.set("memo_1", null));
  const { router } = await openView(<WikiPageChatInput wikiPage={wikiPage} />, { user: {} });
  const notice = page.getByText(
    "Everyone in your organization will be able to see and join this conversation",
  );
  expect(notice.elements()).toHaveLength(permissions ? 1 : 0);

  // Position 1 is the start of the text inside the first paragraph, so 1 to 6 covers the five
  // letters of "Notes".
  editor.commands.setTextSelection({ from: 1, to: 6 });
  const passage = page.getByText("Notes", { exact: true });
  await expect.element(passage).toBeVisible();
  const input = page.getByRole("textbox", { name: "Ask about this page..." });
  await input.click();
  await userEvent.keyboard("Still so?{Enter}");
  // After the refusal the question and the passage must both still be there, as the second try
  // sends them without any new typing.
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await expect.element(input).toHaveTextContent("Still so?");
  await expect.element(passage).toBeVisible();

  // Replaces the refusal, so the next Enter succeeds and leads to the new canvas.
  service.answers["POST /canvas/"] = { data: { id: "memo_4", title: "", type: "detailed" } };
  await input.click();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => router.state.location.pathname).toBe("/m/memo_4");
  const bodies = service.requests.filter(({ method }) => method === "POST").map((request) => request.json());
  // The refused try was a POST as well, hence the last body.
  expect((await bodies.at(-1)).permissions).toEqual(permissions);
  // The passage comes before the words. The page's title is empty, so the link in front of the
  // question is labelled "Wiki page".
  expect(router.state.location.state.memoNavigationData?.memo_4?.initialChatMessage).toEqual([
    { type: "canvas_annotation", target: expect.objectContaining({ selected_text: "Notes" }) },
    { type: "text", text: expect.stringMatching(/^\[Wiki page\]\(http.*\/m\/memo_1\) Still so\?$/) },
  ]);
});

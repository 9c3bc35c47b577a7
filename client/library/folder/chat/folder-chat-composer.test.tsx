/*
 * Tries the folder's composer against a fake service, once with a suggestion that leads to a new
 * canvas and once with a creation that is refused. Both tests start from openComposer, which puts
 * the focus in the field because the suggestions are open only while it is there.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { FolderChatComposer } from "./folder-chat-composer";

/**
 * Until the folder has loaded the label is "Untitled folder", so the first click on this field
 * also waits for the name.
 */
const input = page.getByRole("textbox", { name: 'Chat with "a[b]c"' });

async function openComposer(createCanvas: unknown) {
  const service = fakeService({
    "GET /folders/1": { data: { id: "1", name: "a[b]c", type: "basic" } },
    "POST /canvas/": createCanvas,
  });
  const view = await openView(<FolderChatComposer folderId="1" />, { user: {} });
  await input.click();
  return { ...service, ...view };
}

test("a question about the folder begins with a link to it, in a canvas outside the folder", async () => {
  const bodies: object[] = [];
  const { router } = await openComposer(async (request: Request) => {
    bodies.push(await request.json());
    return Response.json({ data: { id: "2", title: "", type: "detailed" } });
  });
  await page.getByRole("button", { name: "Summarize this folder" }).click();
  await expect.poll(() => router.state.location.pathname).toBe("/m/2");
  // One request and no more, with no folder id in it. The chat links to the folder but isn't filed
  // there.
  expect(bodies).toEqual([expect.not.objectContaining({ folder_id: expect.anything() })]);
  // The brackets in the name are escaped, or they could end the link's label early: a[b]c becomes
  // a\[b\]c.
  expect(router.state.location.state.memoNavigationData?.["2"]?.initialChatMessage).toEqual([
    {
      type: "text",
      text: expect.stringMatching(
        /^\[a\\\[b\\\]c\]\(http.*\/folders\/1\) Give me a summary of everything in this folder\.$/,
      ),
    },
  ]);
});

test("a question that begins no chat stays, and hides the suggestions", async () => {
  await openComposer(() => refuse(500, "The service is busy"));
  // Closed suggestions are inert and thus hidden from queries by role. The same locator has to
  // find the button in both states.
  const suggestion = page.getByRole("button", { name: "What changed recently?", includeHidden: true });
  await expect.element(suggestion).toBeVisible();
  await userEvent.keyboard("Who owns this?{Enter}");
  await expect.element(page.getByText("The service is busy")).toBeVisible();
  await expect.element(input).toHaveTextContent("Who owns this?");
  // The button is still in the document, so being closed shows in an inert ancestor and not in its
  // absence.
  expect(suggestion.element().closest("[inert]")).not.toBeNull();
});

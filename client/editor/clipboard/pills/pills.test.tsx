/*
 * Runs pills in a mounted editor whose page functions are stubs, with a mocked list of options.
 * The tests follow a pill from typed text to a filled and emptied choice, from loaded markdown to
 * readable names, and from a refused list to the prompt to connect and back.
 */
import { EditorContent } from "@tiptap/react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ResourceOption } from "@/api/types";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/**
 * Keys differ from labels, so a pill that still shows a key can be told from one that got its
 * name.
 */
const OPTIONS: ResourceOption[] = ["general", "random", "beta"].map((label) => ({
  key: `C_${label}`,
  label,
}));

async function open(content: string, fetchActionItemOptions = vi.fn(async () => OPTIONS)) {
  const editor = openEditor({
    content,
    // The page's functions must be connected before the content is drawn: a pill with bare keys
    // asks for its names as soon as its view is made.
    onBeforeCreate: ({ editor }) =>
      connectToPage(editor, {
        canvasApi: {
          canvas: null,
          config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
          api: { onError: () => {}, fetchActionItemOptions },
        },
      }),
  });
  // An admin gets past the request to ask one. As the stub has no function for a connect address,
  // the prompt then points to the settings.
  await openView(<EditorContent editor={editor} />, { user: { role: "admin" } });
  return { editor, markdown: () => getEditorMarkdown(editor).trim(), fetchActionItemOptions };
}

test("a pill that somebody types is filled from its list, and emptied again", async () => {
  const { editor, markdown } = await open("Post in");
  await focusEditor(editor, "end");
  // A doubled opening brace types a single one, so this enters two. The pill appears once the
  // second closing brace is there.
  await userEvent.keyboard(" {{{{resource:slack_channel}}");
  await userEvent.click(page.getByText("Slack channels"));
  await userEvent.click(page.getByRole("option", { name: "general" }));
  await userEvent.click(page.getByRole("option", { name: "beta" }));
  await expect.poll(markdown).toBe("Post in {{resource:slack_channel:C_general,C_beta}}");
  await expect.element(page.getByText("general, beta")).toBeVisible();

  await userEvent.fill(page.getByRole("combobox"), "gen");
  // The list must have narrowed before the next click, or that could hit an option about to move.
  await expect.poll(() => page.getByRole("option").elements()).toHaveLength(1);
  // Choosing an option again takes it away. With both gone the selection is null and the markdown
  // has no keys.
  await userEvent.click(page.getByRole("option", { name: "general" }));
  await userEvent.clear(page.getByRole("combobox"));
  await userEvent.click(page.getByRole("option", { name: "beta" }));
  await expect.poll(markdown).toBe("Post in {{resource:slack_channel}}");
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("combobox")).not.toBeInTheDocument();
  await expect.poll(() => editor.view.hasFocus()).toBe(true);
});

// The empty key between the commas is dropped. C_gone isn't in the list and keeps its key as its
// label, and the kind that no list is known for doesn't disturb the pill beside it.
test("a pill from a text gets the names of what it names", async () => {
  const { markdown } = await open(
    "{{resource:slack_channel:C_general,,C_gone}} and {{resource:unknown_thing}}",
  );
  await expect.element(page.getByText("general, C_gone")).toBeVisible();
  expect(markdown()).toContain("{{resource:slack_channel:C_general,C_gone}}");
});

test("without a connection the pill leads to where the service is connected, until it is", async () => {
  const failure = { detail: "Slack isn't connected", status_code: 409, code: "integration_not_connected" };
  const fetchOptions = vi.fn(async (): Promise<ResourceOption[]> => Promise.reject(failure));
  await open("{{resource:slack_channel}}", fetchOptions);
  await userEvent.click(page.getByText("Slack channels"));
  await expect.element(page.getByText("Open settings to connect Slack.")).toBeVisible();
  // The new answer must be in place before the window gets focus, which stands for somebody coming
  // back from connecting the service.
  fetchOptions.mockResolvedValue(OPTIONS);
  window.dispatchEvent(new Event("focus"));
  await expect.element(page.getByRole("option", { name: "random" })).toBeVisible();
});

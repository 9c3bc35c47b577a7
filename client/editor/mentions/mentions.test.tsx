import { EditorContent } from "@tiptap/react";
import { getDefaultStore } from "jotai";
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { featuresConfigAtom, RESET_FEATURES } from "@/client/core/features/features-store";
import type { CanvasApi, CanvasApiCallbacks } from "@/client/editor/canvas-editor/canvas-api";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { getEditorMarkdown } from "@/client/editor/markdown/editor-markdown";
import { fakeService } from "@/client/testing/fake-service";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { UserMentionMenu } from "./user-mention-menu";

const PEOPLE = [
  { id: "user_ben", full_name: "Ben Okafor", email: "ben@example.com" },
  { id: "user_ana", full_name: "Ana Ruiz", email: "ana@example.com" },
];
const FEATURES = {
  inline_chat_change_proposals: false,
  canvas_user_mentions: true,
  canvas_audience_mentions: true,
};

function listOf(data: unknown[]) {
  return { data, page_info: { end_cursor: null, has_next_page: false } };
}

beforeEach(() => {
  const features = { canvas_audience_mentions: true };
  getDefaultStore().set(featuresConfigAtom, {
    ...RESET_FEATURES,
    snapshot: { ...RESET_FEATURES.snapshot, features },
  });
});

async function write(content: string, callbacks: Partial<CanvasApiCallbacks> = {}) {
  const service = fakeService({
    "GET /users": ({ url }: Request) => {
      const query = new URL(url).searchParams.get("query")?.toLowerCase() ?? "";
      return Response.json(listOf(PEOPLE.filter((each) => each.full_name.toLowerCase().includes(query))));
    },
    "GET /groups": listOf([]),
  });
  const canvasApi = {
    canvas: null,
    config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
    api: { onError: vi.fn(), userMentionMenu: UserMentionMenu, ...callbacks },
  } satisfies CanvasApi;
  const editor = openEditor({
    content,
    extensions: createCanvasEditorExtensions({ allowTableHeaderCells: true }),
    onBeforeCreate: ({ editor: { storage } }) => Object.assign(storage, { canvasApi, features: FEATURES }),
  });
  const screen = await openView(<EditorContent editor={editor} />);
  await focusEditor(editor, "end");
  return {
    editor,
    screen,
    service,
    api: canvasApi.api,
    options: screen.getByRole("option"),
    text: () => getEditorMarkdown(editor),
  };
}

test("a name behind an at sign finds its person, who takes its place", async () => {
  const { screen, options, text } = await write("Ask ");
  await userEvent.keyboard(" @");
  await expect.element(options.first()).toHaveTextContent("Ana Ruiz");
  await userEvent.keyboard("{ArrowUp}");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("everyone");
  await userEvent.keyboard("ben o");
  await expect.element(screen.getByRole("option", { selected: true })).toHaveTextContent("Ben Okafor");
  await userEvent.keyboard("{Enter}");
  await expect.poll(text).toBe("Ask [@Ben Okafor](/users/user_ben)");
  await userEvent.keyboard("now");
  expect(text()).toBe("Ask [@Ben Okafor](/users/user_ben) now");
  await expect.element(options.first()).not.toBeInTheDocument();
});

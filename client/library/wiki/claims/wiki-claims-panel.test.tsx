/*
 * Drives the claims panel in a real browser inside a TipTap editor, from the page's frontmatter to
 * what people see and back. `openWikiPage` mounts the editor and hands out a reader and a writer
 * of the document's claims, so a test can act on the screen and poll the record, or change the
 * record and look at the screen. The shared locators find their elements anew at each use, so they
 * outlive a row that is mounted again elsewhere.
 */
import type { Editor } from "@tiptap/core";
import { EditorContent, useEditor } from "@tiptap/react";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Canvas } from "@/api/types";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { createCanvasEditorExtensions } from "@/client/editor/extensions/canvas-extensions";
import { updateWikiClaim, type WikiClaimRecord } from "@/client/editor/links/wiki-claims";
import { openView } from "@/client/testing/open-view";
import { WikiClaimsPanel } from "./wiki-claims-panel";

/**
 * Quotes, blanks, a percent sign and a hash would each break a slug put raw into a selector or an
 * address.
 */
const SLUG = '50% "of them" by #1';
/**
 * Neither evidence item of the first claim may become a link: one is a script URL, the other a
 * canvas whose preview comes back as null.
 */
const TEXT = `---
claims:
  - slug: first
    text: The beta opens in March
    status: supported
    note: Ask Ben
    evidence:
      - kind: url
        url: javascript:alert(1)
      - kind: canvas
        canvas_id: memo_gone
        history_id: version_1
  - slug: ${JSON.stringify(SLUG)}
    text: Half of them come back
    status: contested
---

It [opens soon](#wiki-claim:first).
`;

interface WikiPageProps {
  readonly canEdit: boolean;
  readonly onCreate: (editor: Editor) => void;
}

/** The text of a wiki page, as its canvas's page shows it. */
function WikiPage({ canEdit, onCreate }: WikiPageProps) {
  const [extensions] = useState(() => createCanvasEditorExtensions({ allowTableHeaderCells: true }));
  const editor = useEditor({
    extensions,
    content: TEXT,
    editable: canEdit,
    immediatelyRender: true,
    shouldRerenderOnTransaction: false,
    editorProps: { attributes: { class: "korvel-markdown notes-editor" } },
    // Connected before the editor's view exists, so that what is drawn inside it finds the canvas
    // API from its first render.
    onBeforeCreate: ({ editor: created }) =>
      connectToPage(created, {
        canvasApi: {
          canvas: { id: "memo_1", canvas_type: "wiki" } as Canvas,
          config: { userCanEditCanvas: canEdit, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
          api: { onError: vi.fn(), wikiClaimsPanel: WikiClaimsPanel, fetchCanvasPreview: async () => null },
        },
      }),
    onCreate: ({ editor: created }) => onCreate(created),
  });
  return <EditorContent editor={editor} />;
}

async function openWikiPage({ address = "/", canEdit = true } = {}) {
  let editor: Editor | undefined;
  const onCreate = (created: Editor) => {
    editor = created;
  };
  const view = await openView(<WikiPage canEdit={canEdit} onCreate={onCreate} />, { address });
  return {
    ...view,
    // Read from the live document at each call, so it can be polled until an edit has arrived.
    claims: () => editor?.state.doc.firstChild?.attrs.hiddenFields.claims,
    change: (slug: string, changes: Partial<WikiClaimRecord>) =>
      editor && updateWikiClaim(editor, slug, changes),
  };
}

const head = page.getByText("2 claims");
const march = page.getByRole("button", { name: /The beta opens in March/ });
const note = page.getByRole("textbox", { name: "Note on this claim" });

test("a claim is annotated and contested in the page itself, and stays under the keys", async () => {
  const { claims } = await openWikiPage();
  await head.click();
  await march.click();
  await expect.element(note).toHaveValue("Ask Ben");
  await userEvent.fill(note, "  ");
  await userEvent.keyboard("{Enter}");
  // Blanks alone count as no note: the key leaves the record instead of keeping an empty string.
  await expect.poll(() => claims()[0]).not.toHaveProperty("note");
  await userEvent.fill(note, "Ask Leila ");
  // Closing the row saves as well, without Enter, and the trailing blank doesn't reach the record.
  await march.click();
  await expect.poll(() => claims()[0].note).toBe("Ask Leila");

  await march.click();
  await page.getByRole("button", { name: "Contest claim" }).click();
  await expect.poll(() => claims()[0].status).toBe("contested");
  await expect.element(page.getByText("2 contested")).toBeVisible();
  // The row now stands in the other list with a new button, so this shows that the panel carried
  // the focus over.
  await expect.element(page.getByRole("button", { name: "Restore claim" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => claims()[0].status).toBe("supported");
});

test("who writes a note goes on writing when somebody else contests the claim", async () => {
  const { claims, change } = await openWikiPage();
  await head.click();
  await march.click();
  await note.click();
  // Nothing has been typed yet, so a note from elsewhere replaces the text even though the field
  // has focus.
  change("first", { note: "Ask Leila" });
  await expect.element(note).toHaveValue("Ask Leila");
  await userEvent.keyboard(" or");
  // With ` or` typed but not saved, this moves the row to the other list; the draft and the focus
  // must both come along.
  change("first", { status: "contested" });
  await expect.element(page.getByText("2 contested")).toBeVisible();
  await expect.element(note).toHaveValue("Ask Leila or");
  await userEvent.keyboard(" Ben{Enter}");
  await expect.poll(() => claims()[0]).toMatchObject({ status: "contested", note: "Ask Leila or Ben" });
});

test("who may only read sees notes and evidence, and no address that mustn't be followed", async () => {
  await openWikiPage({ canEdit: false });
  await head.click();
  await march.click();
  await expect.element(page.getByText("Ask Ben")).toBeVisible();
  await expect.element(page.getByText("Canvas unavailable")).toBeVisible();
  const evidence = [...document.querySelectorAll("[data-wiki-claim-evidence]")];
  // One null for each item: both are drawn, and neither holds a link.
  expect(evidence.map((row) => row.querySelector("a"))).toEqual([null, null]);
  expect(note.query()).toBeNull();
  expect(page.getByRole("button", { name: "Contest claim" }).query()).toBeNull();
});

test("a claim that the address names opens, however it is called, and the address then names it no more", async () => {
  const { address } = await openWikiPage({ address: `/#wiki-claim:${encodeURIComponent(SLUG)}` });
  // Only the second claim has no evidence, so this text shows that its row is the open one.
  await expect.element(page.getByText("No cited sources")).toBeVisible();
  await expect.poll(address).toBe("/");
});

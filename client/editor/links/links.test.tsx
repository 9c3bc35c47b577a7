/*
 * Drives real editors in a browser through the whole life of links: made while typing, hovered,
 * clicked, edited and copied. The open helper connects an editor to a page with the id memo_1 and
 * mounts it, and each test then acts by pointer and keyboard. Results are read from the drawn
 * page, from the editor's Markdown, or from callbacks and document events that are listened to.
 */
import { EditorContent } from "@tiptap/react";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasApiCallbacks, CanvasPreview } from "@/client/editor/canvas-editor/canvas-api";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";
import {
  type WikiClaimPopoverOpenDetail,
  wikiClaimPopoverClose,
  wikiClaimPopoverOpen,
} from "./wiki-claim-events";

const WEB = "https://app.korvel.example";
const ID = "memo_01h455vb4pex5vsknk084sn02q";

interface Options {
  readonly canEdit?: boolean;
  readonly api?: Partial<CanvasApiCallbacks>;
}

/**
 * Tests replace only the callbacks they watch. The same canEdit sets both the editor and the
 * page's config, so the two can't disagree.
 */
async function open(content: string, { canEdit = true, api }: Options = {}) {
  const editor = openEditor({
    content,
    editable: canEdit,
    editorProps: { attributes: { class: "notes-editor korvel-markdown" } },
    // The page is connected before the editor is built, so its parts find the canvas and config
    // from their first use.
    onBeforeCreate: ({ editor }) =>
      connectToPage(editor, {
        canvasApi: {
          canvas: { id: "memo_1" },
          config: {
            userCanEditCanvas: canEdit,
            isDesktopClient: false,
            apiBaseUrl: WEB,
            webBaseUrl: `${WEB}/`,
          },
          api: { onError: () => {}, ...api },
        },
      }),
  });
  await openView(<EditorContent editor={editor} />);
  return editor;
}

test("a canvas id becomes a link for who writes it, and a link that was taken away stays away", async () => {
  const editor = await open("See");
  await focusEditor(editor, "end");
  // The space before the id parts it from "See"; joined to the word it would be other text.
  await userEvent.keyboard(` ${ID}`);
  const link = page.getByRole("link", { name: ID });
  await expect.element(link).toHaveAttribute("href", `${WEB}/m/${ID}`);
  // Taking the link away leaves the id in the text, where it could be found and linked again.
  editor.chain().selectAll().unsetLink().focus("end").run();
  // Typing on is what might bring the link back, so its absence is checked only afterwards.
  await userEvent.keyboard(" again");
  await expect.element(page.getByText(`See ${ID} again`)).toBeVisible();
  await expect.element(link).not.toBeInTheDocument();
});

test("ids that stood there before are linked where they may be, and never by a reader", async () => {
  // The second id stands in inline code, so exactly one of the two becomes a link.
  const editor = await open(`${ID}\n\n\`${ID}\``);
  await expect.poll(() => page.getByRole("link").elements()).toHaveLength(1);
  const reader = await open(ID, { canEdit: false });
  // A reader can't type, so the change is dispatched directly. Position 1 is the start of the
  // first paragraph.
  reader.view.dispatch(reader.state.tr.insertText(`${ID} `, 1));
  // "](" stands in the Markdown of a link whose text differs from plain words, which makes it a
  // short test for any link here.
  expect(getEditorMarkdown(reader)).not.toContain("](");
  expect(getEditorMarkdown(editor)).toContain("](");
});

test("resting on a link to a canvas shows how that canvas begins", async () => {
  // The two entries cover an excerpt and a title alone. An id that isn't listed, such as memo_4,
  // gives null.
  const previews = new Map([
    ["memo_2", { title: "Plan", excerpt: "We <b>begin</b> in May." }],
    ["memo_3", { title: "Empty plan", excerpt: "" }],
  ]);
  const fetchCanvasPreview = vi.fn(async (id: string) => previews.get(id) ?? null);
  await open(
    "[two](/m/memo_2) [three](/m/memo_3) [none](/m/memo_4) [self](/m/memo_1) [web](https://a.example)",
    {
      api: { fetchCanvasPreview },
    },
  );
  // The tags in the excerpt are expected as visible characters and not as bold type.
  for (const [link, text] of [
    ["two", "We <b>begin</b> in May."],
    ["three", "Empty plan"],
    ["none", "Preview unavailable"],
  ] as const) {
    await userEvent.hover(page.getByRole("link", { name: link }));
    await expect.element(page.getByText(text)).toBeVisible();
  }
  // The canvas's own link asks for no preview, and the card left from "none" has to go.
  await userEvent.hover(page.getByRole("link", { name: "self" }));
  await expect.element(page.getByText("Preview unavailable")).not.toBeVisible();
  await userEvent.hover(page.getByRole("link", { name: "web" }));
  // Neither the own canvas nor the web address was asked for, and each of the others only once.
  expect(fetchCanvasPreview.mock.calls.flat()).toEqual(["memo_2", "memo_3", "memo_4"]);
});

test("a preview that arrives after its editor has gone leaves nothing on the page", async () => {
  // Resolving is handed out of the promise, so the test decides when the preview arrives.
  let answer = (_: CanvasPreview) => {};
  const preview = new Promise<CanvasPreview>((resolve) => {
    answer = resolve;
  });
  const editor = await open("[two](/m/memo_2)", { api: { fetchCanvasPreview: () => preview } });
  await userEvent.hover(page.getByRole("link"));
  // Waits for the loading dots, which show that the request is under way before the editor goes.
  await expect.element(page.getByRole("status")).toBeVisible();
  editor.destroy();
  answer({ title: "Late", excerpt: "" });
  // Handlers attached to the promise earlier run before this await continues, so a late card would
  // be there by now.
  await preview;
  // ReactRenderer gives its element this class, and cards hang directly on the body.
  expect(document.querySelectorAll("body > .react-renderer")).toHaveLength(0);
});

test("a citation shows the words it rests on, which stay while the pointer is on them", async () => {
  // Stands in for the real window.open, so that no tab opens and the call can be checked.
  const follow = vi.spyOn(window, "open").mockReturnValue(null);
  await open(`It holds [source](https://files.example/?cited_text=It%20%3Cb%3Eholds%3C%2Fb%3E.)`);
  // Once the card is open it has a link labelled "source" too. The card is appended to the body,
  // so the first match stays the one in the text.
  const citation = page.getByRole("link", { name: "source" }).first();
  await userEvent.hover(citation);
  const text = page.getByText("It <b>holds</b>.");
  await expect.element(text).toBeVisible();
  // Moving from the link onto the card has to cancel the hiding that leaving the link may have
  // begun.
  await userEvent.hover(text);
  await expect.element(text).toBeVisible();
  await userEvent.unhover(text);
  // Goes after the delay and the fade, 240 ms together, which the waiting assertion allows for.
  await expect.element(text).not.toBeVisible();
  await userEvent.click(citation);
  // The address lies outside the client, so followLink opens a new tab. Exactly one call shows
  // that the click isn't followed twice.
  expect(follow).toHaveBeenCalledExactlyOnceWith(
    "https://files.example/?cited_text=It%20%3Cb%3Eholds%3C%2Fb%3E.",
    "_blank",
    "noopener,noreferrer",
  );
});

/**
 * Two slugs differ only in the spaces around them, which makes a duplicate. The three links lead
 * to a claim that exists, to one that doesn't, and to one on another canvas.
 */
const CLAIMS = `---
title: On call
claims:
  - slug: uptime
    text: We are up
  - slug: " uptime "
    text: We are up all year
    note: Since May
---

[up](wiki-claim:uptime) [gone](#wiki-claim:gone) [far](/m/memo_2#wiki-claim:uptime)`;

test("a claim link tells of its claim, and what is changed there is the claim that was shown", async () => {
  const editor = await open(CLAIMS);
  const opened = vi.fn((_: CustomEvent<WikiClaimPopoverOpenDetail>) => {});
  document.addEventListener(wikiClaimPopoverOpen, opened);
  onTestFinished(() => document.removeEventListener(wikiClaimPopoverOpen, opened));

  // No record belongs to this slug, so the click sends no opening event. That is why a single one
  // is counted after the second click.
  await userEvent.click(page.getByRole("link", { name: "Missing wiki claim gone" }));
  await userEvent.click(page.getByRole("link", { name: "Show wiki claim uptime: We are up all year" }));
  expect(opened).toHaveBeenCalledOnce();
  const { detail } = opened.mock.calls[0]?.[0] ?? {};
  // Number 2 shows that the later of the two duplicates is the one the link tells of.
  expect(detail).toMatchObject({ claimNumber: 2, mode: "click", currentCanvasId: "memo_1", canEdit: true });

  // An empty note takes the field away instead of storing "". The first record must stay as it
  // was, though its slug reads the same.
  detail?.onUpdateClaim({ text: "We were up", note: "" });
  const { claims } = editor.state.doc.firstChild?.attrs.hiddenFields ?? {};
  expect(claims).toEqual([
    { slug: "uptime", text: "We are up" },
    { slug: " uptime ", text: "We were up" },
  ]);
  // The link tells what the page records by now.
  const link = page.getByRole("link", { name: "Show wiki claim uptime: We were up" });
  await expect.element(link).toBeVisible();

  // Where text is selected the card makes room for its menu.
  const closed = vi.fn();
  document.addEventListener(wikiClaimPopoverClose, closed);
  onTestFinished(() => document.removeEventListener(wikiClaimPopoverClose, closed));
  // The first click opens the popover and the second selects the word. The selection then closes
  // it once, and the click that ends the double click opens nothing.
  await userEvent.dblClick(link);
  expect(editor.state.selection.empty).toBe(false);
  expect(closed).toHaveBeenCalledOnce();
});

test("links that are copied keep the address they were written with", async () => {
  const editor = await open(CLAIMS);
  const markup = editor.getHTML();
  // The copied markup carries the full address so that it can be followed elsewhere. The written
  // one travels beside it in data-original-href.
  expect(markup).toContain(`href="${WEB}/m/memo_2#wiki-claim:uptime"`);
  const copy = openEditor({ content: { type: "doc", content: [{ type: "paragraph" }] } });
  copy.commands.setContent(markup);
  // Equal Markdown shows that parsing preferred the written address; the full one would have
  // changed the text of the far link.
  expect(getEditorMarkdown(copy)).toBe(getEditorMarkdown(editor));
});

// Keys in braces are pressed, and ">3/" repeats one three times. In the second row "unpack.my "
// loses three characters, leaving "unpack.", and " my" follows. In the seventh, nine steps back
// from the end of "exmple.com " reach the place after "ex", where the "a" makes "example.com" and
// the address changes with it.
test.each([
  ["unpack.My bag, see notes.md ", "unpack.My bag, see notes.md"],
  ["unpack.my {Backspace>3/} my", "unpack. my"],
  ["unpack.my {ArrowLeft}{ArrowLeft}{ArrowLeft} {End}bag", "unpack. my bag"],
  ["unpack.my {ArrowLeft}{ArrowLeft}{ArrowLeft}{Enter}", "unpack.\n\nmy "],
  ["a.example.com {Backspace}/plan.", "[a.example.com/plan](http://a.example.com/plan)."],
  ["https://a.example {Backspace}/plan now", "[https://a.example/plan](https://a.example/plan) now"],
  ["exmple.com {ArrowLeft>9/}a{End}ok", "[example.com](http://example.com) ok"],
  ["example.com {Backspace}. So", "[example.com](http://example.com). So"],
])("a link that made itself follows what becomes of its text: %s", async (keys, markdown) => {
  const editor = await open("");
  await focusEditor(editor, "end");
  await userEvent.keyboard(keys);
  // Space at the end is cut from both sides, since some rows leave a typed blank there.
  expect(getEditorMarkdown(editor).trimEnd()).toBe(markdown.trimEnd());
});

/*
 * Runs carets and avatar markers in a browser against one collaboration provider that never
 * reaches a server. The editors share the provider's document; a colleague is a separate
 * awareness, whose encoded states are applied to the provider's as if they had come over the
 * network. Several tests move such a cursor or the text around it and then measure elements on the
 * page. Two drive the cursor manager alone with fake timers, and one counts what is left after
 * garbage collection.
 */
import { Editor } from "@tiptap/core";
import { Collaboration } from "@tiptap/extension-collaboration";
import { StarterKit } from "@tiptap/starter-kit";
import { absolutePositionToRelativePosition, type SyncPluginState, ySyncPluginKey } from "@tiptap/y-tiptap";
import { getDefaultStore } from "jotai";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { cdp } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import { Awareness, applyAwarenessUpdate, encodeAwarenessUpdate } from "y-protocols/awareness";
import { Doc } from "yjs";
import type { CurrentUser } from "@/api/types";
import { sessionAtom } from "@/client/core/session/session";
import type { AwarenessState } from "@/client/editor/collaboration/provider/awareness-state";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { collaborationCaret } from "./collaboration-caret";
import { RemoteSelectionAvatars } from "./remote-selection-avatars";
import { useCanvasCollaborators } from "./use-canvas-collaborators";

const ANA = { id: "user_ana", name: "Ana Ruiz", color: "#fed7aa" };
const BEN = { id: "user_ben", name: "Ben Okafor", color: "#bbf7d0" };

let provider: KorvelCollaborationProvider;
const editors: Editor[] = [];

beforeEach(() => {
  // A socket that never opens or answers, so that whatever changes in a test comes from the test
  // itself.
  vi.stubGlobal(
    "WebSocket",
    class extends EventTarget {
      close() {}
    },
  );
  KorvelCollaborationProvider.configure(
    "ws://nowhere",
    async () => "token",
    () => undefined,
  );
  const name = buildCollaborationDocumentName({ orgId: "org", canvasId: "memo", isActionItems: false });
  provider = KorvelCollaborationProvider.instanceForDocumentName(name);
});
afterEach(() => {
  // Emptied by splice, so that the next test starts without editors. They go before the provider
  // whose document they show.
  for (const editor of editors.splice(0)) editor.destroy();
  KorvelCollaborationProvider.closeAll();
  vi.unstubAllGlobals();
});

/**
 * Each editor opened here shows the same document. The history of StarterKit is off, as
 * Collaboration brings its own; cursorViewId tells several editors of the window apart.
 */
function openEditor(cursorViewId = "default"): Editor {
  const element = document.body.appendChild(document.createElement("div"));
  const editor = new Editor({
    element,
    extensions: [
      StarterKit.configure({ undoRedo: false }),
      Collaboration.configure({ document: provider.document }),
      collaborationCaret({ provider, user: ANA, cursorViewId }),
    ],
  });
  editors.push(editor);
  return editor;
}

/** Opens another window of that person in the same document. */
function joinAs(user: typeof BEN) {
  // A document of its own gives it another client id than the provider's.
  const awareness = new Awareness(new Doc());
  const tell = (state: AwarenessState | null) => {
    // Null takes the person away. The state is spread after user, so a test can put another user
    // in its place.
    awareness.setLocalState(state && { user, ...state });
    if (provider.awareness) {
      applyAwarenessUpdate(
        provider.awareness,
        encodeAwarenessUpdate(awareness, [awareness.clientID]),
        "test",
      );
    }
  };
  return { tell, clientId: awareness.clientID };
}

const ownHead = () => provider.awareness?.getLocalState()?.cursor?.absHead;

test("the window's caret is that of the focused editor, and stays when another one loses the focus", async () => {
  const first = openEditor("first");
  first.commands.setContent("<p>One</p><p>Two</p>");
  const second = openEditor("second");
  // The first paragraph takes up positions 0 to 5 with its edges, so 2 lies behind its first
  // letter and 7 behind the first letter of the second.
  first.commands.focus(2);
  await vi.waitFor(() => expect(ownHead()).toBe(2));
  second.commands.focus(7);
  await vi.waitFor(() => expect(ownHead()).toBe(7));
  // One letter before it moves the second editor's caret from 7 to 8. The first editor changes
  // without the focus here, and must not clear a cursor that it didn't publish.
  first.commands.insertContentAt(1, "x");
  expect(ownHead()).toBe(8);
  second.commands.blur();
  await vi.waitFor(() => expect(ownHead()).toBeUndefined());
});

test("others are marked beside their block until they leave, wherever they say they are", async () => {
  const editor = openEditor();
  editor.commands.setContent("<p>One</p><p>Two</p>");
  const screen = await render(<RemoteSelectionAvatars editor={editor} />);
  const marker = screen.getByRole("img", { name: BEN.name });
  const ben = joinAs(BEN);
  ben.tell({ cursor: { absHead: 2, absAnchor: 2 } });
  await expect.element(marker).toBeInTheDocument();
  const top = marker.element().getBoundingClientRect().top;
  ben.tell({ cursor: { absHead: 7, absAnchor: 7 } });
  await vi.waitFor(() => expect(marker.element().getBoundingClientRect().top).toBeGreaterThan(top));
  // The text ends long before 900, so there is no block to stand beside and the marker goes.
  ben.tell({ cursor: { absHead: 900, absAnchor: 900 } });
  await expect.element(marker).not.toBeInTheDocument();
  ben.tell({ cursor: { absHead: 2, absAnchor: 2 } });
  await expect.element(marker).toBeInTheDocument();
  ben.tell(null);
  await expect.element(marker).not.toBeInTheDocument();
});

test("a mark goes along with its block, also in a text that doesn't fill its window", async () => {
  const editor = openEditor();
  // Keeps the text 300 pixels high when a line is added, so that a change of its size can't be
  // what moves the mark.
  editor.view.dom.style.minHeight = "300px";
  editor.commands.setContent("<p>One</p><p>Two</p>");
  const screen = await render(<RemoteSelectionAvatars editor={editor} />);
  const ben = joinAs(BEN);
  ben.tell({ cursor: { absHead: 7, absAnchor: 7 } });
  const marker = screen.getByRole("img", { name: BEN.name });
  await expect.element(marker).toBeInTheDocument();
  const topOf = (element: Element | undefined) => element?.getBoundingClientRect().top ?? 0;
  // Its words are parted by the caret.
  const block = screen.getByText("Two").element();
  const distance = () => Math.round(topOf(marker.element()) - topOf(block));
  const before = distance();
  // Five positions more above it: the caret in the marked block goes from 7 to 12.
  editor.commands.insertContentAt(0, "<p>New</p>");
  const { type, binding } = ySyncPluginKey.getState(editor.state) as SyncPluginState;
  const head = { ...absolutePositionToRelativePosition(12, type, binding.mapping) };
  ben.tell({ cursor: { absHead: 12, absAnchor: 12, head, anchor: head } });
  await vi.waitFor(() => expect(distance()).toBe(before));

  // That window hasn't heard of it yet, and still counts the letters of a line that is gone.
  editor.commands.insertContentAt(editor.state.doc.content.size, "<p>Last</p>");
  // Takes the new first line away again, so the caret's true place is back at 7. The published 12
  // now points into the last line, and only the relative place still leads to the right block.
  editor.commands.deleteRange({ from: 0, to: 5 });
  await vi.waitFor(() => expect(distance()).toBe(before));
});

test("nobody's lines move when a colleague chooses a whole block", async () => {
  const editor = openEditor();
  editor.commands.setContent("<p>One</p><p>Two</p>");
  const { dom } = editor.view;
  const height = dom.offsetHeight;
  const { type, binding } = ySyncPluginKey.getState(editor.state) as SyncPluginState;
  const placeOf = (position: number) => ({
    ...absolutePositionToRelativePosition(position, type, binding.mapping),
  });
  // From 0 to 5 is the whole first paragraph. That puts the head between two blocks, where a drawn
  // caret could take up a line of its own.
  joinAs(BEN).tell({ cursor: { absAnchor: 0, absHead: 5, anchor: placeOf(0), head: placeOf(5) } });
  // Until the caret is drawn, an unchanged height would prove nothing.
  await vi.waitFor(() => expect(dom.querySelector(".collaboration-carets__caret")).not.toBeNull());
  expect(dom.offsetHeight).toBe(height);
});

test("a mark follows the lines that are written above it in a long text before the page is drawn", async () => {
  const editor = openEditor();
  editor.commands.setContent("<p>One</p>".repeat(150));
  const screen = await render(<RemoteSelectionAvatars editor={editor} />);
  const { type, binding } = ySyncPluginKey.getState(editor.state) as SyncPluginState;
  // Each line is five positions long, so 12 lies in the third, which has the index 2.
  const head = { ...absolutePositionToRelativePosition(12, type, binding.mapping) };
  joinAs(BEN).tell({ cursor: { absHead: 12, absAnchor: 12, head, anchor: head } });
  const marker = screen.getByRole("img", { name: BEN.name });
  await expect.element(marker).toBeInTheDocument();
  const topOf = (element: Element | undefined) => element?.getBoundingClientRect().top ?? 0;
  // A live collection: after a split it holds the new line, too.
  const lines = editor.view.dom.children;
  const distance = (line: number) => topOf(marker.element()) - topOf(lines[line]);
  const before = distance(2);
  for (let line = 3; line < 6; line++) {
    // Position 4 is the end of the first line. Each split puts one more line above the marked one,
    // which goes from index 2 to 3, 4 and 5. The distance is read at once, without waiting for a
    // frame.
    editor.chain().setTextSelection(4).splitBlock().run();
    // Marks stand on whole pixels, lines needn't.
    expect(Math.abs(distance(line) - before)).toBeLessThanOrEqual(1);
  }
  // A line that is dragged from above to below leaves the text as high as it was.
  const { tr, doc } = editor.state;
  const dragged = doc.child(0);
  // Inserted at the end first, so that the range from 0 still fits the line to delete. With one
  // line fewer above, the marked one goes from index 5 to 4.
  editor.view.dispatch(tr.insert(doc.content.size, dragged).delete(0, dragged.nodeSize));
  expect(Math.abs(distance(4) - before)).toBeLessThanOrEqual(1);
});

test("a caret shows its name for a second after it last moved", () => {
  vi.useFakeTimers();
  const { collaborationCursorsManager: carets } = provider;
  const caret = carets.renderCursor(BEN, 7);
  const isNamed = () => caret.classList.contains("collaboration-carets__caret--moving");
  // Moves come at 0, 400 and 800 milliseconds, and the loop ends at 1200.
  for (const absHead of [1, 2, 3]) {
    carets.handleAwarenessUpdate(7, { absHead, absAnchor: absHead });
    vi.advanceTimersByTime(400);
  }
  // Now it is 1700, which is 900 after the last move; a second counted from the first one would be
  // long over. The next 100 complete it.
  vi.advanceTimersByTime(500);
  expect(isNamed()).toBe(true);
  vi.advanceTimersByTime(100);
  expect(isNamed()).toBe(false);
  vi.useRealTimers();
});

test("names leave the text to its readers while their people write on, and while others write above", () => {
  vi.useFakeTimers();
  const { collaborationCursorsManager: carets } = provider;
  // The clock identifies the caret's place in the shared text, absHead its position in the editor.
  // The same clock with a higher position is a caret pushed along by writing.
  const writeAt = (clock: number, absHead: number) => {
    const place = { item: { client: 7, clock } };
    carets.handleAwarenessUpdate(7, { anchor: place, head: place, absAnchor: absHead, absHead });
  };
  writeAt(1, 10);
  const caret = carets.renderCursor(BEN, 7);
  const isNamed = () => caret.classList.contains("collaboration-carets__caret--moving");
  expect(isNamed()).toBe(true);
  // Five letters take 1250 milliseconds. As the relative place stays the same, none of them starts
  // the second anew.
  for (let letter = 1; letter < 6; letter++) {
    vi.advanceTimersByTime(250);
    writeAt(1, 10 + letter);
  }
  expect(isNamed()).toBe(false);
  writeAt(2, 40);
  expect(isNamed()).toBe(true);
  vi.useRealTimers();
});

test("nothing is kept of all the moves of those who are there", async () => {
  const place = { canvasId: "memo", orgId: "org", userId: ANA.id };
  const session = getDefaultStore().get(sessionAtom);
  getDefaultStore().set(sessionAtom, { ...session, user: { id: ANA.id } as CurrentUser });
  const { result } = await renderHook(() => useCanvasCollaborators(place));
  const ben = joinAs(BEN);
  const moves: WeakRef<object>[] = [];
  for (let absHead = 1; absHead < 12; absHead++) {
    // Whatever else a window tells of its person goes into the list with them.
    ben.tell({ user: { ...BEN, move: { absHead } } as typeof BEN, cursor: { absHead, absAnchor: absHead } });
    const { user } = provider.getClientAwarenessState(ben.clientId) ?? {};
    // Taken from the provider's state, since decoding the update made another object than the one
    // told above.
    moves.push(new WeakRef((user as unknown as { readonly move: object }).move));
    await new Promise((resolve) => setTimeout(resolve, 110));
  }
  expect(result.current).toHaveLength(1);
  await cdp().send("HeapProfiler.collectGarbage");
  // Up to three of the eleven may still be held, such as the latest; more would mean that old
  // states pile up.
  expect(moves.filter((move) => move.deref()).length).toBeLessThan(4);
});

test("a name at the end of a line stays within the text", async () => {
  const editor = openEditor();
  const { dom } = editor.view;
  dom.style.width = "120px";
  editor.commands.setContent("<p>A line to its end</p>");
  const { type, binding } = ySyncPluginKey.getState(editor.state) as SyncPluginState;
  // The line has seventeen letters and spaces and begins at 1, so 18 is its end.
  const head = { ...absolutePositionToRelativePosition(18, type, binding.mapping) };
  joinAs(BEN).tell({ cursor: { absHead: 18, absAnchor: 18, head, anchor: head } });
  // NaN fails the comparison, so the wait goes on until both elements are there.
  const rightOf = (selector: string) =>
    document.querySelector(selector)?.getBoundingClientRect().right ?? Number.NaN;
  await vi.waitFor(() =>
    expect(rightOf(".collaboration-carets__label")).toBeLessThanOrEqual(rightOf(".ProseMirror") + 1),
  );
});

test("of several people beside one line everybody can be found", async () => {
  const editor = openEditor();
  // Makes room for the pictures, whose left edge is 27 pixels left of the text: 20 for the picture
  // and 7 for the gap.
  editor.view.dom.style.marginLeft = "40px";
  editor.commands.setContent("<p>One</p><p>Two</p>");
  const screen = await render(<RemoteSelectionAvatars editor={editor} />);
  const mila = { id: "user_mila", name: "Mila Novak", color: "#fecaca" };
  for (const person of [BEN, mila]) joinAs(person).tell({ cursor: { absHead: 2, absAnchor: 2 } });
  const faceOf = ({ name }: typeof BEN) => screen.getByRole("img", { name });
  await expect.element(faceOf(mila)).toBeInTheDocument();
  const topOf = (person: typeof BEN) => faceOf(person).element().getBoundingClientRect().top;
  // The second in a pile stands 4 pixels lower, so that some of the one below still shows.
  expect(topOf(mila)).toBeGreaterThan(topOf(BEN));
  await faceOf(mila).hover();
  await expect.element(screen.getByText("Ben Okafor, Mila Novak")).toBeVisible();
});

/*
 * Runs the canvas text editor in a browser page and checks what it reports, who may change the
 * text, when the editor is replaced and how a shared document behaves. `show` renders a small host
 * that makes the canvas API and fills in default props. With the default null user the document
 * isn't shared and starts on `content`; with ANA it is, and the test plays the other side through
 * the collaboration provider, found by the document's name. The service is faked and the socket is
 * a stub, so a shared document stays unsynced until a test says otherwise.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { getDefaultStore } from "jotai";
import type { ComponentProps } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { applyUpdate, Doc, encodeStateAsUpdate, XmlElement, XmlText } from "yjs";
import type { Canvas, CurrentUser } from "@/api/types";
import { appQueryClient } from "@/client/core/api/queries";
import { sessionAtom } from "@/client/core/session/session";
import { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { LinkInterceptProvider } from "@/client/kit/basics/link-intercept";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { buildCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { REFUSED_EDIT, TOO_MUCH_OPEN } from "@/shared/collaboration/refused-edit";
import { CanvasContentEditor } from "./canvas-content-editor";
import { currentContentEditors } from "./current-editors";
import { useEditorCanvasApi } from "./use-editor-canvas-api";

const CANVAS: Canvas = { id: "memo_1", organization_id: "org", current_permission_level: "editor" };
/**
 * Has to be the name the editor itself uses, since the tests reach its provider by it.
 */
const DOCUMENT = buildCollaborationDocumentName({ orgId: "org", canvasId: CANVAS.id, isActionItems: false });
const ANA = { id: "user_ana", email: "ana@example.com", full_name: "Ana Ruiz" } as CurrentUser;
const FEATURES = {
  inline_chat_change_proposals: false,
  canvas_user_mentions: false,
  canvas_audience_mentions: false,
};

type Props = Partial<ComponentProps<typeof CanvasContentEditor>>;

/**
 * `props` are spread last, so a test can override any default, such as `user`. `canvas` is taken
 * out first because the API is made from it.
 */
function Document({ canvas = CANVAS, ...props }: Props) {
  const canvasApi = useEditorCanvasApi(canvas);
  return (
    <CanvasContentEditor
      canvas={canvas}
      canvasApi={canvasApi}
      user={null}
      markdownEngine="legacy"
      editorFeatures={FEATURES}
      {...props}
    />
  );
}

const show = (props: Props) =>
  render(<Document {...props} />, {
    // As a wrapper the provider also surrounds what `rerender` is given, so a bare Document
    // updates the mounted one instead of starting another.
    wrapper: ({ children }) => <QueryClientProvider client={appQueryClient}>{children}</QueryClientProvider>,
  });

beforeEach(() => {
  fakeService();
  // A socket that never opens, fails or delivers anything.
  vi.stubGlobal(
    "WebSocket",
    class extends EventTarget {
      close() {}
    },
  );
  getDefaultStore().set(sessionAtom, (session) => ({ ...session, user: ANA, isLoading: false }));
});

afterEach(() => {
  // Providers are found by document name, outside React. One left open could hand its text to the
  // next test that uses the same name.
  KorvelCollaborationProvider.closeAll();
});

test("what is written is reported with the text that stood there before", async () => {
  const onUpdate = vi.fn();
  await show({ content: "# Plan\n\nFirst", onUpdate });
  await userEvent.click(page.getByText("First"));
  await userEvent.keyboard(" and last");
  const updated = { ...CANVAS, content: "# Plan\n\nFirst and last" };
  // The second canvas has `content` as a getter, which this comparison reads. Only the last call
  // counts, since typing may be reported more than once on the way.
  await vi.waitFor(() => expect(onUpdate).toHaveBeenLastCalledWith(CANVAS, updated));
});

test("who may only read sees the text and can change nothing", async () => {
  await show({ canvas: { ...CANVAS, current_permission_level: "viewer" }, content: "Read me" });
  const document = page.getByRole("textbox", { name: "Document" });
  await expect.element(document).toHaveAttribute("contenteditable", "false");
  // The class sits on an element around the editor and follows from the rights alone, while
  // `contenteditable` also depends on whether the document is ready and accepted.
  expect(document.element().closest(".edits-disabled")).not.toBeNull();
});

test("rights that change while a document is open count at once, in the same editor", async () => {
  const screen = await show({ content: "Text" });
  const editor = currentContentEditors.get(CANVAS.id);
  await screen.rerender(<Document canvas={{ ...CANVAS, current_permission_level: "viewer" }} />);
  await expect.element(page.getByRole("textbox")).toHaveAttribute("contenteditable", "false");
  // A new editor would pass the check above as well, but would lose the caret and whatever else
  // the old one held.
  expect(currentContentEditors.get(CANVAS.id)).toBe(editor);
  // The API in the editor's storage is replaced after each render, which is how extensions learn
  // of new rights without being made again.
  expect(editor?.storage.canvasApi?.config.userCanEditCanvas).toBe(false);
});

test("what the page does for its editor stays the same until the canvas changes", async () => {
  const screen = await show({ content: "Text" });
  const given = currentContentEditors.get(CANVAS.id)?.storage.canvasApi;
  // The class name only serves to cause a render with the same canvas. The check is for identity:
  // an equal but new API object would fail it.
  await screen.rerender(<Document editorClassName="other" />);
  expect(currentContentEditors.get(CANVAS.id)?.storage.canvasApi).toBe(given);
});

test("only mentions that are switched on or off need another editor", async () => {
  const screen = await show({ content: "Text" });
  const editor = currentContentEditors.get(CANVAS.id);
  // This switch isn't in the component's key, so it only replaces the record in the editor's
  // storage. The next one turns the key from "false-false" to "true-false", which mounts another
  // editor.
  await screen.rerender(<Document editorFeatures={{ ...FEATURES, inline_chat_change_proposals: true }} />);
  expect(currentContentEditors.get(CANVAS.id)).toBe(editor);
  await screen.rerender(<Document editorFeatures={{ ...FEATURES, canvas_user_mentions: true }} />);
  expect(currentContentEditors.get(CANVAS.id)).not.toBe(editor);
});

test.each([
  ["takes the caret when it is empty", [""], true],
  ["leaves it to the reader when it has a text", ["One", "", "Two"], false],
])("a document that has arrived %s", async (_, lines, hasCaret) => {
  // `autoFocus` takes effect only once the document is ready, so the textbox must not have the
  // focus before anything has arrived.
  await show({ user: ANA, autoFocus: true });
  const provider = KorvelCollaborationProvider.instanceForDocumentName(DOCUMENT);
  await expect.element(page.getByRole("textbox")).not.toHaveFocus();
  // A second document plays the other writer. Its state goes over as one update, as changes from
  // elsewhere would. The row with three lines has an empty one in the middle, which must not make
  // the document count as empty.
  const arrived = new Doc();
  for (const words of lines) {
    const line = new XmlElement("paragraph");
    line.insert(0, [new XmlText(words)]);
    arrived.getXmlFragment("default").push([line]);
  }
  applyUpdate(provider.document, encodeStateAsUpdate(arrived));
  // Said by hand, as the stub socket never syncs. It comes after the update because readiness is
  // what lets the caret be placed, and by then the text must be there to be judged.
  provider.synced = true;
  await vi.waitFor(() => expect(page.getByRole("status").elements()).toHaveLength(0));
  // What would take the focus later has had its time.
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
  expect(document.activeElement === page.getByRole("textbox").element()).toBe(hasCaret);
});

test("a shared document that this window can't show whole is neither changed nor cut", async () => {
  const onContentError = vi.fn();
  await show({ user: ANA, onContentError });
  const shared =
    KorvelCollaborationProvider.instanceForDocumentName(DOCUMENT).document.getXmlFragment("default");
  // The second element is of a type that the editor's schema doesn't have, as if written by a
  // client that knows more blocks.
  shared.insert(0, [new XmlElement("paragraph"), new XmlElement("block_of_tomorrow")]);
  await vi.waitFor(() => expect(onContentError).toHaveBeenCalledOnce());
  await expect.element(page.getByRole("textbox")).toHaveAttribute("contenteditable", "false");
  // Looks at the shared document rather than the screen: an element removed there would be gone
  // for everybody else too.
  expect(shared.toArray().map((node) => (node as XmlElement).nodeName)).toContain("block_of_tomorrow");
});

test("who wrote what no document can hold writes no more there, and lets go of it knowingly", async () => {
  await openView(<Document user={ANA} />, { user: {} });
  const provider = KorvelCollaborationProvider.instanceForDocumentName(DOCUMENT);
  // Mocked so that nothing is really let go of; only the calls are counted.
  const startAnew = vi.spyOn(provider, "startAnew").mockResolvedValue();
  provider.permissionDeniedHandler(REFUSED_EDIT);
  await expect.element(page.getByRole("alert")).toHaveTextContent("Your latest changes can't be saved.");
  await expect.element(page.getByRole("textbox")).toHaveAttribute("contenteditable", "false");
  // The check at the top runs before each answer, so on the second round it shows that "Cancel"
  // didn't start anew. Only after "Go on" is one call expected.
  for (const answer of ["Cancel", "Go on"]) {
    expect(startAnew).not.toHaveBeenCalled();
    await page.getByRole("button", { name: "Open saved text" }).click();
    await page.getByRole("button", { name: answer }).click();
  }
  await expect.poll(() => startAnew.mock.calls).toHaveLength(1);
});

test("who has too much open is told why a document doesn't come, until it does", async () => {
  await show({ user: ANA });
  const provider = KorvelCollaborationProvider.instanceForDocumentName(DOCUMENT);
  provider.permissionDeniedHandler(TOO_MUCH_OPEN);
  await expect.element(page.getByRole("alert")).toHaveTextContent("You have too much open.");
  // A later admission on the same provider takes the notice back, without the editor being mounted
  // again.
  provider.authenticatedHandler("read-write");
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();
});

test("a paste that the page takes leaves the text alone", async () => {
  const onPaste = vi.fn(() => true);
  await show({ content: "Text", onPaste });
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/plain", "pasted");
  // It has to bubble, because it is dispatched on the element with the text while the editor
  // listens further up, and be cancelable, or `preventDefault` would do nothing.
  const paste = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true });
  page.getByText("Text").element().dispatchEvent(paste);
  expect(onPaste).toHaveBeenCalledOnce();
  // The anchors matter: a plain string would also match "Text" with the pasted word beside it.
  await expect.element(page.getByRole("textbox")).toHaveTextContent(/^Text$/);
});

test("links to places in the client go to the page, also with the middle button", async () => {
  // Preventing the default keeps the browser from following the link and leaving the test page.
  const intercept = vi.fn((event) => event.preventDefault());
  await render(
    <QueryClientProvider client={appQueryClient}>
      <LinkInterceptProvider value={intercept}>
        <Document content="[inside](#/m/memo_2) [outside](https://example.com)" />
      </LinkInterceptProvider>
    </QueryClientProvider>,
  );
  await userEvent.click(page.getByText("inside"));
  await userEvent.click(page.getByText("inside"), { button: "middle" });
  await userEvent.click(page.getByText("inside"), { button: "right" });
  await userEvent.click(page.getByText("outside"));
  // Of the four clicks two count, the left and the middle one on "inside". The right button also
  // fires an auxiliary click, so the handler has to tell the buttons apart, and "outside" is not a
  // place in the client.
  expect(intercept).toHaveBeenCalledTimes(2);
});

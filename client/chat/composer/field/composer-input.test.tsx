/*
 * Tries out the message input in a real browser. A small owner keeps the value in state and
 * repeats it in an output element, so the tests type or paste into the field and then compare the
 * text that reached the owner. The last two tables do without React: on a bare element they check
 * that a text survives the way into chips and back, and that a mention put in place of typed text
 * gets its spaces right.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeService } from "@/client/testing/fake-service";
import { renderComposerContent, serializeComposerContent } from "./composer-content";
import { ComposerInput, type ComposerInputProps } from "./composer-input";
import { insertMentionToken } from "./trigger-text";

const ANA = "<user:user_1/Ana>";
const CANVAS = `${location.origin}/m/memo_01h455vb4pex5vsknk084sn02q`;
/**
 * A locator looks for its element at each use, so it can be made before anything is rendered. The
 * name is the placeholder, which the input also carries as its label.
 */
const box = page.getByRole("textbox", { name: "Write" });

/**
 * Changes the value from outside, as an owner would. Rendering Composer sets it, so it can't be
 * called before.
 */
let show: (text: string) => void;

function Composer(props: Partial<ComposerInputProps>) {
  const [value, setValue] = useState("");
  const editorRef = useRef<HTMLDivElement>(null);
  show = setValue;
  return (
    <QueryClientProvider client={new QueryClient()}>
      <ComposerInput value={value} onChange={setValue} placeholder="Write" editorRef={editorRef} {...props} />
      <output>{value}</output>
    </QueryClientProvider>
  );
}

/**
 * An output element has the role "status". This reads it at once, so changes that arrive later
 * need expect.poll around it.
 */
const written = () => page.getByRole("status").element().textContent;

/**
 * The browser inserts nothing for an event made by a script, so whatever appears in the field was
 * put there by the input's own handler.
 */
function paste(content: Record<string, string>, files: readonly File[] = []) {
  const clipboardData = new DataTransfer();
  for (const [type, text] of Object.entries(content)) clipboardData.setData(type, text);
  for (const file of files) clipboardData.items.add(file);
  box
    .element()
    .dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
}

afterEach(() => vi.restoreAllMocks());

test("Enter sends, and Shift with Enter begins a new line", async () => {
  const onSubmit = vi.fn();
  await render(<Composer onSubmit={onSubmit} />);
  await userEvent.click(box);
  // Shift stays down for two Enters, which leaves an empty line between the words. The break at
  // the end must reach the value as exactly one.
  await userEvent.keyboard("hello{Shift>}{Enter}{Enter}{/Shift}you{Shift>}{Enter}{/Shift}");
  expect(written()).toBe("hello\n\nyou\n");
  await userEvent.keyboard("{Enter}{Control>}{Enter}{/Control}");
  expect(onSubmit.mock.calls).toEqual([[{ withModifier: false }], [{ withModifier: true }]]);
  // Sending leaves the text alone; to empty the field is up to the owner.
  expect(written()).toBe("hello\n\nyou\n");
});

test("on a touch device Enter only begins a new line", async () => {
  const onSubmit = vi.fn();
  await render(<Composer onSubmit={onSubmit} isMobile />);
  await userEvent.click(box);
  await userEvent.keyboard("a{Enter}b");
  expect(written()).toBe("a\nb");
  expect(onSubmit).not.toHaveBeenCalled();
});

test("an open menu takes the keys, and choosing a word of another script sends nothing", async () => {
  const onSubmit = vi.fn();
  const onCancelEdit = vi.fn();
  // True means that the menu took the key, which ends the handling before Enter or Escape is
  // looked at.
  const handleKeyDown = vi.fn(() => true);
  await render(
    <Composer
      onSubmit={onSubmit}
      onCancelEdit={onCancelEdit}
      autocomplete={{ updateMatch: vi.fn(), handleKeyDown }}
    />,
  );
  await userEvent.click(box);
  await userEvent.keyboard("{Enter}{Escape}");
  // From here on the menu lets keys pass, so only isComposing can keep the next Enter from
  // sending.
  handleKeyDown.mockReturnValue(false);
  const composing = { key: "Enter", isComposing: true, bubbles: true };
  box.element().dispatchEvent(new KeyboardEvent("keydown", composing));
  expect([onSubmit, onCancelEdit].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
  const isHandled = vi.fn();
  // The window hears the key after the input's handler, so defaultPrevented already has its final
  // value here.
  window.addEventListener("keydown", (event) => isHandled(event.defaultPrevented), { once: true });
  await userEvent.keyboard("{Escape}");
  expect(onCancelEdit).toHaveBeenCalledOnce();
  // Else the key would leave the field too.
  expect(isHandled).toHaveBeenCalledWith(true);
});

test("a text from outside is shown, and typing on keeps the caret in its place", async () => {
  await render(<Composer />);
  show(`Ask ${ANA}, please`);
  await expect.element(box).toHaveTextContent("Ask @Ana, please");
  await userEvent.click(box);
  // Each letter comes back as a new value from the owner. If that redrew the field, the caret
  // would be lost and the letters would land elsewhere.
  await userEvent.keyboard("{Control>}{Home}{/Control}Do ");
  expect(written()).toBe(`Do Ask ${ANA}, please`);
  show("Another");
  await expect.element(box).toHaveTextContent("Another");
  // No click comes before this, so the text from outside must leave the caret behind itself.
  await userEvent.keyboard(" one");
  expect(written()).toBe("Another one");
  show("");
  await expect.element(box).toHaveTextContent("");
  await expect.element(page.getByText("Write")).toBeVisible();
});

test("what is pasted keeps its mentions, its lines and the way back", async () => {
  await render(<Composer />);
  await userEvent.click(box);
  paste({ "text/plain": "a  <b>\r\n& c" });
  await expect.poll(written).toBe("a  <b>\n& c");
  // One undo has to take back the whole paste, not a part of it.
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.poll(written).toBe("");
  paste({ "text/plain": `Thanks ${ANA}` });
  await expect.poll(written).toBe(`Thanks ${ANA}`);
  await expect.element(page.getByRole("link", { name: "@Ana" })).toBeVisible();
});

test("a pasted link to a canvas takes the canvas's title, but one that asks for more stays a link", async () => {
  fakeService({ "GET /canvas/memo_01h455vb4pex5vsknk084sn02q": { data: { title: "Plan [1]" } } });
  await render(<Composer />);
  await userEvent.click(box);
  paste({ "text/plain": CANVAS });
  // The chip stands at once under a general label, and the title replaces it when the service
  // answers. Brackets in the title are escaped, else they would break the markdown link.
  await expect.poll(written).toBe(`[Canvas](${CANVAS}) `);
  await expect.poll(written).toBe(`[Plan \\[1\\]](${CANVAS}) `);
  paste({ "text/plain": `${CANVAS}?open=shareSettings` });
  await expect.poll(written).toBe(`[Plan \\[1\\]](${CANVAS}) ${CANVAS}?open=shareSettings`);
});

test("files and very long texts go to the owner", async () => {
  const onFileUpload = vi.fn();
  const onLargeTextPaste = vi.fn();
  await render(<Composer onFileUpload={onFileUpload} onLargeTextPaste={onLargeTextPaste} />);
  await userEvent.click(box);
  const file = new File(["x"], "x.png", { type: "image/png" });
  paste({}, [file]);
  // Five characters 4,000 times make 20,000, twice the 10,000 above which readPastedContent calls
  // a text large.
  paste({ "text/plain": "long ".repeat(4000) });
  expect(onFileUpload.mock.calls[0]?.[0]).toHaveLength(1);
  expect(onLargeTextPaste).toHaveBeenCalledOnce();
  // Neither paste may leave anything in the field itself.
  expect(written()).toBe("");
});

test.each([
  ["", "nothing"],
  ["\n", "a line break"],
  [`${ANA}${ANA}`, "mentions side by side"],
  [`a ${ANA}\n[Plan](${CANVAS})\n\nb`, "chips between lines"],
])("%j comes out as it went in (%s)", (text) => {
  // Rendering and serializing work on the nodes alone, so the element needn't be in the page.
  const editor = document.createElement("div");
  renderComposerContent(editor, text);
  expect(serializeComposerContent(editor)).toBe(text);
});

test.each([
  ["hi@an", 2, 5, `hi ${ANA} `],
  ["hi @an", 3, 6, `hi ${ANA} `],
  ["@an, then", 0, 3, `${ANA}, then`],
  ["@an then", 0, 3, `${ANA} then`],
  ["@anthen", 0, 3, `${ANA} then`],
])("a mention in place of part of %j touches no word", (text, start, end, result) => {
  const editor = document.createElement("div");
  const textNode = document.createTextNode(text);
  editor.append(textNode);
  insertMentionToken({ textNode, start, end }, ANA);
  expect(serializeComposerContent(editor)).toBe(result);
});

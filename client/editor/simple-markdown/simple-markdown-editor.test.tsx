/*
 * Runs the markdown field in a real browser and checks the traffic between it and its owner. The
 * first two tests use an owner that stores every change and passes it back; the others hand in a
 * fixed value. They cover the caret, texts that replace the current one, content without a
 * control, and the toolbar.
 */
import { useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { SimpleMarkdownEditor } from "./simple-markdown-editor";

const field = () => page.getByRole("textbox");

/** An owner that hands every text back, and can take another one from elsewhere. */
function Owner({
  first,
  other,
  onChange,
}: {
  first: string;
  other: string;
  onChange: (text: string) => void;
}) {
  const [value, setValue] = useState(first);
  // Completes the round trip: each edit is recorded and then comes back to the field as its value.
  const change = (text: string) => {
    onChange(text);
    setValue(text);
  };
  return (
    <>
      <SimpleMarkdownEditor value={value} onChange={change} />
      <button type="button" onClick={() => setValue(other)}>
        Take the other
      </button>
    </>
  );
}

test("a text that comes back from its owner leaves the caret where it is", async () => {
  const onChange = vi.fn();
  await render(<Owner first="one two" other="" onChange={onChange} />);
  await userEvent.click(field());
  // Three steps left from the end of "one two" put the caret before "two", so the typed "a b "
  // lands there. If a returning text reset the document, the caret would move between keys and the
  // letters would end up elsewhere.
  await userEvent.keyboard("{ArrowLeft}{ArrowLeft}{ArrowLeft}a b ");
  expect(onChange).toHaveBeenLastCalledWith("one a b two");
  await expect.element(field()).toHaveTextContent("one a b two");
});

test("a text from elsewhere is taken, also after a change that left the markdown as it was", async () => {
  const onChange = vi.fn();
  await render(<Owner first="one" other="**two**" onChange={onChange} />);
  await userEvent.click(field());
  // An empty paragraph at the end isn't written.
  await userEvent.keyboard("{End}{Enter}");
  // Forgets the calls made while typing, so that the last assertion speaks only of the text taken
  // from outside.
  onChange.mockClear();
  await userEvent.click(page.getByRole("button", { name: "Take the other" }));
  await expect.element(field()).toHaveTextContent("two");
  // A text that the owner sets must not be reported back to it as an edit.
  expect(onChange).not.toHaveBeenCalled();
});

test("what the field has no control for is still there after an edit", async () => {
  // A table, a checked task and a quote, none of which the field's toolbar can make. Only the last
  // paragraph is edited, so everything before it has to be written back exactly as it was read.
  const text = "| a | b |\n| --- | --- |\n| 1 | 2 |\n\n- [x] done\n\n> quoted\n\nend";
  const onChange = vi.fn();
  await render(<SimpleMarkdownEditor value={text} onChange={onChange} />);
  await userEvent.click(page.getByText("end"));
  await userEvent.keyboard("{End}!");
  expect(onChange).toHaveBeenLastCalledWith(`${text}!`);
});

test("selected text is formatted from the toolbar", async () => {
  const onChange = vi.fn();
  await render(<SimpleMarkdownEditor value="word" onChange={onChange} />);
  // A double click selects the word, and the toolbar shows only over selected text.
  await userEvent.dblClick(page.getByText("word"));
  await userEvent.click(page.getByRole("button", { name: "Bold" }));
  expect(onChange).toHaveBeenLastCalledWith("**word**");
  await expect.element(page.getByRole("button", { name: "Bold" })).toHaveAttribute("aria-pressed", "true");
});

/*
 * Drives the composer menu with keys and clicks in a browser, against a service whose answers are
 * made up here. Composer joins the input, the add button and the popover through one
 * useComposerMenu, and prints the text in an output element, where the tests read it. Each test
 * starts with openComposer, directly or through openSlowComposer, because that resets the shared
 * spies, sets the answers and focuses the input. Searches end asynchronously, so the list is
 * polled rather than read once.
 */
import { useRef, useState } from "react";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ComposerInput } from "@/client/chat/composer/field/composer-input";
import { useEditingOperations } from "@/client/chat/composer/field/use-editing-operations";
import { fakeService } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { ComposerAddButton } from "./composer-add-button";
import { ComposerMenuPopover } from "./composer-menu-popover";
import { useComposerMenu } from "./use-composer-menu";

/**
 * The input calls send for its own Enter; the menu calls submit with the text of a command that
 * runs at once.
 */
const told = { submit: vi.fn(), skill: vi.fn(), addFiles: vi.fn(), cancelEdit: vi.fn(), send: vi.fn() };
const input = page.getByRole("textbox", { name: "Write" });
/**
 * Reads only the name slot, so descriptions, badges and the initials of avatars don't count.
 */
const names = () =>
  page
    .getByRole("option")
    .elements()
    .map((option) => option.querySelector("[data-slot=name]")?.textContent);
/**
 * An output element has the role status. It shows the raw value, in which a mention is a token.
 */
const written = () => page.getByRole("status").element().textContent;

function Composer({ mentionsOnly = false }: { readonly mentionsOnly?: boolean }) {
  const [value, setValue] = useState("");
  const editorRef = useRef<HTMLDivElement>(null);
  const menu = useComposerMenu({
    ...useEditingOperations(editorRef),
    onChange: setValue,
    onSubmit: told.submit,
    onSelectSkillAction: ({ name }) => told.skill(name),
    onSelectAddFiles: told.addFiles,
    usageEnabled: true,
    mentionsOnly,
  });
  return (
    <>
      <ComposerMenuPopover {...menu} actions={menu.filteredActions} onSelect={menu.selectAction}>
        <div style={{ marginTop: 400 }}>
          <ComposerInput
            value={value}
            onChange={setValue}
            placeholder="Write"
            editorRef={editorRef}
            autocomplete={menu}
            onCancelEdit={told.cancelEdit}
            onSubmit={told.send}
          />
          <ComposerAddButton analyticsCategory="test" onClick={menu.toggleButtonMenu} />
        </div>
      </ComposerMenuPopover>
      <output>{value}</output>
    </>
  );
}

/** Finds records by their texts, and skills only where they are asked for. */
const search =
  (...records: readonly Record<string, unknown>[]) =>
  (request: Request) => {
    const asked = new URL(request.url).searchParams;
    // The request for installed skills has no query; the empty text then fits all records.
    const query = (asked.get("query") ?? "").toLowerCase();
    // Only the request for skills carries "installed", so a skill is kept out of a search for
    // canvases, and anything else out of the one for skills. The query is looked for in the whole
    // JSON, ids and keys included.
    const data = records.filter(
      (record) =>
        (record.canvas_type === "skill") === asked.has("installed") &&
        JSON.stringify(record).toLowerCase().includes(query),
    );
    return Response.json({ data, page_info: {} });
  };

async function openComposer(props: { readonly mentionsOnly?: boolean } = {}) {
  // The spies outlive a test, so calls from the one before would be counted here.
  vi.clearAllMocks();
  const service = fakeService({
    "GET /users": search(
      { id: "user_ana", full_name: "Ana Ruiz" },
      { id: "user_ben", full_name: "Ben Anders" },
    ),
    "GET /groups": search({ id: "group_1", name: "Android", member_count: 2 }),
    "GET /skills/builtin": { data: [{ skill_dir: "s", name: "Analysis", files: [] }] },
    "GET /folders": search({ id: "folder_1", name: "Answers" }),
    "GET /canvas/": search(
      { id: "memo_skill", canvas_type: "skill", title: "Anecdotes" },
      { id: "memo_1", canvas_type: "default", title: "Answer [1]" },
    ),
  });
  await openView(<Composer {...props} />, { user: {} });
  await userEvent.click(input);
  return service;
}

test("a person, a canvas and a skill are chosen by keys, which the input gets back afterwards", async () => {
  await openComposer();
  await userEvent.keyboard("Hi @ana r");
  await expect.poll(names).toEqual(["Ana Ruiz"]);
  await userEvent.keyboard("{Enter}see @answ");
  await expect.poll(names).toEqual(["Korvel", "Answer [1]", "Answers"]);
  // Korvel at index 0 is selected first. One ArrowUp wraps to Answers at 2, the next goes to
  // Answer [1] at 1, and Tab takes it.
  await userEvent.keyboard("{ArrowUp}{ArrowUp}{Tab}");
  // Nobody typed the space behind the person or the link: it comes with the insertion. Unescaped,
  // the brackets in the title could be taken for those of the link.
  expect(written()).toBe(`Hi <user:user_ana/Ana%20Ruiz> see [Answer \\[1\\]](${location.origin}/m/memo_1) `);
  await userEvent.keyboard("@anecd");
  await expect.poll(names).toEqual(["Anecdotes"]);
  await userEvent.keyboard("{Enter}");
  expect(told.skill).toHaveBeenCalledExactlyOnceWith("Anecdotes");
  expect(written()).not.toContain("@");
  expect(told.submit).not.toHaveBeenCalled();
});

test("only a sign that begins a word opens the menu", async () => {
  await openComposer();
  // The signs in "ana@b" and "and/or" stand behind a letter and open nothing; the slash of "/com"
  // stands behind a space.
  await userEvent.keyboard("ana@b and/or /com");
  await expect.poll(names).toEqual(["/compact"]);
  await userEvent.keyboard(" ");
  await expect.poll(names).toEqual([]);
  await userEvent.keyboard("{Shift>}{Enter}{/Shift}/usage");
  await expect.poll(names).toHaveLength(1);
});

test("a command that runs at once is sent with its name", async () => {
  await openComposer();
  await userEvent.keyboard("/us{Enter}");
  await vi.waitFor(() => expect(told.submit).toHaveBeenCalledExactlyOnceWith("/usage"));
  expect(written()).toBe("/usage");
});

test("Escape closes the menu until something else is typed, and only then leaves the input", async () => {
  await openComposer();
  await userEvent.keyboard("@ben");
  await expect.poll(names).toEqual(["Ben Anders"]);
  await userEvent.keyboard("{Escape}");
  await expect.poll(names).toEqual([]);
  expect(told.cancelEdit).not.toHaveBeenCalled();
  await userEvent.keyboard("{Escape}");
  expect(told.cancelEdit).toHaveBeenCalledOnce();
  // The query becomes "ben ", which still counts after "@" because names may have spaces, so the
  // menu returns.
  await userEvent.keyboard(" ");
  await expect.poll(names).toEqual(["Ben Anders"]);
});

test("the button opens the menu with files first, and a letter closes it and is typed", async () => {
  await openComposer();
  const button = page.getByRole("button", { name: "Add files and more" });
  await userEvent.keyboard("hi");
  await userEvent.click(button);
  await expect.poll(() => names()[0]).toBe("Add files");
  await userEvent.click(button);
  await expect.poll(names).toEqual([]);
  await userEvent.click(button);
  await expect.poll(() => names()[0]).toBe("Add files");
  await userEvent.keyboard("!");
  await expect.poll(names).toEqual([]);
  expect(written()).toBe("hi!");
  await userEvent.click(button);
  await expect.poll(() => names()[0]).toBe("Add files");
  await userEvent.keyboard("{Enter}");
  expect(told.addFiles).toHaveBeenCalledOnce();
});

test("where only mentions count there are neither commands nor skills", async () => {
  const service = await openComposer({ mentionsOnly: true });
  // The slash is typed and removed first, so that a request for skills caused by it would show up
  // in asked() below.
  await userEvent.keyboard("/");
  await userEvent.keyboard("{Backspace}@an");
  await expect.poll(names).toEqual(["Ana Ruiz", "Ben Anders", "Korvel", "Android", "here", "everyone"]);
  expect(service.asked()).not.toContain("GET /canvas/");
});

test("of many people the last one is reached at once, also before all of them are drawn", async () => {
  const service = await openComposer();
  const people = Array.from({ length: 20 }, (_, index) => ({
    id: `user_${index}`,
    full_name: `Mia ${String.fromCharCode(65 + index)}`,
  }));
  service.answers["GET /users"] = search(...people);
  await userEvent.keyboard("@mi");
  await expect.poll(names).toHaveLength(20);
  // ArrowUp follows the letter at once, while the menu may have drawn only its first 10 rows. From
  // index 0 it wraps to 19, which is beyond those, so the whole list has to be drawn for "Mia T"
  // to be selected and scrolled to.
  await userEvent.keyboard("a{ArrowUp}");
  const last = page.getByRole("option", { selected: true });
  await expect.element(last).toHaveTextContent(people.at(-1)?.full_name ?? "");
  await expect.element(last).toBeInViewport();
  await last.click();
  expect(written()).toContain("<user:user_19/");
});

/** A service that finds people only once it is told to. */
async function openSlowComposer() {
  const { answers } = await openComposer({ mentionsOnly: true });
  const find = answers["GET /users"] as ReturnType<typeof search>;
  let answer: (() => void) | undefined;
  answers["GET /users"] = (request: Request) => {
    // The shorter queries on the way, such as "b" and "be", are answered with nobody at once; only
    // "ben" is held back.
    if (!request.url.includes("query=ben")) return Response.json({ data: [], page_info: {} });
    return new Promise<Response>((resolve) => {
      answer = () => resolve(find(request));
    });
  };
  return async () => {
    // Until the request has arrived there is nothing to resolve. An Enter that had sent the
    // message too early is caught here.
    await vi.waitFor(() => expect(answer).toBeDefined());
    expect(told.send).not.toHaveBeenCalled();
    answer?.();
  };
}

test("Enter before anybody was found waits for the person, while people write on", async () => {
  const answer = await openSlowComposer();
  await userEvent.keyboard("@ben{Enter}please");
  await answer();
  await expect.poll(written).toBe("<user:user_ben/Ben%20Anders> please");
  await userEvent.keyboard(" look");
  expect(written()).toBe("<user:user_ben/Ben%20Anders> please look");
  expect(told.send).not.toHaveBeenCalled();
});

test("a second Enter before anybody was found sends the message with the person", async () => {
  const answer = await openSlowComposer();
  let sent: string | null = "";
  // The text is read during the call, which proves that the person was in place before the message
  // went out.
  told.send.mockImplementationOnce(() => {
    sent = written();
  });
  await userEvent.keyboard("@ben{Enter}please look{Enter}");
  await answer();
  await expect.poll(() => sent).toBe("<user:user_ben/Ben%20Anders> please look");
  expect(told.send).toHaveBeenCalledOnce();
});

test("Enter behind a word that calls nobody sends the message once that is known", async () => {
  await openComposer({ mentionsOnly: true });
  await userEvent.keyboard("Lunch @noon{Enter}");
  // The menu has no use for this Enter, so it reaches the input as a plain one, without a
  // modifier.
  await vi.waitFor(() => expect(told.send).toHaveBeenCalledExactlyOnceWith({ withModifier: false }));
});

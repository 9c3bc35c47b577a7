/*
 * Tries out the fields of a card in a real browser, from the press or key to the action that the
 * card stands for. `openCard` puts the given fields into a shared Yjs document, opens an editor on
 * it, and returns the mocks and an `action` function that reads the values back from the document.
 * Tests mostly poll `action`, because menus and collaboration work asynchronously. Some open a
 * second editor on the same document to play a colleague, and others change the rights or hold
 * back answers.
 */
import { Collaboration } from "@tiptap/extension-collaboration";
import type { Node } from "@tiptap/pm/model";
import { EditorContent } from "@tiptap/react";
import { prosemirrorToYXmlFragment } from "@tiptap/y-tiptap";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { Doc } from "yjs";
import type { ActionItem, ResourceOption } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { type CanvasApiCallbacks, getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { focusEditor, openEditor } from "@/client/testing/open-editor";
import { openView } from "@/client/testing/open-view";
import {
  createButtonFieldNode,
  createLinkFieldNode,
  createSplitButtonNode,
} from "@/shared/action-items/cards/nodes/buttons";
import {
  createCheckboxFieldNode,
  createChoiceFieldNode,
  createDateTimeFieldNode,
  createFileFieldNode,
  createMarkdownFieldNode,
  createMultiSelectFieldNode,
  createScheduleFieldNode,
  createSelectFieldNode,
  createTextFieldNode,
} from "@/shared/action-items/cards/nodes/fields";
import {
  createLayoutNode,
  createSectionNode,
  createStaticTextNode,
} from "@/shared/action-items/cards/nodes/layout";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";
import { actionItemAttrChangeMeta } from "@/shared/document/schema/action-items/action-item";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";

/**
 * The options by endpoint, standing in for the server. An endpoint that isn't listed answers with
 * an empty list.
 */
const OPTIONS: Readonly<Record<string, readonly ResourceOption[]>> = {
  "/action_items/linear/teams": [
    { key: "PLT", label: "Platform" },
    { key: "DSK", label: "Desktop" },
  ],
  "/action_items/linear/states": [{ key: "todo", label: "Todo" }],
  "/action_items/linear/issue_labels": ["Bug", "Launch", "Feature", "Question", "Tables"].map((label) => ({
    key: label,
    label,
  })),
};

/** A card with these fields, as one person sees it. */
async function openCard(
  fields: readonly Node[],
  callbacks: Partial<CanvasApiCallbacks> = {},
  userCanEditCanvas = true,
) {
  const handleAction = vi.fn();
  const onError = vi.fn();
  const fetchActionItemOptions = vi.fn(async (endpoint: string) => OPTIONS[endpoint] ?? []);
  const item: ActionItem = { id: "one", action: { type: "issue_create", state: "todo" } };
  const attributes = { actionItem: item, actionItemId: item.id };
  const card = schema.node("zr_action_item", attributes, [createLayoutNode(schema, {}, fields)]);
  // The card is written into a Yjs document first, and the editor gets its content from there.
  // That lets a second editor with the same extensions join the same card.
  const shared = new Doc();
  prosemirrorToYXmlFragment(schema.node("doc", null, [card]), shared.getXmlFragment("default"));
  const extensions = [
    ...createActionItemsEditorExtensions({
      disableUndoRedo: true,
      allowTableHeaderCells: true,
      cardExtensions: createCardExtensions({ handleAction }),
    }),
    Collaboration.configure({ document: shared }),
  ];
  const editor = openEditor({
    extensions,
    // The page is connected before the editor is created, because views ask for the rights when
    // they are first drawn.
    onBeforeCreate: ({ editor }) =>
      connectToPage(editor, {
        canvasApi: {
          canvas: null,
          config: {
            userCanEditCanvas,
            isDesktopClient: false,
            apiBaseUrl: "",
            webBaseUrl: "https://app.example",
          },
          api: { onError, fetchActionItemOptions, ...callbacks },
        },
      }),
  });
  await openView(<EditorContent editor={editor} />);
  const action = () => {
    // Reads the action from the document and not from the chips, so a test sees what would be
    // kept. The type is left out, and a card from which no action can be rebuilt gives an empty
    // object.
    const { type: _, ...values } = rebuildActionItemFromFields(editor.state.doc.child(0))?.action ?? {
      type: "",
    };
    return values;
  };
  /** Another window in the same card. */
  const openColleague = () => openEditor({ extensions });
  return { editor, action, handleAction, onError, fetchActionItemOptions, openColleague };
}

/**
 * The reference equals the chosen team, so the chip starts out unmarked and any other team shows
 * as a change.
 */
const team = createSelectFieldNode(schema, {
  mappedAttr: "team",
  optionsEndpoint: "/action_items/linear/teams",
  selectedOptionValue: "PLT",
  emptyLabel: "No team",
  referenceOptionValue: "PLT",
});

/**
 * Depends on the team: `parentOptionMappedAttr` names the field it belongs to, and
 * `parentOptionValue` the team its options were for.
 */
const state = createSelectFieldNode(schema, {
  mappedAttr: "state",
  optionsEndpoint: "/action_items/linear/states",
  selectedOptionValue: "todo",
  emptyLabel: "No state",
  parentOptionMappedAttr: "team",
  parentOptionValue: "PLT",
});

/**
 * Key and label are the same here, so the action lists the words that the chip shows.
 */
const labels = (...keys: string[]) =>
  createMultiSelectFieldNode(schema, {
    mappedAttr: "labels",
    optionsEndpoint: "/action_items/linear/issue_labels",
    selectedOptions: keys.map((key) => ({ key, label: key })),
    emptyLabel: "No labels",
    allowCustomOptions: true,
  });

test("another team empties the states of the first one, and asks for its own", async () => {
  // The state stands before the team that it depends on, so emptying it has to work backwards in
  // the document too.
  const { action, fetchActionItemOptions } = await openCard([state, team]);
  await userEvent.click(page.getByRole("button", { name: "Platform" }));
  // The search box must have the focus before anything is typed, or the keys would go elsewhere.
  await expect.element(page.getByRole("combobox")).toHaveFocus();
  await userEvent.keyboard("desk");
  // Typing "desk" leaves Desktop as the selected option, which Enter then takes without an arrow
  // key.
  await expect.element(page.getByRole("option", { selected: true })).toHaveTextContent("Desktop");
  await userEvent.keyboard("{Enter}");
  await expect.poll(action).toEqual({ team: "DSK", state: null });
  await expect.element(page.getByRole("combobox")).not.toBeInTheDocument();
  await expect.element(page.getByRole("button", { name: "Desktop" })).toHaveClass("bg-diff-addition");

  // Opening the emptied field must ask with the new parent. The last call is polled because
  // earlier requests, such as those for the first labels, may be on record too.
  await userEvent.click(page.getByRole("button", { name: "No state" }));
  await expect
    .poll(() => fetchActionItemOptions.mock.lastCall)
    .toEqual(["/action_items/linear/states", expect.objectContaining({ parentKey: "DSK" })]);
  await userEvent.click(page.getByRole("option", { name: "Todo" }));
  await expect.poll(action).toEqual({ team: "DSK", state: "todo" });
});

test("a choice can be taken back from where it was made, with all that it emptied", async () => {
  const { action } = await openCard([state, team]);
  const before = action();
  await userEvent.click(page.getByRole("button", { name: "Platform" }));
  await userEvent.click(page.getByRole("option", { name: "Desktop" }));
  // Focus has to be back on the chip, as the undo keys are pressed there. `takesBackChoice` in the
  // field view lets them through to the document.
  await expect.element(page.getByRole("button", { name: "Desktop" })).toHaveFocus();
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.poll(action).toEqual(before);
});

test("a menu writes to its own field after a colleague's edit above it", async () => {
  const { openColleague, action } = await openCard([
    createTextFieldNode(schema, { mappedAttr: "title" }, "One"),
    team,
    state,
  ]);
  const colleague = openColleague();
  await userEvent.click(page.getByRole("button", { name: "Platform" }).first());
  // The menu has to be open before the colleague writes, or it would simply start from the new
  // position.
  await expect.element(page.getByRole("option", { name: "Desktop" })).toBeVisible();
  // Position 3 is the start of the title's text: the card, its layout and the title each open one
  // position before it. The 14 new characters move the team from 7 to 21, so a position remembered
  // when the menu opened would miss it.
  colleague.commands.insertContentAt(3, "A much longer ");
  await userEvent.click(page.getByRole("option", { name: "Desktop" }));
  await expect.poll(action).toMatchObject({ title: "A much longer One", team: "DSK" });
});

test("labels are chosen one after the other, and new ones are written", async () => {
  const { action } = await openCard([labels("Bug", "Launch", "Feature", "Question")]);
  // Of four labels the chip shows three, and the tooltip names the one that is left over.
  await expect.element(page.getByText("+1 more")).toHaveAttribute("data-editor-tooltip", "Question");
  await userEvent.click(page.getByRole("button", { name: "Bug Launch" }));
  // Choosing a label that is already chosen takes it off, while a new one goes to the end. Without
  // Launch and with Tables, the list is Bug, Feature, Question, Tables.
  await userEvent.click(page.getByRole("option", { name: "Launch" }));
  await userEvent.click(page.getByRole("option", { name: "Tables" }));
  await expect.poll(action).toMatchObject({ labels: ["Bug", "Feature", "Question", "Tables"] });
  const search = page.getByRole("combobox");
  // The case of the letters is ignored when looking for an existing label, so "bug" finds Bug and
  // no second one is offered.
  await userEvent.fill(search, "bug");
  await expect.element(page.getByRole("option", { name: "Bug" })).toBeVisible();
  await expect.element(page.getByText(/^Add/)).not.toBeInTheDocument();
  await userEvent.fill(search, "Beta");
  await userEvent.click(page.getByText('Add "Beta"'));
  await expect.poll(action).toMatchObject({ labels: ["Bug", "Feature", "Question", "Tables", "Beta"] });
  // No list knows it.
  await userEvent.click(page.getByRole("option", { name: "Beta" }));
  // Beta isn't among the answers in `OPTIONS`, yet the menu must list it as long as it is chosen,
  // or nobody could take it off there.
  await expect.poll(action).toMatchObject({ labels: ["Bug", "Feature", "Question", "Tables"] });
});

test("a slow answer for an earlier choice doesn't take the place of the newer one", async () => {
  // Each request is kept open until the test answers it, which lets the answers come in the wrong
  // order.
  const answers: ((options: readonly ResourceOption[]) => void)[] = [];
  const fetchActionItemOptions = () =>
    new Promise<readonly ResourceOption[]>((resolve) => answers.push(resolve));
  const { editor } = await openCard([team], { fetchActionItemOptions });
  // Takes out the requests made for Platform and leaves the list empty, so what is counted below
  // belongs to the new choice.
  const earlier = answers.splice(0);
  const choice = { selectedOption: { key: "DSK", label: "Desktop" } };
  const { tr } = editor.state;
  // The team is the only field, so it stands at position 2, after the openings of card and layout.
  // The meta entry marks the step as a change of a card's attributes.
  tr.setNodeMarkup(2, null, { ...team.attrs, ...choice }).setMeta(actionItemAttrChangeMeta, true);
  editor.view.dispatch(tr);
  // Expected without waiting: the new choice must send its request while the change is being
  // dispatched, and only one.
  expect(answers).toHaveLength(1);
  answers[0]?.([{ key: "DSK", label: "Desktop team" }]);
  await expect.element(page.getByText("Desktop team")).toBeVisible();
  // The answers for Platform arrive last and must be dropped. The label of the newer answer has to
  // stay.
  for (const answer of earlier) answer([{ key: "PLT", label: "Platform team" }]);
  await expect.element(page.getByText("Desktop team")).toBeVisible();
  await expect.element(page.getByText("Platform team")).not.toBeInTheDocument();
});

test("a title is one line without looks, and Tab goes on to the next field", async () => {
  const title = createTextFieldNode(schema, { mappedAttr: "title", placeholder: "Title" }, null);
  const { editor, action } = await openCard([title, team]);
  await focusEditor(editor, 3);
  // Backspace in the empty title must not remove the field, "# " makes no heading, Enter adds no
  // line, and the asterisks stay as typed.
  await userEvent.keyboard("{Backspace}# Plan{Enter} *b*");
  await expect.poll(action).toMatchObject({ title: "# Plan *b*" });
  const data = new DataTransfer();
  // Pasted lines are joined by a space and the ends are trimmed, so " one\ntwo\n" arrives as "one
  // two" right behind the text.
  data.setData("text/plain", " one\ntwo\n");
  editor.view.dom.dispatchEvent(new ClipboardEvent("paste", { clipboardData: data, bubbles: true }));
  await expect.poll(action).toMatchObject({ title: "# Plan *b*one two" });
  // The way by keyboard goes on from the text to the chip. Enter opens its menu, and Escape must
  // give the focus back to the chip.
  await userEvent.keyboard("{Tab}");
  await expect.element(page.getByRole("button", { name: "Platform" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("combobox")).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("button", { name: "Platform" })).toHaveFocus();
});

test("Tab leads on from a formatted text, but indents in its lists", async () => {
  const text = createMarkdownFieldNode(schema, { mappedAttr: "text" }, "Plan\n\n- one\n- two");
  const { editor, action } = await openCard([state, text, team]);
  // Finds the position behind the given words. It has to be worked out anew before each use, since
  // an edit can move the text.
  const end = (words: string) => editor.view.posAtDOM(page.getByText(words).element(), 0) + words.length;
  await focusEditor(editor, end("two"));
  // Within a list, Tab puts "two" below "one" and stays in the field.
  await userEvent.keyboard("{Tab}");
  await expect.poll(action).toMatchObject({ text: "Plan\n\n- one\n  - two" });
  await focusEditor(editor, end("Plan"));
  // Outside a list, Tab leaves for the field that follows. The state stands before the text and
  // the team after it, so landing on Platform shows the direction.
  await userEvent.keyboard("{Tab}");
  await expect.element(page.getByRole("button", { name: "Platform" })).toHaveFocus();
});

test("a due date is picked from the calendar", async () => {
  // The reference is the same day as the start, so the chip is unmarked until another day is
  // picked. Without times, the action holds a bare date.
  const due = createDateTimeFieldNode(schema, {
    startDateTime: "2027-03-10",
    startDateTimeMappedAttr: "due_date",
    allowTime: false,
    referenceStartDateTime: "2027-03-10",
  });
  const { action } = await openCard([due]);
  const chip = page.getByRole("button", { name: "Mar 10" });
  await expect.element(chip).not.toHaveClass("bg-diff-addition");
  await userEvent.click(chip);
  await userEvent.click(page.getByRole("button", { name: /March 12th/ }));
  await expect.poll(action).toMatchObject({ due_date: "2027-03-12" });
  await expect.element(page.getByRole("button", { name: "Mar 12" }).first()).toHaveClass("bg-diff-addition");
});

test("the keys reach a calendar and leave it", async () => {
  await openCard([createDateTimeFieldNode(schema, { startDateTime: "2027-03-10", allowTime: false })]);
  const chip = page.getByRole("button", { name: "Mar 10" });
  // Focused without a click, because a click would already open the calendar.
  chip.element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("dialog")).toHaveFocus();
  await expect.element(page.getByRole("grid")).toBeVisible();
  // Three Tabs lead from the dialog to the days, the arrow moves from the 10th to the 11th, and
  // Enter picks it. The calendar stays open until Escape.
  await userEvent.keyboard("{Tab}{Tab}{Tab}{ArrowRight}{Enter}");
  await expect.element(page.getByRole("button", { name: "Mar 11" }).first()).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("grid")).not.toBeInTheDocument();
  // The chip has been drawn anew with another date in the meantime, yet the focus must still find
  // its way back to it.
  await expect.element(page.getByRole("button", { name: "Mar 11" })).toHaveFocus();
});

test("whoever clicks into a text beside an open menu writes there", async () => {
  const title = createTextFieldNode(schema, { mappedAttr: "title" }, "Status page");
  const { action, editor } = await openCard([title, team]);
  await focusEditor(editor);
  await userEvent.click(page.getByRole("button", { name: "Platform" }));
  await expect.element(page.getByPlaceholder("Search...")).toHaveFocus();
  // The click closes the menu. Focus must then stay in the text, unlike after Escape, where it
  // returns to the chip.
  await userEvent.click(page.getByText("Status page"));
  await expect.element(page.getByPlaceholder("Search...")).not.toBeInTheDocument();
  await userEvent.keyboard("{End} for all");
  expect(action()).toMatchObject({ title: "Status page for all" });
});

test("how often an event takes place is chosen beside its times", async () => {
  // March 10th, 2027 is a Wednesday, which is why the menu offers "Weekly on Wednesdays" and
  // writes BYDAY=WE.
  const event = createDateTimeFieldNode(schema, {
    startDateTime: "2027-03-10T09:00",
    endDateTime: "2027-03-10T10:00",
    startDateTimeMappedAttr: "start",
    endDateTimeMappedAttr: "end",
    recurMappedAttr: "recur",
  });
  const { action } = await openCard([event]);
  await userEvent.click(page.getByRole("button", { name: /Mar 10/ }));
  await userEvent.click(page.getByRole("combobox", { name: "How often" }));
  await userEvent.click(page.getByRole("option", { name: "Weekly on Wednesdays" }));
  await expect.poll(action).toMatchObject({ recur: "FREQ=WEEKLY;BYDAY=WE" });
  // All day drops the times from both ends. Picking the 11th moves the whole event, and the rule
  // follows to Thursday, from WE to TH.
  await userEvent.click(page.getByRole("checkbox", { name: "All day" }));
  await userEvent.click(page.getByRole("button", { name: /March 11th/ }));
  await expect
    .poll(action)
    .toMatchObject({ start: "2027-03-11", end: "2027-03-11", recur: "FREQ=WEEKLY;BYDAY=TH" });

  await userEvent.click(page.getByRole("combobox", { name: "How often" }));
  await userEvent.click(page.getByRole("option", { name: "Custom" }));
  await userEvent.click(page.getByRole("combobox", { name: "Unit" }));
  await userEvent.click(page.getByRole("option", { name: "Month" }));
  await userEvent.fill(page.getByRole("spinbutton", { name: "Repeat every" }), "2");
  // A monthly rule follows the day of the month instead: the 12th gives BYMONTHDAY=12, and the
  // interval of 2 is kept.
  await userEvent.click(page.getByRole("button", { name: /March 12th/ }));
  await expect.poll(action).toMatchObject({ recur: "FREQ=MONTHLY;INTERVAL=2;BYMONTHDAY=12" });
});

test("a schedule is set up beside its field, from what a colleague made of it meanwhile", async () => {
  const value = { type: "rrule", rrule_expression: "FREQ=DAILY", timezone: "Europe/Berlin" } as const;
  const schedule = createScheduleFieldNode(schema, {
    mappedAttr: "schedule",
    value: { ...value, start_at: "2027-03-10T09:00:00+01:00" },
  });
  const { action, editor, openColleague } = await openCard([schedule]);
  const colleague = openColleague();
  // Kept to show that merely opening the schedule writes nothing into the document.
  const unchanged = editor.state.doc;
  await userEvent.click(page.getByRole("button", { name: "Daily, 09:00" }).first());
  await expect.element(page.getByRole("combobox", { name: "Start time" })).toHaveTextContent("09:00");
  expect(editor.state.doc.eq(unchanged)).toBe(true);

  // The colleague changes the start from 09:00 to 07:30 while the menu is open. The field is
  // looked up by its type, so the test needs no fixed position.
  colleague.state.doc.descendants((node, position) => {
    if (node.type.name !== schedule.type.name) return;
    const earlier = { ...value, start_at: "2027-03-10T07:30:00+01:00" };
    colleague.view.dispatch(
      colleague.state.tr.setNodeAttribute(position, "value", earlier).setMeta(actionItemAttrChangeMeta, true),
    );
  });
  await expect.element(page.getByRole("combobox", { name: "Start time" })).toHaveTextContent("07:30");
  await userEvent.click(page.getByRole("combobox", { name: "Frequency" }));
  await userEvent.click(page.getByRole("option", { name: "Weekly on Wednesdays" }));
  // The new rule has to be joined with the colleague's 07:30 and not with the 09:00 from when the
  // menu opened. The start is written again with milliseconds, but it is the same moment.
  const weekly = { rrule_expression: "FREQ=WEEKLY;BYDAY=WE", start_at: "2027-03-10T07:30:00.000+01:00" };
  await expect.poll(action).toMatchObject({ schedule: { ...value, ...weekly } });

  await userEvent.click(page.getByRole("button", { name: "Clear" }));
  await expect.element(page.getByRole("button", { name: "Select a schedule..." }).first()).toBeVisible();
});

test("buttons ask for what they name, a split button for what was chosen", async () => {
  const options = [
    { label: "Send", value: "now", description: "At once" },
    { label: "Save draft", value: "later", action: "draft" },
  ];
  const { action, handleAction, editor } = await openCard([
    createButtonFieldNode(schema, { action: "reject" }, "Reject"),
    createSplitButtonNode(schema, { options, mappedAttr: "mode", currentValue: "unknown" }),
  ]);
  await userEvent.click(page.getByRole("button", { name: "Reject" }));
  await userEvent.click(page.getByRole("button", { name: "Send" }));
  await userEvent.click(page.getByRole("button", { name: "More options" }));
  // Choosing from the menu only sets the mode. The action follows when the main button is pressed.
  await userEvent.click(page.getByRole("menuitemradio", { name: /Save draft/ }));
  await expect.poll(action).toMatchObject({ mode: "later" });
  await userEvent.click(page.getByRole("button", { name: "Save draft" }));
  // Send names no action and so asks for "accept", while Save draft asks for its own, "draft".
  // Three calls in all show that the choice in the menu asked for nothing.
  expect(handleAction.mock.calls).toEqual(["reject", "accept", "draft"].map((name) => [editor, name, "one"]));
});

test("boxes and choices change the action, and read-only ones don't", async () => {
  const options = [
    { key: "approve", label: "Approve" },
    { key: "comment", label: "Comment" },
  ];
  const { action } = await openCard([
    createCheckboxFieldNode(schema, { mappedAttr: "enabled", label: "Enabled", checkedValue: "on" }),
    createCheckboxFieldNode(schema, { mappedAttr: "public", label: "Public", readOnly: true }),
    createChoiceFieldNode(schema, { mappedAttr: "status", options, selectedValue: "approve" }),
  ]);
  await userEvent.click(page.getByRole("checkbox", { name: "Enabled" }));
  await userEvent.click(page.getByRole("radio", { name: "Comment" }));
  await expect.element(page.getByRole("checkbox", { name: "Public" })).toBeDisabled();
  await expect.poll(action).toMatchObject({ enabled: "on", status: "comment" });
});

test("who may only read a canvas is offered no change, until they may edit it", async () => {
  const fields = [
    team,
    labels("Bug"),
    createCheckboxFieldNode(schema, { label: "Enabled" }),
    createFileFieldNode(schema, {}),
  ];
  const { editor } = await openCard(fields, {}, false);
  await expect.element(page.getByText("Platform")).toBeVisible();
  await expect.element(page.getByRole("checkbox")).toBeDisabled();
  // Without the right to edit, chips are no buttons at all, and the one for adding files is
  // missing too.
  expect(page.getByRole("button").elements()).toEqual([]);

  const canvasApi = getEditorCanvasApi(editor);
  if (!canvasApi) throw new Error("The editor has no page");
  // Connects the page again with a copy that differs only in the right, so the fields have to
  // notice the change and draw themselves anew.
  const setRights = (userCanEditCanvas: boolean) =>
    connectToPage(editor, {
      canvasApi: { ...canvasApi, config: { ...canvasApi.config, userCanEditCanvas } },
    });
  setRights(true);
  await expect.element(page.getByRole("checkbox")).toBeEnabled();
  await expect.element(page.getByRole("button", { name: "Add files" })).toBeVisible();
  // These are the team, the labels and "Add files". The checkbox has a role of its own and isn't
  // counted.
  expect(page.getByRole("button").elements()).toHaveLength(3);
  setRights(false);
  await expect.poll(() => page.getByRole("button").elements()).toEqual([]);
  await expect.element(page.getByRole("checkbox")).toBeDisabled();
});

test("a section folds at its first part, and an address that mustn't be followed is text", async () => {
  // While the section is closed its first part, "More", stays visible and serves as the switch for
  // the rest.
  await openCard([
    createSectionNode(schema, { isOpen: false }, [
      createStaticTextNode(schema, {}, "More"),
      createStaticTextNode(schema, {}, "Hidden words"),
    ]),
    createLinkFieldNode(schema, { href: "javascript:alert(1)" }, "Bad"),
    createLinkFieldNode(schema, { href: "https://linear.example/PLT-1" }, "Good"),
  ]);
  await expect.element(page.getByText("Hidden words")).not.toBeVisible();
  await userEvent.click(page.getByText("More"));
  await expect.element(page.getByText("Hidden words")).toBeVisible();
  await expect
    .element(page.getByRole("link", { name: "Good" }))
    .toHaveAttribute("href", "https://linear.example/PLT-1");
  // The words "Bad" may be shown, but an address with the javascript scheme must not give an
  // element with the role of a link.
  expect(page.getByRole("link", { name: "Bad" }).elements()).toHaveLength(0);
});

test("files are added by a drop and removed; when one fails, none is added", async () => {
  // The id is made from the file's name, so the action tells which files were added and in what
  // order.
  const uploadFile = vi.fn(async (file: File) => ({
    id: `id_${file.name}`,
    signedUrl: "https://files.example/1",
  }));
  const files = createFileFieldNode(schema, { mappedAttr: "files", mappedIdsAttr: "file_ids" });
  const { action, onError } = await openCard([files], { uploadFile });
  const drop = (...names: string[]) => {
    const dataTransfer = new DataTransfer();
    for (const name of names) dataTransfer.items.add(new File(["x"], name, { type: "application/pdf" }));
    // The event goes to the box around the button, as a file dropped from outside would, since the
    // test can't drag one in from the desktop.
    const field = page.getByRole("button", { name: "Add files" }).element().closest(".zr_file_upload");
    field?.dispatchEvent(new DragEvent("drop", { dataTransfer, bubbles: true, cancelable: true }));
  };
  drop("a.pdf", "b.pdf");
  await expect.poll(action).toMatchObject({ file_ids: ["id_a.pdf", "id_b.pdf"] });
  // Removing a file takes its id out as well, and the other one stays.
  await userEvent.click(page.getByRole("button", { name: "Remove a.pdf" }));
  await expect.poll(action).toMatchObject({ file_ids: ["id_b.pdf"] });

  // Only the first upload fails, so "d.pdf" goes through and must still not be added. The
  // rejection is a plain string, for which an `Error` with a general message is reported.
  uploadFile.mockRejectedValueOnce("full");
  drop("c.pdf", "d.pdf");
  await expect
    .poll(() => onError.mock.calls)
    .toEqual([["Failed to upload file. Please try again.", new Error("Unknown upload error")]]);
  // Checked after the error was reported, when the list must still hold just the file from before
  // the drop.
  expect(action()).toMatchObject({ file_ids: ["id_b.pdf"] });
});

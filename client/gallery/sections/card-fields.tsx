/*
 * Mounts one live editor that holds a single action-item card, so that the different field nodes
 * can be seen and tried on one page. FIELDS is built once when the module loads, CardFields wraps
 * it in a card and a document, and the editor receives that document as JSON. Select fields carry
 * only an endpoint and a chosen key; their options come through canvasApi, which answers from
 * LISTS in memory. Errors and card actions end as toasts, so using the fields leaves no trace
 * beyond the mounted editor.
 */
import type { Node } from "@tiptap/pm/model";
import { EditorContent, useEditor } from "@tiptap/react";
import { useState } from "react";
import type { ResourceOption } from "@/api/types";
import { createCardExtensions } from "@/client/action-items/list/card-extensions";
import { githubLogoUrl } from "@/client/core/logos/logos";
import type { CanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { connectToPage } from "@/client/editor/canvas-editor/editor-host";
import { fetchChannelOptions } from "@/client/editor/canvas-editor/option-lists";
import { createActionItemsEditorExtensions } from "@/client/editor/extensions/action-items-extensions";
import { Specimen } from "@/client/gallery/specimen";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { CARD_LOOK } from "@/shared/action-items/cards/frame/card-look";
import {
  createButtonFieldNode,
  createIconButtonFieldNode,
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
  createValueSummaryFieldNode,
} from "@/shared/action-items/cards/nodes/fields";
import {
  createLayoutNode,
  createSectionNode,
  createStaticTextNode,
} from "@/shared/action-items/cards/nodes/layout";
import { buildTextDiffNodes } from "@/shared/action-items/cards/nodes/text-diff";
import { channelSelectorField } from "@/shared/document/schema/action-items/field-nodes";
import { actionItemsSchema as schema } from "@/shared/document/schema/document-schema";

/**
 * Keyed by the last path segment of an options endpoint, so a key here must match the list name
 * passed to select, or the one written out in labels. The initializer can call plain and people
 * before they appear because function declarations are hoisted. The three channels differ in
 * data.kind, which gives a channel, a group chat and a personal message to draw.
 */
const LISTS: Readonly<Record<string, readonly ResourceOption[]>> = {
  teams: ["Agents", "Design", "Platform"].map(plain),
  priorities: ["Urgent", "High", "Low"].map(plain),
  issue_labels: [
    { key: "Bug", label: "Bug", color: "#eb5757" },
    { key: "Launch", label: "Launch", color: "#4cb782" },
    ...["Feature", "Question", "Tables"].map(plain),
  ],
  channels: [
    { key: "1", label: "#launch", data: { kind: "channel" } },
    {
      key: "2",
      label: "Ana, Ben, Mila",
      data: {
        kind: "group_chat",
        subtitle: "3 people",
        participants: people("Ana Ruiz", "Ben Okafor", "Mila Novak"),
      },
    },
    { key: "3", label: "Ben Okafor", data: { kind: "personal_dm", participants: people("Ben Okafor") } },
  ],
};

/**
 * Uses the label as the key too, so a field can name its chosen option by the visible word. It
 * takes one parameter, which makes it fit as a bare map callback: the index and array that map
 * also passes are ignored.
 */
function plain(label: string): ResourceOption {
  return { key: label, label };
}

function people(...names: readonly string[]) {
  return names.map((name) => ({ name }));
}

/**
 * Stands in for the page around the editor. There is no canvas behind the card, yet
 * userCanEditCanvas is true, so the fields are offered as editable.
 */
const canvasApi: CanvasApi = {
  canvas: null,
  config: { userCanEditCanvas: true, isDesktopClient: false, apiBaseUrl: "", webBaseUrl: "" },
  api: {
    // The toast is of the success kind even though the message reports an error.
    onError: (message) => showSuccessToast(message),
    // For "/action_items/linear/teams" the split ends in "teams", which picks LISTS.teams. A
    // segment without a list falls back to an empty array, so the promise resolves instead of
    // rejecting.
    fetchActionItemOptions: async (endpoint) => LISTS[endpoint.split("/").at(-1) ?? ""] ?? [],
    fetchChannelOptions,
    // Nothing is sent anywhere: the object URL points at the chosen file in the browser's memory
    // and works only while this page is loaded.
    uploadFile: async (file) => ({ id: file.name, signedUrl: URL.createObjectURL(file) }),
    getInlineFileUrl: () => undefined,
  },
};

const row = (...fields: readonly Node[]) => createLayoutNode(schema, { className: CARD_LOOK.row }, fields);

/**
 * The key has to be one that the named list holds, since options and selection are matched by
 * value; null leaves the field on its "No teams" style label. With select("priorities", "High",
 * "Low"), "High" is selected and "Low" is the value to compare with. To set readOnly without a
 * reference, pass undefined in third place.
 */
const select = (list: string, key: string | null, reference?: string | null, readOnly = false) =>
  createSelectFieldNode(schema, {
    optionsEndpoint: `/action_items/linear/${list}`,
    selectedOptionValue: key,
    emptyLabel: `No ${list}`,
    allowEmptyOption: true,
    referenceOptionValue: reference,
    readOnly,
  });

/**
 * Each key doubles as its label, which works because the issue_labels list also uses equal keys
 * and labels. Colors are not set on the selection; only the entries in LISTS carry them.
 */
const labels = (...keys: readonly string[]) =>
  createMultiSelectFieldNode(schema, {
    optionsEndpoint: "/action_items/linear/issue_labels",
    selectedOptions: keys.map((key) => ({ key, label: key })),
    allowCustomOptions: true,
    emptyLabel: "No labels",
  });

/**
 * The order here is the order on the card. Repeated kinds differ in one respect each: a select
 * with a value, without one and read-only, a date alone, with a time and recurrence, as a range
 * and empty. All nodes are made with the same schema, which ProseMirror requires of nodes that end
 * up in one document.
 */
const FIELDS: readonly Node[] = [
  createTextFieldNode(
    schema,
    { className: CARD_LOOK.title, placeholder: "Title" },
    "Publish a public status page",
  ),
  createTextFieldNode(schema, { placeholder: "Summary", allowLineBreaks: true }, null),
  createMarkdownFieldNode(schema, {}, "Forty teams will look here **first**.\n\n- Ana\n- Ben"),
  row(
    select("teams", "Platform"),
    select("priorities", "High", "Low"),
    labels("Bug", "Launch"),
    createDateTimeFieldNode(schema, { startDateTime: "2027-03-10", allowTime: false }),
    select("teams", null),
  ),
  row(
    labels("Bug", "Launch", "Feature", "Question", "Tables"),
    select("channels", "1"),
    select("channels", "2"),
    select("channels", "3"),
    select("teams", "Design", undefined, true),
  ),
  row(
    createDateTimeFieldNode(schema, {
      startDateTime: "2027-03-10T09:00",
      recur: "FREQ=WEEKLY;BYDAY=WE",
      recurMappedAttr: "recur",
    }),
    createDateTimeFieldNode(schema, {
      startDateTime: "2027-03-10",
      endDateTime: "2027-03-14",
      isRangeSelectionMode: true,
      allowTime: false,
    }),
    createDateTimeFieldNode(schema, {}),
    createScheduleFieldNode(schema, {}),
    schema.node(channelSelectorField.name, { value: [] }),
    createValueSummaryFieldNode(schema, { value: ["one", 2, true] }),
  ),
  row(
    createCheckboxFieldNode(schema, { label: "Enabled", checked: true }),
    createCheckboxFieldNode(schema, { label: "Read only", readOnly: true }),
    createChoiceFieldNode(schema, {
      options: ["Approve", "Comment", "Request changes"].map((label) => ({ key: label, label })),
      selectedValue: "Comment",
    }),
  ),
  createFileFieldNode(schema, {
    value: [
      { id: "1", title: "beta-teams.csv", content_type: "text/csv" },
      { id: "2", title: "A report with a very long name indeed.pdf", content_type: "application/pdf" },
      { id: "3", title: "logo.svg", content_type: "image/svg+xml", url: githubLogoUrl },
    ],
  }),
  createLayoutNode(
    schema,
    { className: CARD_LOOK.tinted },
    buildTextDiffNodes(schema, "We open on Monday.", "We open on Friday, with forty teams."),
  ),
  createSectionNode(schema, { isOpen: false }, [
    createStaticTextNode(schema, { className: CARD_LOOK.strong }, "A section that folds"),
    createStaticTextNode(schema, {}, "What it holds."),
  ]),
  row(
    createLinkFieldNode(
      schema,
      { href: "https://example.com", variant: "link", iconSrc: "linear" },
      "PLT-87",
    ),
    createLinkFieldNode(schema, { href: "https://example.com", variant: "outline" }, "Open"),
    createIconButtonFieldNode(schema, { iconSrc: "IconTrashCan", tooltip: "Remove" }),
    createButtonFieldNode(schema, { action: "undo", size: "xs", iconSrc: "IconArrowUndoUp" }, "Undo"),
    createButtonFieldNode(schema, { action: "reject", variant: "ghost" }, "Reject"),
    createSplitButtonNode(schema, {
      options: [
        { label: "Send", value: "send", description: "It goes out at once" },
        { label: "Save as draft", value: "draft", description: "It stays in your mailbox", action: "draft" },
      ],
      currentValue: "send",
    }),
  ),
];

function CardFields() {
  // The initializer form keeps one extension list for the life of the component, so a new render
  // does not hand the editor a different set.
  const [extensions] = useState(() =>
    createActionItemsEditorExtensions({
      cardExtensions: createCardExtensions({
        // The first argument is ignored and only the action name is shown: "reject" gives "The
        // card asks to reject".
        handleAction: (_, action) => showSuccessToast(`The card asks to ${action}`),
      }),
    }),
  );
  // The id "one" stands both inside actionItem and in actionItemId, and the two should stay equal.
  // schema.node checks content as it builds, so a field that the card or layout does not allow
  // throws here, on first render.
  const [content] = useState(() => {
    const attributes = { actionItem: { id: "one", action: { type: "example" } }, actionItemId: "one" };
    const card = schema.node("zr_action_item", attributes, [
      createLayoutNode(schema, { className: "zr_card" }, FIELDS),
    ]);
    // Tiptap builds its own schema from the extensions, and ProseMirror nodes belong to the schema
    // that made them. Plain JSON crosses that border: the editor reads it back into nodes of its
    // own, provided its extensions know the same node names.
    return schema.node("doc", null, [card]).toJSON();
  });
  const editor = useEditor({
    extensions,
    content,
    // Runs before the editor creates its view, so canvasApi is already connected when the fields
    // are first drawn and ask for their options.
    onBeforeCreate: ({ editor }) => connectToPage(editor, { canvasApi }),
    editorProps: { attributes: { class: "korvel-markdown action-items-editor", "aria-label": "Fields" } },
  });
  return (
    <Specimen title="Fields of a proposed change" note="Every kind, with its menu. Nothing of it is kept.">
      <EditorContent editor={editor} className="w-full max-w-[40rem]" />
    </Specimen>
  );
}

export default { title: "Fields of cards", view: CardFields };

/*
 * Fills the chips of fields with one or several choices. Each view gives chipView a fill function,
 * which draws the options stored in the node and reports whether the chip is empty or differs from
 * its reference. Drawing happens twice where the list of options knows a choice: at once from the
 * document, then again with the fetched details. The two render functions share the option marks
 * and labels and differ in how many choices they show.
 */
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { getEditorCanvasApi } from "@/client/editor/canvas-editor/canvas-api";
import { fetchFieldOptions } from "@/client/editor/menus/fields/options/fetch-field-options";
import { createOptionMark } from "@/client/editor/menus/fields/options/option-mark";
import {
  type ActionItemOption,
  EMPTY_REFERENCE,
  type MultiSelectFieldAttributes,
  multiSelectField,
  NO_REFERENCE,
  type SelectFieldAttributes,
  selectField,
} from "@/shared/document/schema/action-items/field-nodes";
import { chipView } from "./chip-view";

const MOST_SHOWN = 3;

type Field = SelectFieldAttributes | MultiSelectFieldAttributes;

export const selectFieldView = selectField.extend({
  addNodeView: () => (props) => {
    const render = chipRenderer(props.editor, renderSelectChip);
    const fill = (chip: HTMLElement, { attrs }: Node) => {
      const field = attrs as SelectFieldAttributes;
      const { selectedOption, referenceOptionValue: reference } = field;
      const key = selectedOption?.key ?? null;
      // An option without a key counts as no choice and is drawn as the empty label.
      render(chip, field, key === null || !selectedOption ? [] : [selectedOption]);
      return {
        isEmpty: key === null,
        isChanged: reference !== NO_REFERENCE && reference !== (key ?? EMPTY_REFERENCE),
      };
    };
    return chipView(props, { fill });
  },
});

export const multiSelectFieldView = multiSelectField.extend({
  addNodeView: () => (props) => {
    const render = chipRenderer(props.editor, renderMultiSelectChip);
    const fill = (chip: HTMLElement, { attrs }: Node) => {
      const field = attrs as MultiSelectFieldAttributes;
      const chosen = field.selectedOptions ?? [];
      render(chip, field, chosen);
      return { isEmpty: chosen.length === 0, isChanged: hasOtherKeys(chosen, field.referenceOptionValues) };
    };
    return chipView(props, { fill });
  },
});

/**
 * Order and repeats don't count: a, b against b, a, a gives two sets of size 2 with the same keys,
 * so nothing has changed. Against a, c the sizes match too, but c isn't among the chosen.
 */
function hasOtherKeys(
  chosen: readonly ActionItemOption[],
  reference: MultiSelectFieldAttributes["referenceOptionValues"],
): boolean {
  // Without a list there is no reference, and the chip isn't marked as changed.
  if (!Array.isArray(reference)) return false;
  const keys = new Set(chosen.map(({ key }) => key));
  return keys.size !== new Set(reference).size || reference.some((key) => !keys.has(key));
}

type RenderChip = (
  editor: Editor,
  field: Field,
  chosen: readonly ActionItemOption[],
  chip: HTMLElement,
) => void;

/** Draws what the document knows at once, and what the list says of it by now as soon as it is there. */
function chipRenderer(editor: Editor, render: RenderChip) {
  // Kept for each chip, as every node view makes its own renderer.
  let latest: readonly ActionItemOption[] | undefined;
  return async (chip: HTMLElement, field: Field, chosen: readonly ActionItemOption[]) => {
    // Noted before the early return below, so that clearing the field also discards an answer
    // still on its way.
    latest = chosen;
    render(editor, field, chosen, chip);
    if (chosen.length === 0) return;
    const options = await fetchFieldOptions(editor, field, { isQuiet: true });
    // An answer for an earlier choice comes too late.
    if (latest !== chosen || editor.isDestroyed) return;
    const known = new Map(options.map((option) => [option.key, option]));
    // Where the list knows none of the choices, the first drawing stands.
    if (chosen.some(({ key }) => known.has(key))) {
      // Fetched details win over the stored ones, and a choice the list doesn't know keeps what
      // the document has.
      render(
        editor,
        field,
        chosen.map((option) => ({ ...option, ...known.get(option.key) })),
        chip,
      );
    }
  };
}

export const renderSelectChip: RenderChip = (editor, field, [option], chip) => {
  // Draws only the first choice; an empty list leaves the field's own empty label.
  if (!option) return chip.replaceChildren(field.emptyLabel);
  const mark = createOptionMark(option, field);
  chip.replaceChildren(mark, optionLabel(editor, field, option));
};

/** The first few, and how many more. */
export const renderMultiSelectChip: RenderChip = (editor, field, chosen, chip) => {
  if (chosen.length === 0) return chip.replaceChildren(field.emptyLabel);
  const shown = chosen
    .slice(0, MOST_SHOWN)
    .flatMap((option) => [createOptionMark(option, field), optionLabel(editor, field, option)]);
  // Five choices give three with mark and label, then "+2 more" with the two other labels in its
  // tooltip, one on each line.
  const others = chosen.slice(MOST_SHOWN);
  chip.replaceChildren(...shown);
  if (others.length === 0) return;
  const more = document.createElement("span");
  more.textContent = `+${others.length} more`;
  more.dataset.editorTooltip = others.map(({ label }) => label).join("\n");
  chip.append(more);
};

/** What can't be changed leads to the thing itself. */
function optionLabel(editor: Editor, { readOnly }: Field, { label, url }: ActionItemOption): HTMLElement {
  const config = getEditorCanvasApi(editor)?.config;
  // A link needs a read-only field, an address and a canvas config. In a field that can be changed
  // the label stays plain text, since a click there opens the menu.
  const address = readOnly && url && config ? resolveLinkHref(url, config) : undefined;
  const element = document.createElement(address ? "a" : "span");
  element.className = "zr_chip_label";
  element.textContent = label;
  if (element instanceof HTMLAnchorElement && address && url) {
    element.href = address;
    // Chosen by the address as stored, not by the resolved one.
    element.target = linkTargetFor(url, config?.webBaseUrl ?? "");
    element.rel = "noopener noreferrer";
  }
  return element;
}

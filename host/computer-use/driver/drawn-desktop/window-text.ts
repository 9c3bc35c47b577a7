import type { App } from "./apps/app";
import type { DesktopData } from "./desktop-data";
import type { Element } from "./element";

/**
 * A window with the menu bar of its application, one line an element, two blanks a level:
 *
 *     - window "Notes" [actions=[raise]]
 *       - [1] button "New Note" [id=new-note help="Start an empty note" actions=[press, show_menu]]
 *       - [5] text area (Bread, lemons) [id=note-text actions=[press, show_menu]]
 *     - menu bar
 *       - menu "File"
 *         - menu item "New Note" [actions=[press]]
 *
 * Numbers are those that `element_index` takes. What stands in quotes is written as in JSON, so that no text of a
 * window begins a line or ends its quotes.
 */
export function windowTree(app: App, data: DesktopData, elements: readonly NumberedElement[]): string {
  const lines = [
    `- window ${JSON.stringify(app.name)} [actions=[raise]]`,
    ...elements.map((numbered) => `  - ${elementLine(numbered)}`),
    "- menu bar",
    ...Object.entries(app.menus(data)).flatMap(([menu, items]) => [
      `  - menu ${JSON.stringify(menu)}`,
      ...Object.keys(items).map((item) => `    - menu item ${JSON.stringify(item)} [actions=[press]]`),
    ]),
  ];
  return lines.join("\n");
}

export interface NumberedElement {
  readonly index: number;
  readonly element: Element;
}

function elementLine({ index, element }: NumberedElement): string {
  const { role, label, value, id, help, press, isSelected } = element;
  const annotations = [
    id && `id=${id}`,
    help && `help=${JSON.stringify(help)}`,
    press && "actions=[press, show_menu, scroll_to_visible]",
  ].filter(Boolean);
  const parts = [
    `[${index}] ${role}`,
    label && JSON.stringify(label),
    value && `(${JSON.stringify(value).slice(1, -1)})`,
    isSelected && "selected",
    annotations.length > 0 && `[${annotations.join(" ")}]`,
  ];
  return parts.filter(Boolean).join(" ");
}

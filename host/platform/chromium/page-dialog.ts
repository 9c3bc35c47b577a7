/** What a dialog inside a page asks. */
export interface PageDialog {
  readonly title: string;
  readonly detail: string;
  readonly buttons: readonly string[];
  readonly defaultButton: number;
  readonly cancelButton: number;
  /** Given: the dialog has a text field with this content. */
  readonly text?: string;
}

export interface PageDialogAnswer {
  readonly button: number;
  readonly text: string;
}

/** A script that shows the dialog over the page it runs in and answers what the user chose. */
export function dialogScript(dialog: PageDialog): string {
  // Source that runs without a build step marks functions with their names by a helper that pages don't have.
  return `{ const __name = (named) => named; (${ask.toString()})(${JSON.stringify(dialog)}); }`;
}

function ask(dialog: PageDialog): Promise<PageDialogAnswer> {
  // The page's design tokens reach into the shadow tree; the system's own colours stand in where it has none.
  const styles = `
    dialog { width: 340px; box-sizing: border-box; padding: 20px; border: 0; border-radius: 14px;
      background: var(--color-popover, Canvas); color: var(--color-foreground, CanvasText);
      box-shadow: var(--shadow-dialog, 0 0 0 1px GrayText);
      font: 13px/18px var(--font-sans, system-ui); }
    dialog::backdrop { background: color-mix(in srgb, CanvasText 18%, transparent); }
    dialog:focus { outline: none; }
    h2 { margin: 0; font-size: 14px; line-height: 20px; font-weight: 600; }
    p { margin: 6px 0 0; color: var(--color-secondary-foreground, CanvasText); white-space: pre-line; }
    input { width: 100%; box-sizing: border-box; height: 32px; margin-top: 12px; padding: 0 10px; border-radius: 7px;
      border: 1px solid var(--color-border-strong, GrayText); background: transparent; color: inherit; font: inherit; }
    div { display: flex; flex-direction: row-reverse; gap: 8px; margin-top: 20px; }
    button { height: 28px; padding: 0 12px; border-radius: 7px; font: inherit; font-weight: 500;
      border: 1px solid var(--color-border-strong, GrayText); background: transparent; color: inherit; }
    button:hover { background: var(--color-accent, transparent); }
    button.default { border-color: transparent; background: var(--color-primary, AccentColor);
      color: var(--color-primary-foreground, AccentColorText); }
    button.default:hover { background: var(--color-primary-hover, AccentColor); }
    :focus-visible { outline: 2px solid var(--color-main-500, Highlight); outline-offset: 2px; }`;

  const place = document.createElement("korvel-system-dialog");
  const root = place.attachShadow({ mode: "closed" });
  const add = (parent: Node, tag: string, text = "") => {
    const element = document.createElement(tag);
    element.textContent = text;
    parent.appendChild(element);
    return element;
  };
  add(root, "style", styles);
  const box = add(root, "dialog") as HTMLDialogElement;
  box.role = "alertdialog";
  box.ariaLabel = dialog.title;
  add(box, "h2", dialog.title);
  if (dialog.detail) add(box, "p", dialog.detail);
  const field = dialog.text === undefined ? undefined : (add(box, "input") as HTMLInputElement);
  if (field) {
    field.value = dialog.text ?? "";
    field.ariaLabel = dialog.title;
  }
  const buttons = add(box, "div");
  document.documentElement.appendChild(place);

  return new Promise((resolve) => {
    const answer = (button: number) => {
      resolve({ button, text: field?.value ?? "" });
      place.remove();
      window.dispatchEvent(new Event("focus"));
    };
    for (const [index, label] of dialog.buttons.entries()) {
      const button = add(buttons, "button", label);
      if (index === dialog.defaultButton) button.className = "default";
      button.addEventListener("click", () => answer(index));
    }
    box.addEventListener("cancel", () => answer(dialog.cancelButton));
    // The page below must not take these keys for its own shortcuts.
    box.addEventListener("keydown", (event) => event.stopPropagation());
    field?.addEventListener("keydown", (event) => {
      if (event.key === "Enter") answer(dialog.defaultButton);
    });
    // As under a dialog of the system's own, the window loses the focus and has it again afterwards.
    window.dispatchEvent(new Event("blur"));
    box.showModal();
    const first = field ?? buttons.querySelector<HTMLElement>(".default");
    first?.focus();
    field?.select();
  });
}

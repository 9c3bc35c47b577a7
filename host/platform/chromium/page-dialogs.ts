/*
 * Turns message boxes and path questions into one dialog shape, runs it as a script in a window's
 * page and turns the answer back into a button index or a path. Both kinds of question go through
 * #ask, which picks the window: the given parent if it is visible, else another visible one, else
 * one opened just for this question. A script that fails or gives nothing back counts as
 * cancelled.
 */
import type { Dialogs, MessageBox } from "../platform";
import type { ShellWindows } from "../shell/shell-windows";
import type { NativeWindow, Page } from "../window";
import { dialogScript, type PageDialog, type PageDialogAnswer } from "./page-dialog";

const DIALOG_WINDOW = { width: 400, height: 320 };

/** Dialogs over the window they belong to. Without a visible window they get a small one of their own. */
export class PageDialogs implements Dialogs {
  readonly #windows: ShellWindows<Page>;
  readonly #ground: string;

  constructor(windows: ShellWindows<Page>, ground: string) {
    this.#windows = windows;
    this.#ground = ground;
  }

  async showMessage(box: MessageBox, parent?: NativeWindow): Promise<number> {
    const { message, title = message, buttons = ["OK"], defaultButton = 0 } = box;
    // Where no cancel button is named the last one counts: index 1 of two buttons, 0 for the lone
    // OK.
    const cancelButton = box.cancelButton ?? buttons.length - 1;
    // A box without a title shows its message as the title, so the message is left out here rather
    // than shown twice.
    const detail = [title === message ? "" : message, box.detail].filter(Boolean).join("\n");
    const dialog = { title, detail, buttons, defaultButton, cancelButton };
    return (await this.#ask(dialog, parent)).button;
  }

  async chooseFiles(
    { title, kind }: Parameters<Dialogs["chooseFiles"]>[0],
    parent?: NativeWindow,
  ): Promise<readonly string[]> {
    const path = await this.#askForPath(title ?? `Choose a ${kind}`, "Open", "", parent);
    // The path is text that was typed and isn't checked here. The list holds one path at most and
    // is empty after cancelling.
    return path ? [path] : [];
  }

  chooseSavePath(
    { title, name }: Parameters<Dialogs["chooseSavePath"]>[0],
    parent?: NativeWindow,
  ): Promise<string | undefined> {
    return this.#askForPath(title ?? "Save as", "Save", name, parent);
  }

  async #askForPath(
    title: string,
    action: string,
    text: string,
    parent: NativeWindow | undefined,
  ): Promise<string | undefined> {
    const dialog = {
      title,
      detail: "",
      buttons: [action, "Cancel"],
      defaultButton: 0,
      cancelButton: 1,
      text,
    };
    const answer = await this.#ask(dialog, parent);
    // Confirming with an empty field counts as cancelling.
    return answer.button === 0 && answer.text ? answer.text : undefined;
  }

  async #ask(dialog: PageDialog, parent: NativeWindow | undefined): Promise<PageDialogAnswer> {
    const place = parent?.isVisible() ? parent : this.#visibleWindow();
    const window = place ?? (await this.#openWindow());
    // Whoever closes or reloads the window under a dialog has answered nothing.
    const cancelled = { button: dialog.cancelButton, text: "" };
    try {
      window.focus();
      return ((await window.page.run(dialogScript(dialog))) ?? cancelled) as PageDialogAnswer;
    } catch {
      return cancelled;
    } finally {
      // A borrowed window stays; one opened for this dialog goes, whatever the outcome.
      if (!place) window.destroy();
    }
  }

  /** Panels are too small, let clicks through and go away by themselves. */
  #visibleWindow(): NativeWindow | undefined {
    const windows = this.#windows.all().filter((each) => each.isVisible() && each.options.kind !== "panel");
    return windows.find((each) => each.isFocused()) ?? windows[0];
  }

  async #openWindow(): Promise<NativeWindow> {
    const window = this.#windows.open({ bounds: DIALOG_WINDOW, pageArguments: [], resizable: false });
    // Listens before the load starts, so that the event can't pass unheard. A script run earlier
    // could vanish with the document that the load replaces.
    const loaded = new Promise<void>((resolve) => {
      window.page.on("did-load", resolve);
    });
    window.page.load(this.#ground);
    window.show();
    await loaded;
    return window;
  }
}

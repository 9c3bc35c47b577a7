import { isFocusFree } from "@/client/core/ui/focus-after-wait";
import { checkAddress } from "@/shared/address/check-address";
import { connectTerminal } from "./connect-terminal";
import { loadTerminalEmulator } from "./load-terminal-emulator";
import { terminalOptions } from "./terminal-look";

/** The terminal follows the size of its element once that has been still for so long. */
const STILL_MS = 16;

interface TerminalListener {
  /** There is a shell, or the terminal says why not. */
  onReady(): void;
  onFailure(): void;
}

/** Opens a terminal in an element, connected with the shell of a chat. Answers what closes it. */
export function openTerminal(element: HTMLElement, chatId: string, listener: TerminalListener): () => void {
  let isClosed = false;
  let close = () => {};
  const asker = document.activeElement;
  const open = async () => {
    const [Terminal, { FitAddon, WebLinksAddon }] = await Promise.all([
      loadTerminalEmulator(),
      import("./emulator-parts"),
    ]);
    if (isClosed) return;
    // Whoever came with the keyboard is still on their way, and whoever writes goes on writing.
    const isByKeyboard = document.querySelector(":focus-visible") !== null;
    const terminal = new Terminal({
      ...terminalOptions(),
      // They may also have the screen read to them. For everybody else that would only slow each line down.
      screenReaderMode: isByKeyboard,
      // Links that programs print with a text of their own.
      linkHandler: { activate: (_, address) => openLink(address) },
    });
    const fit = new FitAddon();
    terminal.loadAddon(fit);
    terminal.loadAddon(new WebLinksAddon((_, address) => openLink(address)));
    terminal.open(element);
    fit.fit();
    const endFitting = followSize(element, () => fit.fit());
    const disconnect = connectTerminal(terminal, chatId, listener.onReady);
    if (!isByKeyboard && isFocusFree(asker)) terminal.focus();
    close = () => {
      endFitting();
      disconnect();
      terminal.dispose();
    };
  };
  open().catch((error) => {
    console.error("The terminal can't be opened", error);
    if (!isClosed) listener.onFailure();
  });
  return () => {
    isClosed = true;
    close();
  };
}

function followSize(element: HTMLElement, adapt: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const later = () => {
    clearTimeout(timer);
    timer = setTimeout(() => {
      // Out of sight it keeps its size: no line breaks anew, and the shell hears nothing.
      if (element.clientWidth > 0 && element.clientHeight > 0) adapt();
    }, STILL_MS);
  };
  const observer = new ResizeObserver(later);
  observer.observe(element);
  window.addEventListener("resize", later);
  return () => {
    clearTimeout(timer);
    observer.disconnect();
    window.removeEventListener("resize", later);
  };
}

/** Any program may print a link. Only those to the web open, and what opens knows nothing of this page. */
function openLink(address: string): void {
  const link = checkAddress(address);
  if (link?.kind === "web") window.open(link.href, "_blank", "noopener,noreferrer");
}

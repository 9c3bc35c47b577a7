import {
  createContext,
  type ReactNode,
  type RefObject,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import type {
  NewCanvasComposerHandle,
  NewCanvasSubmission,
} from "@/client/chat/new-canvas/new-canvas-composer";
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { onSessionChange } from "@/client/core/session/session-change";
import { useOnlineStatus } from "@/client/core/ui/use-online-status";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { type GlobalAskSelection, NEW_CHAT } from "./global-ask-selection";
import { useAskInNewCanvas } from "./use-ask-in-new-canvas";

interface GlobalAsk {
  readonly selection: GlobalAskSelection;
  readonly select: (selection: GlobalAskSelection) => void;
  /** The chat of the selected canvas, once this window knows it. */
  readonly chatId: string | undefined;
  readonly rememberChat: (canvasId: string, chatId: string) => void;
  /** Opens the selected canvas in the main window; nothing while its chat isn't known. */
  readonly openCanvas: (() => void) | undefined;
  /** Says whether the question was taken. */
  readonly ask: (submission: NewCanvasSubmission) => Promise<boolean>;
  /** A question is becoming a canvas. Nothing else can be selected meanwhile. */
  readonly isCreating: boolean;
  /** The composer for a new question, which gets the focus whenever one can be asked. */
  readonly composerRef: RefObject<NewCanvasComposerHandle | null>;
}

const GlobalAskContext = createContext<GlobalAsk | null>(null);

/** What the window's parts read and change: the selected chat, and the question that is being asked. */
export function useGlobalAsk(): GlobalAsk {
  const globalAsk = use(GlobalAskContext);
  if (!globalAsk) throw new Error("Parts of the Ask Korvel window must be used within GlobalAskProvider");
  return globalAsk;
}

/** Owns what the window shows. What is typed changes none of it, so no key draws the window again. */
export function GlobalAskProvider({ children }: { readonly children: ReactNode }) {
  const { user } = useSession();
  const { isOnline } = useOnlineStatus();
  const askInNewCanvas = useAskInNewCanvas();
  const [selection, setSelection] = useState<GlobalAskSelection>(NEW_CHAT);
  const [chatIds, setChatIds] = useState<ReadonlyMap<string, string>>(new Map());
  const [isCreating, setIsCreating] = useState(false);
  const composerRef = useRef<NewCanvasComposerHandle>(null);
  /** Counts how often the window was hidden: what began before shows nothing afterwards. */
  const visit = useRef(0);
  /** A question that can't go out before its writer has decided something, and whose window was hidden by then. */
  const waiting = useRef<ChatOfCanvas>(undefined);

  const chatId = selection.type === "canvas" ? chatIds.get(selection.canvasId) : undefined;
  const rememberChat = (canvasId: string, id: string) =>
    setChatIds((known) => new Map(known).set(canvasId, id));
  const focusComposer = () => requestAnimationFrame(() => composerRef.current?.focus());
  const select = (next: GlobalAskSelection) => {
    if (isCreating) return;
    setSelection(next);
    if (next.type === "new-chat") focusComposer();
  };
  const showChat = ({ canvasId, chatId }: ChatOfCanvas) => {
    rememberChat(canvasId, chatId);
    setSelection({ type: "canvas", canvasId });
  };

  const ask = async (submission: NewCanvasSubmission) => {
    if (isCreating || !user || !isOnline) return false;
    const begun = visit.current;
    setIsCreating(true);
    const question = await askInNewCanvas(submission).catch((error) => void showErrorToast(error));
    setIsCreating(false);
    if (!question) return false;
    void question.isSent.then((isSent) => {
      if (!isSent && visit.current !== begun) waiting.current = question.place;
    });
    if (visit.current === begun) showChat(question.place);
    return true;
  };

  const reset = useEffectEvent(() => {
    visit.current += 1;
    setSelection(NEW_CHAT);
    setChatIds(new Map());
  });
  const show = useEffectEvent(() => {
    const question = waiting.current;
    waiting.current = undefined;
    if (question) showChat(question);
    else focusComposer();
  });
  useEffect(() => {
    const ends = [
      appBridge.on("global-ask-window:hidden", () => reset()),
      appBridge.on("global-ask-window:shown", () => show()),
      // The next person begins with nothing of the last one's.
      onSessionChange(() => {
        waiting.current = undefined;
        reset();
      }),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, []);

  const openCanvas =
    selection.type === "canvas" && chatId
      ? () => openCanvasInMainWindow(selection.canvasId, chatId)
      : undefined;
  const globalAsk = { selection, select, chatId, rememberChat, openCanvas, ask, isCreating, composerRef };
  return <GlobalAskContext value={globalAsk}>{children}</GlobalAskContext>;
}

/** In a browser there is no main window: another tab takes its place. */
function openCanvasInMainWindow(canvasId: string, chatId: string): void {
  if (appBridge.send("global-ask-window:open-canvas", { canvasId, chatId })) return;
  window.open(`/m/${canvasId}?chatId=${chatId}`, "_blank", "noopener");
}

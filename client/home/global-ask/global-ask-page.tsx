import { keepPreviousData, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback, useEffect, useEffectEvent, useRef, useState } from "react";
import { sendFirstMessage } from "@/client/chat/composer/first-message";
import {
  NewCanvasComposer,
  type NewCanvasComposerHandle,
  type NewCanvasSubmission,
} from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import type { ChatOfCanvas } from "@/client/chat/store/canvas-states";
import { apiClient } from "@/client/core/api/api-client";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { recentCanvasesQueryOptions } from "@/client/core/queries/canvases";
import { useSession } from "@/client/core/session/session";
import { onSessionChange } from "@/client/core/session/session-change";
import { setComposerInteractionListener } from "@/client/core/ui/composer-interaction";
import { useOnlineStatus } from "@/client/core/ui/use-online-status";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { type LinkInterceptHandler, LinkInterceptProvider } from "@/client/kit/basics/link-intercept";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { useCreateCanvas } from "@/client/library/creation/use-create-canvas";
import { FeedbackDialogProvider } from "@/client/settings/desktop/feedback/feedback-dialog-provider";
import { GlobalAskEmptyState } from "./global-ask-blocked";
import { GlobalAskCanvasView, takeIn } from "./global-ask-canvas-view";
import { GlobalAskFooter } from "./global-ask-footer";
import { type GlobalAskSelection, NEW_CHAT, nextSelection } from "./global-ask-selection";
import { GlobalAskSidebar } from "./global-ask-sidebar";
import { useHideOnEscape } from "./use-hide-on-escape";

/** Answers questions from anywhere on the desktop. What is larger than a chat opens in the main window. */
export function GlobalAskPage() {
  const { features } = useFeaturesConfig();
  const { user, isLoading } = useSession();
  usePageTitle("Ask Korvel");
  useHideOnEscape();
  if (features.global_ask_korvel_window !== true) {
    return (
      <GlobalAskEmptyState
        icon="IconLock"
        title="Ask Korvel is not enabled"
        description="This desktop shortcut is not enabled for your organization yet."
      />
    );
  }
  if (!user && !isLoading) {
    return (
      <GlobalAskEmptyState
        icon="IconPeopleCircle"
        title="Sign in to ask Korvel"
        description="Open Korvel to finish signing in, then use the shortcut again."
      />
    );
  }
  return (
    <LinkInterceptProvider value={openInMainWindow}>
      <FeedbackDialogProvider>
        <Toaster />
        <AlertHost />
        <DialogHost />
        <InteractionActiveReporter />
        <TextLinks />
        <GlobalAskWindow />
      </FeedbackDialogProvider>
    </LinkInterceptProvider>
  );
}

/** The client's own pages have no place here. */
const openInMainWindow: LinkInterceptHandler = (event, link) => {
  const element = link ?? (event.currentTarget as HTMLElement | null);
  const href = element?.getAttribute("href");
  if (!href?.startsWith("#/")) return;
  event.preventDefault();
  event.stopPropagation();
  appBridge.send("global-ask-window:navigate", { href: href.slice(1) });
};

/** In a browser there is no main window: another tab takes its place. */
function openCanvasInMainWindow(canvasId: string, chatId: string): void {
  if (appBridge.send("global-ask-window:open-canvas", { canvasId, chatId })) return;
  window.open(`/m/${canvasId}?chatId=${chatId}`, "_blank", "noopener");
}

/** Links of texts know no window that takes their clicks over: an address of the client would lead nowhere here. */
function TextLinks() {
  useEffect(() => {
    const follow = (event: MouseEvent) => {
      const link = event.target instanceof Element && event.target.closest<HTMLElement>("a[href^='#/']");
      if (link && !event.defaultPrevented) openInMainWindow(event, link);
    };
    window.addEventListener("click", follow);
    window.addEventListener("auxclick", follow);
    return () => {
      window.removeEventListener("click", follow);
      window.removeEventListener("auxclick", follow);
    };
  }, []);
  return null;
}

/** A question that lies over the chat has answers of its own for such keys. */
function isAnsweringDialog({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target.closest("[role=dialog], [role=alertdialog]") !== null;
}

/** The host doesn't hide the window while a file is chosen or a message is spoken. */
function InteractionActiveReporter() {
  useEffect(() => {
    const report = (isActive: boolean) =>
      appBridge.send("global-ask-window:set-interaction-active", { isActive });
    setComposerInteractionListener(report);
    return () => {
      setComposerInteractionListener(null);
      report(false);
    };
  }, []);
  return null;
}

function GlobalAskWindow() {
  const { user, isLoading } = useSession();
  const { features } = useFeaturesConfig();
  const { isOnline } = useOnlineStatus();
  const queryClient = useQueryClient();
  const createCanvas = useCreateCanvas();
  const [selection, setSelection] = useState<GlobalAskSelection>(NEW_CHAT);
  const [chatIds, setChatIds] = useState<ReadonlyMap<string, string>>(new Map());
  const [isCreating, setIsCreating] = useState(false);
  const composer = useRef<NewCanvasComposerHandle>(null);
  /** Counts how often the window was hidden: what began before shows nothing afterwards. */
  const visit = useRef(0);
  /** A question that can't go out before its writer has decided something, and whose window was hidden by then. */
  const waiting = useRef<ChatOfCanvas>(undefined);

  const recents = useQuery({
    ...recentCanvasesQueryOptions(undefined, { chatsOnly: features.chat_document_split === true }),
    enabled: Boolean(user),
    placeholderData: keepPreviousData,
  });
  const canvases = recents.data?.data;
  const chatId = selection.type === "canvas" ? chatIds.get(selection.canvasId) : undefined;
  const remember = useCallback(
    (canvasId: string, id: string) => setChatIds((known) => new Map(known).set(canvasId, id)),
    [],
  );

  const focusComposer = () => requestAnimationFrame(() => composer.current?.focus());
  const select = (next: GlobalAskSelection) => {
    if (isCreating) return;
    setSelection(next);
    if (next.type === "new-chat") focusComposer();
  };
  const openCanvas =
    selection.type === "canvas" && chatId
      ? () => openCanvasInMainWindow(selection.canvasId, chatId)
      : undefined;

  const ask = async ({ messages, llmConfig }: NewCanvasSubmission) => {
    if (isCreating || !user || !isOnline) return false;
    const begun = visit.current;
    setIsCreating(true);
    try {
      const canvas = await createCanvas({ title: "", chatMode: "read_write", canvasType: "chat" });
      const chat = canvas.default_chat;
      if (!chat) throw new Error("Created canvas did not include a default chat.");
      void apiClient
        .POST("/canvas/{canvas_id}/view", { params: { path: { canvas_id: canvas.id } } })
        .then(() =>
          queryClient.invalidateQueries({ queryKey: recentCanvasesQueryOptions().queryKey.slice(0, 2) }),
        )
        .catch(() => {});
      takeIn(canvas, chat);
      // Whatever the window does from here on, the question is asked.
      const question = { canvasId: canvas.id, chatId: chat.id };
      void sendFirstMessage(question, messages, llmConfig).then((isSent) => {
        if (!isSent && visit.current !== begun) waiting.current = question;
      });
      if (visit.current === begun) {
        remember(canvas.id, chat.id);
        setSelection({ type: "canvas", canvasId: canvas.id });
      }
      return true;
    } catch (error) {
      showErrorToast(error);
      return false;
    } finally {
      setIsCreating(false);
    }
  };

  const draft = useNewCanvasDraft("global-ask-draft", ask);

  const press = useEffectEvent((event: KeyboardEvent) => {
    const { key, altKey, metaKey, ctrlKey, shiftKey } = event;
    const isStep = altKey && !metaKey && !ctrlKey && !shiftKey && (key === "ArrowUp" || key === "ArrowDown");
    if (isStep) {
      event.preventDefault();
      const ids = canvases?.map(({ id }) => id) ?? [];
      select(nextSelection(selection, ids, key === "ArrowDown" ? 1 : -1));
    } else if (key === "Enter" && (metaKey || ctrlKey) && openCanvas && !isAnsweringDialog(event)) {
      event.preventDefault();
      event.stopPropagation();
      openCanvas();
    }
  });
  const reset = useEffectEvent(() => {
    visit.current += 1;
    setSelection(NEW_CHAT);
    setChatIds(new Map());
  });
  const show = useEffectEvent(() => {
    const question = waiting.current;
    waiting.current = undefined;
    if (!question) return focusComposer();
    remember(question.canvasId, question.chatId);
    setSelection({ type: "canvas", canvasId: question.canvasId });
  });
  // The next person begins with nothing of the last one's.
  const forget = useEffectEvent(() => {
    waiting.current = undefined;
    reset();
  });
  useEffect(() => {
    // A composer would take Enter with a modifier for itself.
    const listen = (event: KeyboardEvent) => press(event);
    const isForComposer = (event: KeyboardEvent) => event.key === "Enter";
    const early = (event: KeyboardEvent) => isForComposer(event) && listen(event);
    const late = (event: KeyboardEvent) => !isForComposer(event) && listen(event);
    window.addEventListener("keydown", early, true);
    window.addEventListener("keydown", late);
    const ends = [
      appBridge.on("global-ask-window:hidden", () => reset()),
      appBridge.on("global-ask-window:shown", () => show()),
      // The next person begins with nothing of the last one's.
      onSessionChange(() => forget()),
    ];
    return () => {
      window.removeEventListener("keydown", early, true);
      window.removeEventListener("keydown", late);
      for (const end of ends) end();
    };
  }, []);

  const status = isOnline
    ? isCreating
      ? "Creating canvas"
      : "New canvas will be created on submit"
    : "Offline";
  return (
    <div className="flex h-screen flex-col bg-background text-foreground">
      <h1 className="sr-only">Ask Korvel</h1>
      <div className="flex min-h-0 flex-1">
        <GlobalAskSidebar
          selection={selection}
          onSelect={select}
          canvases={canvases}
          hasFailed={recents.isError}
          onRetry={() => void recents.refetch()}
          disabled={isCreating}
        />
        <main className="flex min-w-0 flex-1 flex-col">
          {selection.type === "new-chat" ? (
            <div className="m-auto w-full max-w-2xl px-5">
              <NewCanvasComposer
                ref={composer}
                {...draft}
                disabled={isCreating || isLoading || !user || !isOnline}
                analyticsCategory="global-ask"
                submitAnalyticsId="global-ask-submit"
                inputAnalyticsId="global-ask-prompt"
                {...(isLoading && { placeholderOverride: "Loading Korvel..." })}
                wrapWithDropArea
                autoFocus
              />
            </div>
          ) : (
            <GlobalAskCanvasView
              key={selection.canvasId}
              canvasId={selection.canvasId}
              chatId={chatId}
              onChatKnown={remember}
              onOpenCanvas={openCanvas}
            />
          )}
        </main>
      </div>
      <GlobalAskFooter
        onOpenCanvas={openCanvas}
        status={selection.type === "new-chat" ? status : undefined}
      />
    </div>
  );
}

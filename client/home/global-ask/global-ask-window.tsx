/*
 * Lays out the window: the sidebar and the selected content side by side, with the footer below.
 * The selection from the provider decides between the composer for a new question and the view of
 * a canvas. Keys are registered here, inside the provider, for as long as the window is mounted.
 */
import { NewCanvasComposer } from "@/client/chat/new-canvas/new-canvas-composer";
import { useNewCanvasDraft } from "@/client/chat/new-canvas/use-new-canvas-draft";
import { useSession } from "@/client/core/session/session";
import { useOnlineStatus } from "@/client/core/ui/use-online-status";
import { GlobalAskCanvasView } from "./global-ask-canvas-view";
import { GlobalAskFooter } from "./global-ask-footer";
import { useGlobalAsk } from "./global-ask-provider";
import { GlobalAskSidebar } from "./global-ask-sidebar";
import { useGlobalAskKeys } from "./use-global-ask-keys";

/** The recent chats, and beside them the selected one or the place for a new question. */
export function GlobalAskWindow() {
  const { selection } = useGlobalAsk();
  useGlobalAskKeys();
  // The view is keyed by canvas, so choosing another one mounts it afresh and no state carries
  // over. `min-h-0` lets the middle shrink, so long content can't push the footer out.
  return (
    <div className="flex h-screen flex-col bg-background text-foreground">
      <h1 className="sr-only">Ask Korvel</h1>
      <div className="flex min-h-0 flex-1">
        <GlobalAskSidebar />
        <main className="flex min-w-0 flex-1 flex-col">
          {selection.type === "new-chat" ? (
            <NewQuestion />
          ) : (
            <GlobalAskCanvasView key={selection.canvasId} canvasId={selection.canvasId} />
          )}
        </main>
      </div>
      <GlobalAskFooter />
    </div>
  );
}

function NewQuestion() {
  const { user, isLoading } = useSession();
  const { isOnline } = useOnlineStatus();
  const { ask, isCreating, composerRef } = useGlobalAsk();
  const draft = useNewCanvasDraft("global-ask-draft", ask);
  // The conditions for `disabled` match those under which `ask` refuses a question, plus the
  // loading session. Submitting the draft ends in `ask`, and `composerRef` lets the provider move
  // the focus here.
  return (
    <NewCanvasComposer
      ref={composerRef}
      {...draft}
      disabled={isCreating || isLoading || !user || !isOnline}
      analyticsCategory="global-ask"
      submitAnalyticsId="global-ask-submit"
      inputAnalyticsId="global-ask-prompt"
      {...(isLoading && { placeholderOverride: "Loading Korvel..." })}
      wrapWithDropArea
      fillsPlace
      autoFocus
    />
  );
}

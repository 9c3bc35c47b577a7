import { useState } from "react";
import { NewCanvasComposer, type NewCanvasSubmission } from "@/client/chat/new-canvas/new-canvas-composer";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";

export function HomePage() {
  const { user } = useSession();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [text, setText] = useState("");
  const [isCreating, setIsCreating] = useState(false);
  usePageTitle("Home");
  if (!user) return null;
  const name = user.first_name ?? user.full_name ?? user.email;

  const start = async ({ messages, llmConfig }: NewCanvasSubmission) => {
    setIsCreating(true);
    try {
      await createCanvasAndNavigate({
        canvasType: "chat",
        initialChatMessage: messages,
        llmConfig,
        focusChatInput: true,
      });
      return true;
    } catch {
      // The user has been told of the failure.
      return false;
    } finally {
      setIsCreating(false);
    }
  };

  return (
    <>
      <PageSidebarTrigger
        className="absolute top-3 left-3"
        analyticsId="home-toggle-sidebar"
        analyticsCategory="home"
      />
      <div className="m-auto flex w-full max-w-2xl flex-col px-6 py-12 text-center">
        <h1 className="font-semibold text-2xl tracking-tight">Welcome, {name}</h1>
        <p className="mt-3 mb-8 text-secondary-foreground">Pick up what you left, or begin something new.</p>
        <NewCanvasComposer
          value={text}
          onChange={setText}
          onSubmit={start}
          disabled={isCreating}
          isSubmitting={isCreating}
          analyticsCategory="home"
          submitAnalyticsId="create-canvas"
          inputAnalyticsId="home-composer"
          wrapWithDropArea
          autoFocus
        />
      </div>
    </>
  );
}

import { useState } from "react";
import { useSession } from "@/client/core/session/session";
import { usePageTitle } from "@/client/core/ui/use-page-title";
import { Button } from "@/client/kit/buttons/button";
import { PageSidebarTrigger } from "@/client/kit/sidebar/sidebar-trigger";
import { useCreateCanvasAndNavigate } from "@/client/library/creation/use-create-canvas-and-navigate";

export function HomePage() {
  const { user } = useSession();
  const createCanvasAndNavigate = useCreateCanvasAndNavigate();
  const [isCreating, setIsCreating] = useState(false);
  usePageTitle("Home");
  if (!user) return null;
  const name = user.first_name ?? user.full_name ?? user.email;

  const startCanvas = () => {
    setIsCreating(true);
    // The user has been told of a failure.
    createCanvasAndNavigate().catch(() => setIsCreating(false));
  };

  return (
    <>
      <PageSidebarTrigger
        className="absolute top-3 left-3"
        analyticsId="home-toggle-sidebar"
        analyticsCategory="home"
      />
      <div className="m-auto flex max-w-md flex-col items-center px-6 py-12 text-center">
        <h1 className="font-semibold text-2xl tracking-tight">Welcome, {name}</h1>
        <p className="mt-3 text-secondary-foreground">Pick up what you left, or begin something new.</p>
        <Button
          size="sm"
          className="mt-8"
          analyticsId="create-canvas"
          analyticsCategory="home"
          disabled={isCreating}
          onClick={startCanvas}
        >
          New canvas
        </Button>
      </div>
    </>
  );
}

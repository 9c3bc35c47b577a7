import { useParams, useRouter } from "@tanstack/react-router";
import { useEffect, useRef } from "react";
import type { AccessErrorPayload } from "@/client/core/api/access-error";
import { entityLabels } from "@/client/core/format/nouns";
import { useSession } from "@/client/core/session/session";
import { useWindowFocus } from "@/client/core/ui/use-window-focus";
import { FullPageLoader } from "@/client/shell/session/full-page-loader";
import { CanvasAccessDeniedScreen } from "./canvas-access-denied-screen";
import { CanvasSignedOutScreen } from "./canvas-signed-out-screen";
import { EntityNotFoundScreen } from "./entity-not-found-screen";

interface CanvasAccessScreenProps {
  readonly data: Exclude<AccessErrorPayload, { readonly errorCode: "folder_access_denied" }>;
}

/** In place of a canvas or an automation that can't be shown to whoever asks. */
export function CanvasAccessScreen({ data }: CanvasAccessScreenProps) {
  const { user, isLoading } = useSession();
  useLoadAfterSignIn();
  // Visitors read the same at an automation's address, whether there is one or not.
  const hiddenLabel = useParams({
    strict: false,
    select: ({ workflowId }) => entityLabels[workflowId ? "automation" : "canvas"],
  });
  const label = data.errorCode === "canvas_not_found" ? data.entityLabel : hiddenLabel;

  if (!user) return isLoading ? <FullPageLoader /> : <CanvasSignedOutScreen entityLabel={label} />;
  if (data.errorCode === "canvas_access_not_allowed")
    return <CanvasAccessDeniedScreen key={data.canvasId} canvasId={data.canvasId} />;
  return <EntityNotFoundScreen entityLabel={label} />;
}

/** Who signs in elsewhere, in another tab or in the browser beside the desktop client, gets the page without asking again. */
function useLoadAfterSignIn(): void {
  const router = useRouter();
  const { user, isLoading, refetchUser } = useSession();
  const wasSignedOut = useRef(false);
  const isSignedOut = user === null && !isLoading;
  useWindowFocus({ onFocus: isSignedOut ? refetchUser : undefined });

  useEffect(() => {
    if (!user) {
      wasSignedOut.current = true;
    } else if (wasSignedOut.current) {
      wasSignedOut.current = false;
      router.invalidate().catch(() => {
        // The screen stays and says what is the matter.
      });
    }
  }, [user, router]);
}

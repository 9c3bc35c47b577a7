import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { useAlert } from "@/client/kit/overlays/global-alert";

/** Loads the page anew, if it can be loaded: without a connection nothing would be left of it. */
export function useForceReload({ losesChanges }: { readonly losesChanges: boolean }): () => Promise<void> {
  const { showDestructiveAlert } = useAlert();
  return async () => {
    if (!(await canLoadPage())) {
      showErrorToast("Korvel can't be reached yet. The page goes on trying.");
      return;
    }
    const isSafe =
      !losesChanges ||
      (await showDestructiveAlert("Reload without your latest changes?", {
        description: "They aren't saved yet, and this browser keeps no copy of them.",
        confirmLabel: "Reload",
      }));
    if (isSafe) window.location.reload();
  };
}

async function canLoadPage(): Promise<boolean> {
  try {
    const { ok } = await fetch(window.location.href, { method: "HEAD", cache: "no-store" });
    return ok;
  } catch {
    // No answer is the answer.
    return false;
  }
}

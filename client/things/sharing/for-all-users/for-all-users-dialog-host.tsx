import { useAtom, useStore } from "jotai";
import { useEffect } from "react";
import type { Canvas } from "@/api/types";
import { perSession } from "@/client/core/session/per-session";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { loadDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";

interface ForAllUsersQuestion {
  readonly skill: Canvas;
  readonly kind: "install" | "uninstall";
}

interface ShownQuestion extends ForAllUsersQuestion {
  readonly ForAllUsersDialog: typeof import("./for-all-users-dialog").ForAllUsersDialog;
  /** It keeps its content after closing, for as long as it fades. */
  readonly isOpen: boolean;
  /** Tells one opening from the next, which begins anew. */
  readonly opening: number;
}

const shownQuestionAtom = perSession<ShownQuestion | null>(null);

const dialog = lateModule(() => import("./for-all-users-dialog"));

/**
 * Asks an admin before a skill is installed for everybody, or no longer is. The view that asks may go before the dialog
 * does: a menu, or a card that moves elsewhere with the change.
 */
export function useAskForAllUsers(): (question: ForAllUsersQuestion) => void {
  const store = useStore();
  return (question) => {
    loadDialog(dialog).then(
      ({ ForAllUsersDialog }) =>
        store.set(shownQuestionAtom, (last) => ({
          ...question,
          ForAllUsersDialog,
          isOpen: true,
          opening: (last?.opening ?? 0) + 1,
        })),
      (error) => showErrorToast(error),
    );
  };
}

/** Shows that dialog. Mounted once. */
export function ForAllUsersDialogHost() {
  const [shown, setShown] = useAtom(shownQuestionAtom);
  // A window that is built anew doesn't begin with a dialog.
  useEffect(() => () => setShown(null), [setShown]);
  if (!shown) return null;
  return (
    <shown.ForAllUsersDialog
      key={shown.opening}
      skill={shown.skill}
      kind={shown.kind}
      open={shown.isOpen}
      onOpenChange={(isOpen) => setShown({ ...shown, isOpen })}
    />
  );
}

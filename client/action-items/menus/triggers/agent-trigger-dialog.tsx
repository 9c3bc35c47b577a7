import { useState } from "react";
import { type AppEvents, useAppEvent } from "@/client/core/api/app-events";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { loadDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";

const dialog = lateModule(() => import("./manage-triggers-dialog"));

interface ShownTriggers {
  readonly ManageTriggersDialog: typeof import("./manage-triggers-dialog").ManageTriggersDialog;
  /** Stays after closing, for as long as the dialog fades. */
  readonly request: AppEvents["open-agent-trigger-dialog"];
  readonly isOpen: boolean;
}

/** Lets people set what starts a proposed automation whenever its card asks for it. Mounted once a window. */
export function AgentTriggerDialog() {
  const [shown, setShown] = useState<ShownTriggers | null>(null);
  useAppEvent("open-agent-trigger-dialog", (request) => {
    loadDialog(dialog).then(
      ({ ManageTriggersDialog }) => setShown({ ManageTriggersDialog, request, isOpen: true }),
      (error) => showErrorToast(error),
    );
  });
  if (!shown) return null;
  return (
    <shown.ManageTriggersDialog
      request={shown.request}
      open={shown.isOpen}
      onClose={() => setShown({ ...shown, isOpen: false })}
    />
  );
}

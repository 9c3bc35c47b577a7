import { useSetAtom } from "jotai";
import { type ReactNode, useRef, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { useSession } from "@/client/core/session/session";
import { FeedbackDialogContext, type FeedbackDialogOptions } from "@/client/core/ui/feedback-dialog";
import { loadDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";
import { feedbackScreenshotAtom, takeFeedbackScreenshot } from "./feedback-screenshot";
import { writeToSupport } from "./write-to-support";

const lateDialog = lateModule(() => import("./feedback-dialog"));

interface Opening {
  readonly id: number;
  readonly isOpen: boolean;
  readonly options: FeedbackDialogOptions;
  /** Loaded by the first opening. */
  readonly FeedbackDialog?: typeof import("./feedback-dialog").FeedbackDialog;
}

/** Gives every view of a window the dialog in which people write to the makers of Korvel. */
export function FeedbackDialogProvider({ children }: { readonly children: ReactNode }) {
  const { user } = useSession();
  const setScreenshot = useSetAtom(feedbackScreenshotAtom);
  const [opening, setOpening] = useState<Opening>({ id: 0, isOpen: false, options: {} });
  const lastId = useRef(0);

  const open = async (options: FeedbackDialogOptions) => {
    lastId.current += 1;
    const id = lastId.current;
    // The dialog comes after the picture, so that it isn't in it.
    const [screenshot, { FeedbackDialog }] = await Promise.all([
      takeFeedbackScreenshot(),
      loadDialog(lateDialog),
    ]);
    if (id !== lastId.current) return;
    setScreenshot(screenshot);
    setOpening({ id, isOpen: true, options, FeedbackDialog });
  };

  const openFeedbackDialog = (options: FeedbackDialogOptions = {}) => {
    if (!user) {
      writeToSupport(options);
      return;
    }
    open(options).catch((error) => {
      appBridge.logger.warn("Failed to load the feedback dialog", { error });
      writeToSupport(options);
    });
  };

  const closeFeedbackDialog = () => {
    // One that is about to open stays closed too.
    lastId.current += 1;
    setOpening((current) => ({ ...current, isOpen: false }));
  };

  const finish = (id: number) => {
    // What was sent from a form that is gone leaves the present one alone.
    if (id !== lastId.current) return;
    setScreenshot(null);
    closeFeedbackDialog();
  };

  const { FeedbackDialog, ...shown } = opening;
  return (
    <FeedbackDialogContext value={{ openFeedbackDialog, closeFeedbackDialog }}>
      {children}
      {FeedbackDialog && user && (
        <FeedbackDialog {...shown} onClose={closeFeedbackDialog} onSubmitted={finish} />
      )}
    </FeedbackDialogContext>
  );
}

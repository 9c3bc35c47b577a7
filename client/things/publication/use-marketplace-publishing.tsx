import { type ReactNode, useState } from "react";
import type { Canvas } from "@/api/types";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import { type Publications, usePublications } from "./use-publications";

const dialogs = lateModule(() => import("@/client/things/publication/dialogs/publishing-dialogs"));

/** Loads the dialogs before somebody opens one. */
export function preparePublishingDialogs(): void {
  dialogs.load().catch(() => {
    // The dialog tries again.
  });
}

/** What the Marketplace has of an automation, and the dialogs that change it. */
export interface MarketplacePublishing
  extends Pick<Publications, "history" | "latestApproved" | "listingCanvasId"> {
  readonly openPublishDialog: () => void;
  readonly openHistoryDialog: () => void;
  readonly openUnpublishDialog: () => void;
  /** Each dialog opens only where it is drawn. */
  readonly publishDialog: ReactNode;
  readonly historyDialog: ReactNode;
  readonly unpublishDialog: ReactNode;
}

interface PublishingOptions {
  /** Whether the publications are loaded. The dialog that ends a listing does without them. */
  readonly enabled?: boolean;
  /** False stays on the page after a listing has ended. */
  readonly navigateAfterUnpublish?: boolean;
}

/** @param canvas An automation, or the listing of one. */
export function useMarketplacePublishing(
  canvas: Canvas,
  { enabled = true, navigateAfterUnpublish = true }: PublishingOptions = {},
): MarketplacePublishing {
  const publications = usePublications(canvas, enabled);
  const { history, latestApproved, listingCanvasId } = publications;
  const publish = useDialog("PublishDialog", publications, navigateAfterUnpublish);
  const past = useDialog("PublicationHistoryDialog", publications, navigateAfterUnpublish);
  const unpublish = useDialog("UnpublishDialog", publications, navigateAfterUnpublish);
  return {
    history,
    latestApproved,
    listingCanvasId,
    openPublishDialog: publish.open,
    openHistoryDialog: past.open,
    openUnpublishDialog: unpublish.open,
    publishDialog: publish.dialog,
    historyDialog: past.dialog,
    unpublishDialog: unpublish.dialog,
  };
}

export interface PublishingDialogProps {
  readonly publications: Publications;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly navigateAfterUnpublish: boolean;
}

type DialogName = keyof NonNullable<ReturnType<typeof dialogs.loaded>>;

function useDialog(name: DialogName, publications: Publications, navigateAfterUnpublish: boolean) {
  const [isOpen, setIsOpen] = useState<boolean>();
  const props = { publications, open: isOpen ?? false, onOpenChange: setIsOpen, navigateAfterUnpublish };
  return {
    open: () => setIsOpen(true),
    // Nothing is loaded for who never opens it.
    dialog: isOpen !== undefined && <LateDialog {...props} name={name} />,
  };
}

function LateDialog({ name, ...props }: PublishingDialogProps & { readonly name: DialogName }) {
  const Dialog = useLateModule(dialogs)?.[name];
  return Dialog && <Dialog {...props} />;
}

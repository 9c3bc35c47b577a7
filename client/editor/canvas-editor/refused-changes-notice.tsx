/*
 * Turns two states of a collaboration provider into notices: a document that waits for space, and
 * changes that can't be saved. The provider's events only prompt React to look again, and the
 * value is then read from the provider's own property. A refusal is left in two steps, copying the
 * text and then starting anew.
 */
import type { Editor } from "@tiptap/core";
import { useSyncExternalStore } from "react";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import type { KorvelCollaborationProvider } from "@/client/editor/collaboration/provider/collaboration-provider";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { useAlert } from "@/client/kit/overlays/global-alert";
import { getEditorMarkdown } from "@/shared/document/markdown/editor-markdown";

/** Whether the service can't take what was written here. */
export function useIsRefused(provider: KorvelCollaborationProvider | null): boolean {
  // Without a provider nothing is subscribed and the answer is false. The inline function is new
  // with each render, so React subscribes again each time, and the cleanup has to take off the
  // same `tell` that was added.
  return useSyncExternalStore(
    (tell) => {
      provider?.on("refused", tell);
      return () => void provider?.off("refused", tell);
    },
    () => provider?.isRefused ?? false,
  );
}

const NOTICE =
  "sticky top-2 z-10 mb-4 flex flex-wrap items-center gap-x-3 gap-y-2 rounded-lg bg-popover px-4 py-3 text-sm shadow-popover";

/** Tells whoever has too much open why this document doesn't come. */
export function WaitingForSpaceNotice({ provider }: Pick<RefusedChangesNoticeProps, "provider">) {
  // Works like `useIsRefused`, but the component asks for itself and draws nothing unless the
  // provider waits. `RefusedChangesNotice` doesn't check, so whoever draws it must.
  const isWaiting = useSyncExternalStore(
    (tell) => {
      provider?.on("waitingForSpace", tell);
      return () => void provider?.off("waitingForSpace", tell);
    },
    () => provider?.isWaitingForSpace ?? false,
  );
  if (!isWaiting) return null;
  return (
    <div role="alert" className={NOTICE}>
      <Icon name="IconCloudOff" className="shrink-0 text-destructive" />
      <p className="min-w-0 flex-1 basis-60">
        <strong className="font-medium">You have too much open.</strong>{" "}
        <span className="text-secondary-foreground">
          Close other long documents, and this one opens by itself.
        </span>
      </p>
    </div>
  );
}

interface RefusedChangesNoticeProps {
  readonly editor: Editor;
  readonly provider: KorvelCollaborationProvider | null;
}

/** Tells whoever wrote more than a document can hold, and lets them take it along before they go on without it. */
export function RefusedChangesNotice({ editor, provider }: RefusedChangesNoticeProps) {
  const [copy, isCopied] = useCopyToClipboard();
  const { showDestructiveAlert } = useAlert();
  // The provider starts anew only after a yes, since what wasn't copied is lost with it. On a no
  // the notice and the text stay as they are.
  const goOn = async () => {
    const isSure = await showDestructiveAlert("Go on without your latest changes?", {
      description: "They can't be saved. What you haven't copied is gone then.",
      confirmLabel: "Go on",
    });
    if (isSure) await provider?.startAnew();
  };
  // The markdown is taken from the editor at the moment of the click, so the copy includes what
  // was written after the notice appeared.
  return (
    <div role="alert" className={NOTICE}>
      <Icon name="IconCloudOff" className="shrink-0 text-destructive" />
      <p className="min-w-0 flex-1 basis-60">
        <strong className="font-medium">Your latest changes can't be saved.</strong>{" "}
        <span className="text-secondary-foreground">
          The document would get too large. Copy what you want to keep, then go on with the saved text.
        </span>
      </p>
      <Button
        variant="outline"
        size="sm"
        analyticsId="copy-refused-changes"
        analyticsCategory="canvas"
        onClick={() => void copy(getEditorMarkdown(editor))}
      >
        {isCopied ? "Copied" : "Copy text"}
      </Button>
      <Button
        size="sm"
        analyticsId="discard-refused-changes"
        analyticsCategory="canvas"
        onClick={() => void goOn()}
      >
        Open saved text
      </Button>
    </div>
  );
}

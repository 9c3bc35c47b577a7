import { Toaster } from "@/client/kit/feedback/toaster";
import { AlertHost } from "@/client/kit/overlays/alert-host";
import { DialogHost } from "@/client/kit/overlays/global-dialog";
import { EditorTooltipHost } from "@/client/kit/tooltips/editor-tooltip-host";

/** What opens over the pages of a window. Whatever is asked for earlier waits for it. */
export function WindowOverlays() {
  return (
    <>
      <Toaster />
      <AlertHost />
      <DialogHost />
      <EditorTooltipHost />
    </>
  );
}

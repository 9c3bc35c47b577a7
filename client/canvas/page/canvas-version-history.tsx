/*
 * Holds the history dialog back until its open prop is first true, then keeps it rendered through
 * later closings. The wrapper remembers that first opening, and the inner component loads the
 * module and hands the same props on.
 */
import { type ComponentProps, useState } from "react";
import type { VersionHistoryDialog } from "@/client/canvas/history/version-history-dialog";
import { useLateDialog } from "@/client/kit/late-dialog";
import { lateModule } from "@/client/kit/late-module";

type VersionHistoryProps = ComponentProps<typeof VersionHistoryDialog>;

const dialog = lateModule(() => import("@/client/canvas/history/version-history-dialog"));

/** The history of a canvas's text, which is loaded when it is first asked for. */
export function CanvasVersionHistory(props: VersionHistoryProps) {
  const [wasOpened, setWasOpened] = useState(props.open);
  // Nothing sets this back to false: on closing, the dialog stays and receives open as false
  // rather than being removed.
  if (props.open && !wasOpened) setWasOpened(true);
  return wasOpened ? <LateVersionHistory {...props} /> : null;
}

function LateVersionHistory(props: VersionHistoryProps) {
  const module = useLateDialog(dialog, () => props.onOpenChange(false), props.open);
  return module && <module.VersionHistoryDialog {...props} />;
}

import { useState } from "react";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { ChatFilePreviewDialogProps } from "./chat-file-preview-dialog";

const dialog = lateModule(() => import("./chat-file-preview-dialog"));

/** A `ChatFilePreviewDialog` that comes with the first look: a chat has many files, and few are opened. */
export function ChatFilePreview(props: ChatFilePreviewDialogProps) {
  const [wasOpened, setWasOpened] = useState(props.open);
  if (props.open && !wasOpened) setWasOpened(true);
  return wasOpened ? <LateDialog {...props} /> : null;
}

function LateDialog(props: ChatFilePreviewDialogProps) {
  const module = useLateModule(dialog);
  return module ? <module.ChatFilePreviewDialog {...props} /> : null;
}

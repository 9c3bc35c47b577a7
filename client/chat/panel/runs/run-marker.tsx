import type { RunWorkflowAttachment } from "@/api/types";
import { MarkerLine } from "@/client/chat/panel/markers/marker-line";

/** An automation started working here. */
export function RunMarker(_props: { readonly attachment: RunWorkflowAttachment }) {
  return <MarkerLine>Run</MarkerLine>;
}

import type { WikiClaimsPanelProps } from "@/client/editor/canvas-editor/canvas-api";
import { lateModule, useLateModule } from "@/client/kit/late-module";

const panel = lateModule(() => import("./wiki-claims-panel"));

/** The claims of a wiki page; other canvases don't load what shows them. */
export function LateWikiClaimsPanel(props: WikiClaimsPanelProps) {
  const late = useLateModule(panel);
  return late && <late.WikiClaimsPanel {...props} />;
}

import type { ReactNode } from "react";
import { type LateModule, useLateModuleState } from "@/client/kit/late-module";
import { PreviewErrorState, PreviewLoadingState } from "../header/preview-states";

interface LatePreviewProps<Module extends object> {
  readonly source: LateModule<Module>;
  readonly children: (module: Module) => ReactNode;
}

/** A preview whose code is loaded when the first file of its kind is shown. */
export function LatePreview<Module extends object>({ source, children }: LatePreviewProps<Module>) {
  const { module, retry } = useLateModuleState(source);
  if (module) return children(module);
  return retry ? <PreviewErrorState onRetry={retry} /> : <PreviewLoadingState />;
}

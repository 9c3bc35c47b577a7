import { type ReactNode, useState } from "react";
import { PreviewHeaderContext, type PreviewHeaderVariantName } from "./preview-header-context";

interface PreviewHeaderProviderProps {
  readonly children: ReactNode;
}

/** The column in which a header stands with the preview whose controls it shows. They fit themselves to its width. */
export function PreviewHeaderProvider({ children }: PreviewHeaderProviderProps) {
  const [start, setStart] = useState<HTMLElement | null>(null);
  const [center, setCenter] = useState<HTMLElement | null>(null);
  const [end, setEnd] = useState<HTMLElement | null>(null);
  const [headerVariant, setHeaderVariant] = useState<PreviewHeaderVariantName>("frame");
  return (
    <PreviewHeaderContext
      value={{ start, center, end, headerVariant, setStart, setCenter, setEnd, setHeaderVariant }}
    >
      <div className="@container relative flex h-full min-h-0 min-w-0 flex-1 flex-col has-[[data-preview-header-floating]_[data-preview-header-slot]_button]:[--preview-header-inset:3rem]">
        {children}
      </div>
    </PreviewHeaderContext>
  );
}

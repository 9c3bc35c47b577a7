import { type ReactNode, useId } from "react";

interface ComposerMenuSectionProps {
  readonly label?: string;
  readonly children: ReactNode;
}

export function ComposerMenuSection({ label, children }: ComposerMenuSectionProps) {
  const labelId = useId();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a part of a list, not of a form.
    <div role="group" aria-labelledby={label && labelId} className="not-first:pt-1">
      {label && (
        <div id={labelId} className="px-2 py-1 text-muted-foreground text-xs">
          {label}
        </div>
      )}
      {children}
    </div>
  );
}

export const RESOURCES_LABEL = "Canvases, automations, and folders";

/** Tells that typing on finds canvases and folders, too. */
export function ResourceSearchHint() {
  return (
    <ComposerMenuSection label={RESOURCES_LABEL}>
      <div className="px-2 pb-1.5 text-muted-foreground text-sm">
        Type to search canvases, automations, or folders
      </div>
    </ComposerMenuSection>
  );
}

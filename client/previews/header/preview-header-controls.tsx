import { type ReactNode, use, useLayoutEffect } from "react";
import { createPortal } from "react-dom";
import {
  isFloating,
  NO_PREVIEW_HEADER,
  PreviewHeaderContext,
  type PreviewHeaderVariantName,
} from "./preview-header-context";

interface PreviewHeaderPortalProps {
  readonly placement?: "start" | "center" | "end";
  readonly children: ReactNode;
  /** Stands here where the header has no such place. */
  readonly fallback?: ReactNode;
}

/** Puts a preview's controls into the header of whatever shows it. */
export function PreviewHeaderPortal({
  placement = "end",
  children,
  fallback = null,
}: PreviewHeaderPortalProps) {
  const host = use(PreviewHeaderContext)[placement];
  return host ? createPortal(children, host) : fallback;
}

interface PreviewHeaderVariantProps {
  readonly variant: PreviewHeaderVariantName;
}

/** The header looks like this for as long as it is drawn. */
export function PreviewHeaderVariant({ variant }: PreviewHeaderVariantProps) {
  const { setHeaderVariant } = use(PreviewHeaderContext);
  useLayoutEffect(() => {
    setHeaderVariant(variant);
    return () => setHeaderVariant("frame");
  }, [setHeaderVariant, variant]);
  return null;
}

interface PreviewHeaderScopeProps {
  /** Whether what stands inside may use the header around it. */
  readonly active: boolean;
  /** Without it, a header that would float over the preview stands above it. */
  readonly floatingHeader?: boolean;
  readonly children: ReactNode;
}

/** Decides what the previews inside may do with the header: of several only the one in sight puts its controls there. */
export function PreviewHeaderScope({ active, floatingHeader = true, children }: PreviewHeaderScopeProps) {
  const header = use(PreviewHeaderContext);
  const { setHeaderVariant } = header;
  const setStandingVariant = (variant: PreviewHeaderVariantName) =>
    setHeaderVariant(isFloating(variant) ? "frame" : variant);
  const activeHeader = floatingHeader ? header : { ...header, setHeaderVariant: setStandingVariant };
  return (
    <PreviewHeaderContext value={active ? activeHeader : NO_PREVIEW_HEADER}>{children}</PreviewHeaderContext>
  );
}

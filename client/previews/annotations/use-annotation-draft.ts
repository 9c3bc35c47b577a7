import { useEffect, useEffectEvent, useRef, useState } from "react";
import { isAbort } from "@/client/core/api/api-error";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import type { AnnotationTarget } from "./annotation-target";
import type { AnnotationSelection } from "./geometry";
import type { ScreenshotAttachment } from "./screenshots";
import type { NewAnnotation } from "./use-file-annotations";

/** An annotation that was added already, as a preview shows it. */
export interface OverlayAnnotation<Target extends AnnotationTarget = AnnotationTarget> {
  readonly id: string;
  /** The number in its marker. */
  readonly label: number;
  readonly body: string;
  readonly target: Target;
  /** Where it lies now. */
  readonly selection: AnnotationSelection;
  /** Given where the text may still be changed. */
  readonly onUpdateBody?: ((body: string) => void) | undefined;
}

/** What an annotation is made with on one kind of surface. */
export interface AnnotationMaker<Target extends AnnotationTarget> {
  /** Finds out what was marked. Nothing means that nobody can comment on that spot. */
  readonly createTarget: (
    selection: AnnotationSelection,
  ) => Promise<{ readonly target: Target; readonly selection?: AnnotationSelection } | undefined>;
  readonly captureScreenshot: (target: Target) => Promise<ScreenshotAttachment | undefined>;
  readonly onSubmit: (annotation: NewAnnotation<Target>) => void;
  readonly onInvalidSelection?: ((selection: AnnotationSelection) => void) | undefined;
}

/** The comment that is being written, on something new or anew. */
export interface AnnotationDraft<Target extends AnnotationTarget> {
  readonly target: Target;
  readonly selection: AnnotationSelection;
  readonly edited?: OverlayAnnotation<Target> | undefined;
}

type Phase<Target extends AnnotationTarget> =
  | { readonly name: "ready" }
  /** The surface is being asked what lies there. */
  | { readonly name: "resolving" }
  | { readonly name: "writing" | "capturing"; readonly draft: AnnotationDraft<Target> };

/** One comment at a time, from the marked spot until it is added or dropped. */
export function useAnnotationDraft<Target extends AnnotationTarget>(
  isAnnotating: boolean,
  { createTarget, captureScreenshot, onSubmit, onInvalidSelection }: AnnotationMaker<Target>,
) {
  const [phase, setPhase] = useState<Phase<Target>>({ name: "ready" });
  const [body, setBody] = useState("");
  /** Whoever waits for the surface checks afterwards whether the answer is still wanted. */
  const waiting = useRef<AbortController>(undefined);

  const write = (draft: AnnotationDraft<Target>) => {
    setBody(draft.edited?.body ?? "");
    setPhase({ name: "writing", draft });
  };
  const startWaiting = () => {
    waiting.current?.abort();
    waiting.current = new AbortController();
    return waiting.current.signal;
  };
  const close = () => {
    waiting.current?.abort();
    setPhase({ name: "ready" });
  };

  const select = async (selection: AnnotationSelection) => {
    const signal = startWaiting();
    setPhase({ name: "resolving" });
    try {
      const found = await createTarget(selection);
      if (signal.aborted) return;
      if (found) write({ target: found.target, selection: found.selection ?? selection });
      else {
        setPhase({ name: "ready" });
        onInvalidSelection?.(selection);
      }
    } catch (error) {
      if (signal.aborted) return;
      setPhase({ name: "ready" });
      if (!isAbort(error)) showErrorToast(error, "Could not inspect annotation target");
    }
  };

  const submit = async (text: string) => {
    const trimmed = text.trim();
    if (phase.name !== "writing" || !trimmed) return;
    const { draft } = phase;
    if (draft.edited) {
      draft.edited.onUpdateBody?.(trimmed);
      close();
      return;
    }
    const signal = startWaiting();
    setPhase({ name: "capturing", draft });
    try {
      const screenshot = await captureScreenshot(draft.target);
      if (signal.aborted) {
        // Cancelled meanwhile: nobody else will let go of the picture.
        if (screenshot) URL.revokeObjectURL(screenshot.blobUrl);
        return;
      }
      onSubmit({ body: trimmed, target: draft.target, screenshot });
      setPhase({ name: "ready" });
    } catch (error) {
      if (signal.aborted) return;
      // The text stays, to be sent again.
      setPhase({ name: "writing", draft });
      showErrorToast(error, "Could not capture annotation screenshot");
    }
  };

  const interrupt = useEffectEvent((isLeaving: boolean) => {
    if (phase.name === "resolving") close();
    // Out of sight nothing is drawn that a picture could be taken of; the text waits.
    if (isLeaving && phase.name === "capturing") {
      waiting.current?.abort();
      setPhase({ name: "writing", draft: phase.draft });
    }
  });
  useEffect(() => {
    if (!isAnnotating) interrupt(false);
  }, [isAnnotating]);
  useEffect(() => () => interrupt(true), []);

  return {
    draft: "draft" in phase ? phase.draft : undefined,
    isBusy: phase.name === "resolving" || phase.name === "capturing",
    isCapturing: phase.name === "capturing",
    body,
    setBody,
    select,
    edit: (edited: OverlayAnnotation<Target>) => {
      waiting.current?.abort();
      write({ target: edited.target, selection: edited.selection, edited });
    },
    submit,
    close,
  };
}

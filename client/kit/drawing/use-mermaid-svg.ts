import { useEffect, useState } from "react";
import { appBridge } from "@/client/core/bridge/app-bridge";
import { isDiagramError, loadMermaid, renderMermaidSvg } from "./mermaid";

/** Diagrams are drawn when the writer pauses. */
const PAUSE_MS = 300;
/** The network may be back by then. */
const RETRY_MS = 10_000;

export interface MermaidPicture {
  /** Safe to insert. It stays while newer code can't be drawn. */
  readonly svg: string | undefined;
  readonly error: string | undefined;
}

const NOTHING: MermaidPicture = { svg: undefined, error: undefined };

/** The picture of a diagram's code, a moment after each change. */
export function useMermaidSvg(code: string, dark: boolean): MermaidPicture {
  const source = code.trim();
  const [picture, setPicture] = useState(NOTHING);

  useEffect(() => {
    if (!source) {
      setPicture(NOTHING);
      return undefined;
    }
    let isCurrent = true;
    const draw = async () => {
      try {
        const svg = await renderMermaidSvg(source, dark);
        if (isCurrent) setPicture({ svg, error: undefined });
      } catch (error) {
        if (!isCurrent) return;
        if (isDiagramError(error)) {
          setPicture(({ svg }) => ({ svg, error: error.message }));
          return;
        }
        appBridge.logger.warn("Failed to load the diagram renderer", { error });
        timer = setTimeout(draw, RETRY_MS);
      }
    };
    let timer = setTimeout(draw, PAUSE_MS);
    // It can load during the pause; drawing tells what went wrong.
    loadMermaid().catch(() => {});
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [source, dark]);

  return picture;
}

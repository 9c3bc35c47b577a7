/*
 * Frames a block of code and gives it a copy button, or hands back the bare child when that child
 * is a diagram.
 */
import { type ComponentProps, isValidElement, useRef } from "react";
import type { ExtraProps } from "react-markdown";
import { DIAGRAM_LANGUAGE } from "@/client/editor/blocks/code/diagram-language";
import { cn } from "@/client/kit/cn";
import { CodeCopyButton } from "@/client/kit/code/code-copy-button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { codeLanguage } from "./code-language";

/** Lines of code, to be copied at once. A diagram's code stands alone: its picture has a frame of its own. */
export function ChatCodeBlock({
  node: _,
  className,
  children,
  ...props
}: ComponentProps<"pre"> & ExtraProps) {
  // The copy button reads the drawn text through this when it is pressed, so it gets the code as
  // it then stands, without the spans that colour it.
  const codeRef = useRef<HTMLPreElement>(null);
  // The child is an element not yet drawn, so its props still hold the class that names the
  // language.
  if (
    isValidElement<{ className?: string }>(children) &&
    codeLanguage(children.props.className) === DIAGRAM_LANGUAGE
  ) {
    return children;
  }
  return (
    <div className="group/code relative my-(--prose-gap) first:mt-0 last:mb-0">
      <pre {...props} ref={codeRef} className={cn("my-0 pr-10", className)}>
        {children}
      </pre>
      <CodeCopyButton
        getText={() => codeRef.current?.textContent ?? ""}
        onCopyError={(error) => void showErrorToast(error)}
        analyticsId="copy-code-block"
        analyticsCategory="canvas-chat"
      />
    </div>
  );
}

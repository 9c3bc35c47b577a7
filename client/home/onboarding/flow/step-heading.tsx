import { useEffect, useRef } from "react";
import { usePageTitle } from "@/client/core/ui/use-page-title";

/** What a step asks for, also in the window's title. Takes the focus when the step opens. Draws an `h1`. */
export function StepHeading({ title }: { readonly title: string }) {
  usePageTitle(title);
  const heading = useRef<HTMLHeadingElement>(null);
  useEffect(() => {
    // The button that led here is gone: screen readers go on with the new step, and so does Tab.
    if (document.activeElement === document.body) heading.current?.focus({ preventScroll: true });
  }, []);
  return (
    <h1
      ref={heading}
      tabIndex={-1}
      className="mt-5 text-balance font-semibold text-2xl tracking-tight outline-none"
    >
      {title}
    </h1>
  );
}

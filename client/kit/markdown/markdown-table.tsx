import type { ComponentProps } from "react";
import type { ExtraProps } from "react-markdown";

/** A table of a text. One that is wider than the text scrolls inside its own box. */
export function MarkdownTable({
  node: _,
  className: _ownClass,
  ...props
}: ComponentProps<"table"> & ExtraProps) {
  return (
    <div className="my-(--prose-gap) overflow-x-auto first:mt-0 last:mb-0">
      <table {...props} className="my-0 break-normal" />
    </div>
  );
}

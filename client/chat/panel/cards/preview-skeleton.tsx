import { cn } from "@/client/kit/cn";
import { Skeleton } from "@/client/kit/feedback/skeleton";

/** The widths of a heading and a few lines. */
const LINES = ["h-2.5 w-2/5", "h-2 w-full", "h-2 w-11/12", "h-2 w-4/5"];

/** Keeps the place of a document that is on its way. */
export function PreviewSkeleton({ className }: { readonly className?: string }) {
  return (
    // They pulse as one: each animation costs a chat with many of them time in every frame.
    <div
      aria-hidden
      className={cn("flex animate-pulse flex-col gap-2.5 motion-reduce:animate-none", className)}
    >
      {LINES.map((line) => (
        <Skeleton key={line} className={cn("animate-none", line)} />
      ))}
    </div>
  );
}

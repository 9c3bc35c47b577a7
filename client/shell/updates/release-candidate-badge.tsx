import { Badge } from "@/client/kit/basics/badge";
import { cn } from "@/client/kit/cn";

/** Marks a build that is tried out before everybody gets it. */
export function ReleaseCandidateBadge({ className }: { readonly className?: string | undefined }) {
  return (
    <Badge
      variant="secondary"
      size="xs"
      rounded="full"
      title="Release candidate"
      className={cn("bg-candidate px-1.5 text-candidate-foreground", className)}
    >
      RC
    </Badge>
  );
}

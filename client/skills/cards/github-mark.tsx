import { githubLogoUrl } from "@/client/core/logos/logos";
import { cn } from "@/client/kit/cn";

/** The sign of GitHub before its name, silent beside it. */
export function GithubMark({ className }: { readonly className?: string }) {
  return (
    <img
      src={githubLogoUrl}
      alt=""
      aria-hidden
      draggable={false}
      className={cn("size-3.5 shrink-0 opacity-75 dark:invert", className)}
    />
  );
}

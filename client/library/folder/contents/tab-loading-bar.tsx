import { LoadingBar } from "@/client/kit/feedback/loading-bar";

/** Tells under the tools that a changed list is on its way, while the last one stays. */
export function TabLoadingBar({ isLoading }: { readonly isLoading: boolean }) {
  return (
    <div className="relative -top-4 -mx-4.5">
      {isLoading && <LoadingBar duration={1200} className="absolute inset-x-0 top-0" />}
    </div>
  );
}

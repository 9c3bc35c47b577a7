import type { ReactNode } from "react";

/** A page with one thing in its middle: what people see in place of the page they asked for. */
export function CenteredPage({ children }: { readonly children: ReactNode }) {
  return (
    <div className="flex min-h-0 flex-1 overflow-y-auto px-6">
      {/* Its own margins centre it: unlike centring by the container they let tall content scroll from its top. */}
      <div className="m-auto flex w-full max-w-md flex-col items-center py-12 text-center">{children}</div>
    </div>
  );
}

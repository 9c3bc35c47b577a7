import type { ReactNode } from "react";

/** A whole window with one thing in its middle: what people see outside the signed-in layout. */
export function CenteredPage({ children }: { readonly children: ReactNode }) {
  return (
    <main className="flex min-h-0 flex-1 p-2">
      <div className="flex min-w-0 flex-1 overflow-y-auto rounded-lg bg-background px-6 shadow-raised">
        {/* Its own margins centre it: unlike centring by the container they let tall content scroll from its top. */}
        <div className="m-auto flex w-full max-w-md flex-col items-center py-12 text-center">{children}</div>
      </div>
    </main>
  );
}

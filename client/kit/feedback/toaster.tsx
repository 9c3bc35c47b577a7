import { lateModule, useLateModule } from "@/client/kit/late-module";

const stack = lateModule(() => import("./toast-stack"));

export interface ToasterProps {
  position?: `${"top" | "bottom"}-${"left" | "center" | "right"}`;
  /** Shows every toast whole instead of a stack that opens under the pointer. */
  expand?: boolean;
  /** Between two toasts, in pixels. */
  gap?: number;
  className?: string;
}

/** The toasts of a window. Mounted once; it loads behind the page, and what is told until then waits for it. */
export function Toaster(props: ToasterProps) {
  const module = useLateModule(stack);
  return module && <module.ToastStack {...props} />;
}

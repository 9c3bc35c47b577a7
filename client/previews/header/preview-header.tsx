import { type ReactNode, use } from "react";
import { cn } from "@/client/kit/cn";
import { isFloating, PreviewHeaderContext, type PreviewHeaderVariantName } from "./preview-header-context";

const BAR_CLASSES: Record<PreviewHeaderVariantName, string> = {
  frame: "h-10 border-border border-b bg-background px-2",
  page: "h-12 bg-background px-3",
  overlay: "absolute inset-x-0 top-0 z-20 h-12 pr-5 pl-2",
  document: "absolute inset-x-0 top-0 z-20 h-12 pr-5 pl-2",
  divided: "h-12 border-border border-b bg-background px-3",
};

/** Lies over the preview; only the controls take the pointer. */
const FLOATING_GROUP_CLASSES =
  "has-[button]:pointer-events-auto has-[button]:rounded-lg has-[button]:bg-popover has-[button]:p-0.5 has-[button]:shadow-popover";

interface PreviewHeaderProps {
  /** Where the previewed thing lies. Shown on pages. */
  readonly location?: ReactNode;
  /** What the host itself adds after the preview's controls. */
  readonly endAccessory?: ReactNode;
}

/** The bar in which a preview's controls appear. It is only there when there are some. */
export function PreviewHeader({ location, endAccessory }: PreviewHeaderProps) {
  const { headerVariant, setStart, setCenter, setEnd } = use(PreviewHeaderContext);
  const floats = isFloating(headerVariant);
  const groupClasses = floats && FLOATING_GROUP_CLASSES;
  return (
    <div
      data-preview-header-bar={headerVariant}
      data-preview-header-floating={floats || undefined}
      className={cn(
        "shrink-0 items-center gap-2",
        headerVariant === "divided" ? "flex" : "hidden has-[[data-preview-header-slot]_button]:flex",
        floats && "pointer-events-none",
        BAR_CLASSES[headerVariant],
      )}
    >
      <div className="flex min-w-0 flex-1 items-center gap-2">
        {headerVariant === "page" && location}
        <HeaderSlot register={setStart} className={groupClasses} />
      </div>
      <HeaderSlot register={setCenter} className={groupClasses} />
      <div className="flex min-w-0 flex-1 items-center justify-end">
        <div className={cn("hidden items-center gap-1 has-[button]:flex", groupClasses)}>
          <HeaderSlot register={setEnd} />
          {endAccessory}
        </div>
      </div>
    </div>
  );
}

/** For hosts with a header of their own: only the places where a preview's controls appear in it. */
export function PreviewHeaderSlots() {
  const { setCenter, setEnd } = use(PreviewHeaderContext);
  return (
    <div className="hidden min-w-0 items-center justify-end gap-1 has-[button]:flex">
      <HeaderSlot register={setCenter} />
      <HeaderSlot register={setEnd} />
    </div>
  );
}

interface HeaderSlotProps {
  readonly register: (host: HTMLElement | null) => void;
  readonly className?: string | false;
}

function HeaderSlot({ register, className }: HeaderSlotProps) {
  return (
    <div
      ref={register}
      data-preview-header-slot=""
      className={cn("flex shrink-0 items-center gap-1 empty:hidden", className)}
    />
  );
}

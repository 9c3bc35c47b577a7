import { productLogoUrl } from "@/client/core/logos/logos";
import { TextShimmer } from "@/client/kit/feedback/text-shimmer";

/** Says that the assistant is working on an answer in the thread. */
export function CommentWorkingRow({ label }: { readonly label: string }) {
  return (
    <div role="status" className="flex items-center gap-2 px-3 py-1.5 text-[13px]">
      <img src={productLogoUrl} alt="" className="size-5 shrink-0 rounded-sm" />
      <span className="font-medium">Korvel</span>
      <TextShimmer as="span" duration={1} className="min-w-0 truncate">
        {label}
      </TextShimmer>
    </div>
  );
}

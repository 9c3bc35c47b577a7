import { productLogoUrl } from "@/client/core/logos/logos";
import { SkillCardLine } from "@/client/skills/cards/skill-card";

/** Under the name of a skill that doesn't come from the organisation. */
export function MadeByKorvelLine({ children }: { readonly children: string }) {
  return (
    <SkillCardLine icon={<img src={productLogoUrl} alt="" draggable={false} className="size-3.5 shrink-0" />}>
      <span className="truncate">{children}</span>
    </SkillCardLine>
  );
}

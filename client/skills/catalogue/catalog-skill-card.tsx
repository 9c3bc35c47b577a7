/*
 * Shows a recommended skill with a title that opens its address and a button that installs it. One
 * address serves both: the title gets it through checkedLink, the button passes it on as the
 * GitHub source of the import.
 */
import type { CatalogSkill } from "@/api/types";
import { countOf } from "@/client/core/format/words";
import { checkedLink } from "@/client/core/links/checked-link";
import { productLogoUrl } from "@/client/core/logos/logos";
import { Icon } from "@/client/kit/icons/icon";
import { SkillCard, SkillCardLine } from "@/client/skills/cards/skill-card";
import { formatSkillName } from "@/client/things/skill/skill-name";
import { InstallSkillButton } from "./install-skill-button";
import { MadeByKorvelLine } from "./made-by-korvel-line";

/** A skill that Korvel recommends. */
export function CatalogSkillCard({ skill }: { readonly skill: CatalogSkill }) {
  // A missing count becomes 0, and the comparison with 0 further down then leaves the line out;
  // testing the bare number instead would print a 0 on the card. If checkedLink gives no href,
  // SkillCard shows the title as plain text.
  const { github_install_url: url, installs = 0 } = skill;
  const name = formatSkillName(skill.name);
  return (
    <SkillCard
      icon={<img src={productLogoUrl} alt="Korvel" draggable={false} className="size-6" />}
      title={name}
      titleHref={checkedLink(url).href}
      titleTrailing={
        <Icon
          name="IconSquareArrowTopRight"
          size={14}
          className="shrink-0 text-icon-stroke opacity-0 group-hover/skill:opacity-100"
        />
      }
      source={<MadeByKorvelLine>Created by Korvel</MadeByKorvelLine>}
      description={skill.description}
      meta={
        installs > 0 && (
          <SkillCardLine icon={<Icon name="IconShareArrowDown" size={14} />}>
            <span className="truncate tabular-nums">Installed {countOf(installs, "time")}</span>
          </SkillCardLine>
        )
      }
      footer={
        <InstallSkillButton
          name={name}
          isInstalled={skill.installed}
          source={{ source: "github", url }}
          analyticsId="install-catalog-skill"
        />
      }
    />
  );
}

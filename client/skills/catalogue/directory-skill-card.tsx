/*
 * Shows a search result from the outside directory, with its listing under the title and an
 * install button at the foot. Unlike a recommended skill it is installed by its listing_id, so the
 * button works even when the listing has no usable address. The texts come from outside and are
 * rendered as plain text, never as markup.
 */
import type { SkillDirectoryResult } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { GithubMark } from "@/client/skills/cards/github-mark";
import { SkillCard, SkillCardLine } from "@/client/skills/cards/skill-card";
import { SKILL_DIRECTORY } from "@/client/things/skill/skill-directory";
import { getSkillIconColors } from "@/client/things/skill/skill-icon-colors";
import { formatSkillName, getSkillInitials } from "@/client/things/skill/skill-name";
import { formatCompactCount } from "./format-compact-count";
import { InstallSkillButton } from "./install-skill-button";

/** A skill that the outside directory has found. */
export function DirectorySkillCard({ skill }: { readonly skill: SkillDirectoryResult }) {
  // No count is the same as 0, and then the line of installs is left out. A count of 1500 reads
  // "1.5K installs on" and the directory's name.
  const { listing_id, installs = 0 } = skill;
  const name = formatSkillName(skill.name);
  return (
    <SkillCard
      icon={<span aria-hidden>{getSkillInitials(skill.name)}</span>}
      iconColors={getSkillIconColors(skill.name)}
      title={name}
      source={<ListingLine skill={skill} name={name} />}
      meta={
        installs > 0 && (
          <SkillCardLine icon={<Icon name="IconShareArrowDown" size={14} />}>
            <span className="truncate tabular-nums">
              {formatCompactCount(installs)} installs on {SKILL_DIRECTORY.name}
            </span>
          </SkillCardLine>
        )
      }
      footer={
        <InstallSkillButton
          name={name}
          isInstalled={skill.installed}
          source={{ source: "marketplace", listing_id }}
          analyticsId="install-marketplace-skill"
        />
      }
    />
  );
}

/**
 * The name is the formatted one and serves only as the link's label for screen readers; the text
 * that is seen is the source.
 */
interface ListingLineProps {
  readonly skill: SkillDirectoryResult;
  readonly name: string;
}

/** Where the skill lives, and the way to its page in the directory. */
function ListingLine({ skill: { source, source_type, listing_url }, name }: ListingLineProps) {
  // An address that checkedLink gives no href for, such as one starting with "javascript:", leaves
  // the source as plain text instead of a link. A missing or empty address isn't checked at all.
  const link = listing_url ? checkedLink(listing_url) : undefined;
  // An empty source falls back to the directory's name as well, so the line is never blank.
  const text = source || SKILL_DIRECTORY.name;
  return (
    <SkillCardLine
      icon={source_type === "github" ? <GithubMark /> : <Icon name="IconChainLink4" size={14} />}
    >
      {link?.href ? (
        <ExternalLink
          unstyled
          href={link.href}
          aria-label={`Open ${name}`}
          analyticsId="marketplace-skill-link"
          analyticsCategory="skills"
          className="truncate rounded-sm underline-offset-4 hover:text-foreground hover:underline"
        >
          {text}
        </ExternalLink>
      ) : (
        <span className="truncate">{text}</span>
      )}
    </SkillCardLine>
  );
}

/*
 * Renders the line under a skill's title. An origin always wins over the creator, and its address
 * becomes a link only if checkedLink gives back an href; otherwise the same label stands there as
 * plain text.
 */
import type { Canvas } from "@/api/types";
import { userDisplayName } from "@/client/core/format/people";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import { originLabel, skillOrigin } from "@/client/things/skill/skill-source";
import { GithubMark } from "./github-mark";
import { SkillCardLine } from "./skill-card";

/** Where a skill comes from: the place that it was imported from, else whoever wrote it. */
export function SkillSourceLine({ skill }: { readonly skill: Canvas }) {
  const origin = skillOrigin(skill);
  // The creator is named only when there is no origin, so an imported skill doesn't show its
  // importer as its author here. With neither, CreatorLine renders nothing.
  if (!origin) return <CreatorLine creator={skill.creator} />;
  const label = originLabel(origin);
  // The stored address is never put on the link directly: the link's props come from checkedLink,
  // and a missing or empty address skips the check.
  const link = origin.origin_url ? checkedLink(origin.origin_url) : undefined;
  const icon =
    origin.type === "github_repo_folder" ? <GithubMark /> : <Icon name="IconChainLink4" size={14} />;
  return (
    <SkillCardLine icon={icon}>
      {link?.href ? (
        <ExternalLink
          unstyled
          {...link}
          aria-label={`Open ${label}`}
          analyticsId="skill-source-link"
          analyticsCategory="skills"
          className="truncate rounded-sm underline-offset-4 hover:text-foreground hover:underline"
        >
          {label}
        </ExternalLink>
      ) : (
        <span className="truncate">{label}</span>
      )}
    </SkillCardLine>
  );
}

function CreatorLine({ creator }: Pick<Canvas, "creator">) {
  if (!creator) return null;
  return (
    <SkillCardLine icon={<Icon name="IconPencil" size={14} />}>
      <UserHoverCardForUser user={creator}>
        <span className="relative z-1 truncate">{userDisplayName(creator)}</span>
      </UserHoverCardForUser>
    </SkillCardLine>
  );
}

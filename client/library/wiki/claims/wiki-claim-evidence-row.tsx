/*
 * Draws one piece of evidence as a row: an icon coloured by kind, a label, and at the far end the
 * author and further details. The row takes a finished description and loads nothing itself. The
 * label and the author are small components of their own, since each may be a link or plain
 * content depending on what the evidence holds. Addresses of both go through `checkedLink` before
 * they are followed.
 */
import { nameAvatarColors } from "@/client/core/format/name-avatar-colors";
import { checkedLink } from "@/client/core/links/checked-link";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import type { ClaimEvidenceDisplay } from "@/shared/action-items/cards/knowledge/describe-claim-evidence";

/** Each kind of evidence is known by its colour. */
const wikiEvidenceKindStyles: Readonly<Record<ClaimEvidenceDisplay["kind"], string>> = {
  canvas: "bg-main-100 text-main-700",
  url: "bg-warning-subtle text-warning-subtle-foreground",
  user: "bg-success-subtle text-success-subtle-foreground",
  reported: "bg-accent-strong text-secondary-foreground",
  unknown: "bg-accent text-placeholder",
};

/** Around an author's face, in the author's colour. */
const RING_PX = 1.5;

interface WikiClaimEvidenceRowProps {
  readonly evidence: ClaimEvidenceDisplay;
  /** Draws a line above. */
  readonly divided?: boolean;
}

/** One thing that a claim rests on. Draws an `li`. */
export function WikiClaimEvidenceRow({ evidence, divided = false }: WikiClaimEvidenceRowProps) {
  // The details are drawn only where they have text. Their titles may be null, which the `title`
  // attribute doesn't accept, hence the step to undefined.
  const { kind, icon, labelMeta, labelMetaTitle, meta, metaTitle } = evidence;
  return (
    <li
      data-wiki-claim-evidence=""
      data-evidence-kind={kind}
      className={cn("flex min-w-0 items-center gap-2 py-1.5 text-xs", divided && "border-border border-t")}
    >
      <span
        className={cn(
          "flex size-5 shrink-0 items-center justify-center rounded-sm",
          wikiEvidenceKindStyles[kind],
        )}
      >
        <Icon name={icon} size={12} />
      </span>
      <EvidenceLabel evidence={evidence} />
      {labelMeta && (
        <span title={labelMetaTitle ?? undefined} className="shrink-0 text-muted-foreground">
          {labelMeta}
        </span>
      )}
      <span className="ml-auto flex shrink-0 items-center gap-1.5">
        <EvidenceAuthor evidence={evidence} />
        {meta && (
          <span title={metaTitle ?? undefined} className="text-muted-foreground tabular-nums">
            {meta}
          </span>
        )}
      </span>
    </li>
  );
}

function EvidenceLabel({ evidence: { label, labelTitle, labelMuted, href } }: WikiClaimEvidenceRowProps) {
  // Agents write these addresses down from outside material: what mustn't be followed is text.
  const link = href ? checkedLink(href) : undefined;
  const look = cn("min-w-0 truncate", labelMuted && "text-muted-foreground italic");
  // The label can be cut off by `truncate`, so the title repeats it in full unless there is a
  // better one. An empty title falls back too.
  const title = labelTitle || label;
  // Without an address, or where the check leaves no `href`, the same words are drawn with the
  // same look as plain text.
  return link?.href ? (
    <ExternalLink
      unstyled
      {...link}
      title={title}
      className={cn(look, "underline-offset-2 hover:underline")}
      analyticsId="wiki-claim-evidence"
      analyticsCategory="wiki"
    >
      {label}
    </ExternalLink>
  ) : (
    <span title={title} className={look}>
      {label}
    </span>
  );
}

/**
 * Draws the author's picture, wrapped in a link to the profile if the id is known.
 */
function EvidenceAuthor({ evidence }: WikiClaimEvidenceRowProps) {
  const { authorName, authorAvatarUrl, authorId } = evidence;
  // An id alone draws nothing; it takes a name or a picture.
  if (!authorName && !authorAvatarUrl) return null;
  const name = authorName ?? "";
  // The ring and the fallback picture take their colour from the same key, so they match: the id
  // if there is one, otherwise the name. With an id the `alt` stays empty, because the link around
  // the picture already says the name and it would be read out twice.
  const picture = (
    <UserAvatar
      size="sm"
      src={authorAvatarUrl}
      fullName={name}
      fallbackColorKey={authorId ?? name}
      alt={authorId ? "" : name}
      style={{ boxShadow: `0 0 0 ${RING_PX}px ${nameAvatarColors(authorId ?? name).background}` }}
    />
  );
  // Without an id there is no profile to lead to, and the picture carries the name itself.
  if (!authorId) return picture;
  const title = name ? `View ${name}'s profile` : "View profile";
  // The id is encoded so that it stays one segment of the path: "a/b" becomes "a%2Fb". Stopping
  // the click keeps it from handlers on the elements around the row.
  return (
    <ExternalLink
      unstyled
      {...checkedLink(`/users/${encodeURIComponent(authorId)}`)}
      title={title}
      aria-label={title}
      onClick={(event) => event.stopPropagation()}
      className="flex rounded-full"
      analyticsId="wiki-claim-evidence-author"
      analyticsCategory="wiki"
    >
      {picture}
    </ExternalLink>
  );
}

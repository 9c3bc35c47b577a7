import type { AccessImpactEntry } from "@/api/types";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAudienceNames } from "@/client/things/publication/audience/use-audience-names";

/** Marks those for whom an automation may not work, and says why on a closer look. */
export function NarrowerAccessWarning({ entry }: { readonly entry: AccessImpactEntry }) {
  const name = useAudienceNames([entry.audience])(entry.audience);
  const text = `${subjectOf(entry, name)} narrower access than this automation needs: ${entry.narrower_access ?? "less than that"}.`;
  return (
    <Tooltip content={text} className="max-w-72">
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard reaches the explanation too. */}
      <span role="img" aria-label={text} tabIndex={0} className="flex shrink-0 rounded-sm text-warning">
        <Icon name="IconTriangleExclamation" />
      </span>
    </Tooltip>
  );
}

/** "Ana Ruiz has", "2 of 5 people in Finance have" */
function subjectOf({ audience, member_count, narrower_member_count }: AccessImpactEntry, name: string) {
  if (audience.grantee_type === "user") return `${name} has`;
  const members = { organization: "people", admins: "admins", group: `people in ${name}` };
  const verb = narrower_member_count === 1 ? "has" : "have";
  return `${narrower_member_count} of ${member_count} ${members[audience.grantee_type]} ${verb}`;
}

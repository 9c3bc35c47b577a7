/*
 * Draws the icon stored in a publication's snapshot, alone or beside a text that names it. An
 * uploaded file wins over the `icon` text, and its image is asked from the API by the
 * publication's id. Picture and text read the same two fields in the same order, so they agree on
 * which kind is shown.
 */
import type { AgentTemplatePublication } from "@/api/types";
import { useApiQuery } from "@/client/core/api/queries";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { isIconName } from "@/client/kit/icons/registry";

const SIZES = { md: "size-8 text-base", lg: "size-10 text-xl" };

interface PublicationIconProps {
  readonly publication: AgentTemplatePublication;
  readonly size?: keyof typeof SIZES;
}

/** The icon with which an automation was submitted. */
export function PublicationIcon({ publication, size = "md" }: PublicationIconProps) {
  const { icon, icon_file_id } = publication.snapshot;
  // The request goes out only for an uploaded file; the other kinds are drawn from the snapshot
  // alone.
  const { data } = useApiQuery(
    "get",
    "/agent_templates/publications/{publication_id}/icon",
    { params: { path: { publication_id: publication.id } } },
    { enabled: Boolean(icon_file_id) },
  );
  const label = icon_file_id ? "Uploaded automation icon" : "Automation icon";
  // A name from the registry is drawn as that icon, other text such as an emoji as it stands, and
  // an empty or null `icon` as "A".
  return (
    <IconTile aria-hidden={false} role="img" aria-label={label} className={cn("select-none", SIZES[size])}>
      {icon_file_id ? (
        <UploadedIcon url={data?.data.url} />
      ) : icon && isIconName(icon) ? (
        <Icon name={icon} />
      ) : (
        icon || "A"
      )}
    </IconTile>
  );
}

function UploadedIcon({ url }: { readonly url: string | undefined }) {
  // Holds the place while the url is still on its way, or if it never comes.
  if (!url) return <Icon name="IconImages3" />;
  return <img src={url} alt="Uploaded automation icon" className="size-full object-cover" />;
}

/** The icon, and what it is called. */
export function PublicationIconLabel({ publication }: Pick<PublicationIconProps, "publication">) {
  const { icon, icon_file_id } = publication.snapshot;
  const name = icon_file_id ? `Uploaded icon ${icon_file_id}` : icon ? `Icon: ${icon}` : "Default icon";
  return (
    <span className="flex min-w-0 items-center gap-2">
      <PublicationIcon publication={publication} />
      <span className="min-w-0 wrap-anywhere">{name}</span>
    </span>
  );
}

import type { Canvas } from "@/api/types";
import { UserAvatar } from "@/client/kit/people/user-avatar";
import { templateCreatorName } from "./template-look";

interface TemplateCreatorProps {
  readonly template: Canvas;
  /** Stands before the name, such as "By ". */
  readonly prefix?: string;
}

/** The face and the name of whoever offers a template. */
export function TemplateCreator({ template, prefix }: TemplateCreatorProps) {
  const name = templateCreatorName(template);
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <UserAvatar
        size="sm"
        src={template.creator?.profile_picture_url}
        fullName={name}
        alt=""
        fallbackColorKey={template.creator?.id}
      />
      <span className="truncate">
        {prefix}
        {name}
      </span>
    </span>
  );
}

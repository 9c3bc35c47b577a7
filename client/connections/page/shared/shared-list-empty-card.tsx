import { IconTile } from "@/client/kit/basics/icon-tile";
import type { IconName } from "@/client/kit/icons/registry";

interface SharedListEmptyCardProps {
  readonly icon: IconName;
  readonly title: string;
  readonly description: string;
}

/** Stands where shared connections would be listed, and says how there come to be some. */
export function SharedListEmptyCard({ icon, title, description }: SharedListEmptyCardProps) {
  return (
    <div className="flex w-full items-center gap-3 rounded-lg border border-border border-dashed p-3.5 text-sm">
      <IconTile icon={icon} />
      <div className="min-w-0">
        <p className="font-medium">{title}</p>
        <p className="text-pretty text-secondary-foreground text-xs">{description}</p>
      </div>
    </div>
  );
}

import { ASSETS } from "@/client/core/logos/logos";
import { IconTile } from "@/client/kit/basics/icon-tile";
import { cn } from "@/client/kit/cn";

const LOGOS = `${ASSETS}/logos/connectors`;

const logos: Readonly<Record<string, string>> = {
  fathom: `${LOGOS}/fathom.svg`,
  fireflies: `${LOGOS}/fireflies.svg`,
  granola: `${LOGOS}/granola.svg`,
  notion: `${LOGOS}/notion.svg`,
};

/** Logos in one dark colour. */
const DARK_LOGOS: ReadonlySet<string> = new Set(["notion"]);

const looks = {
  sm: { tile: "size-6 rounded-[3px] text-[10px]", logo: "size-4" },
  md: { tile: "size-8 rounded-md text-xs", logo: "size-5" },
} as const;

interface ProviderIconProps {
  readonly providerId: string;
  /** Its first character stands for a service whose logo we don't have. */
  readonly label: string;
  readonly size?: keyof typeof looks;
}

/** The tile of a service that meetings are imported from. Silent: its neighbour says the name. */
export function ProviderIcon({ providerId, label, size = "md" }: ProviderIconProps) {
  const { tile, logo } = looks[size];
  const address = Object.hasOwn(logos, providerId) ? logos[providerId] : undefined;
  const [initial] = label;
  return (
    <IconTile className={cn("font-medium text-secondary-foreground", tile)}>
      {address ? (
        <img src={address} alt="" className={cn(logo, DARK_LOGOS.has(providerId) && "dark:invert")} />
      ) : (
        initial
      )}
    </IconTile>
  );
}

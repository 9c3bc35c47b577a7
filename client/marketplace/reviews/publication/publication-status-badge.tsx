/*
 * Turns a publication's status into a small badge, by way of one exported table of labels and
 * variants.
 */
import type { PublicationStatus } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import type { BadgeVariantProps } from "@/client/kit/buttons/badge-variants";

interface StatusLook {
  readonly label: string;
  readonly variant: BadgeVariantProps["variant"];
}

/**
 * The `Record` type asks for an entry per status, so one added to the API type fails type checking
 * until it has a look here, and the badge needs no fallback.
 */
export const STATUS_LOOKS: Readonly<Record<PublicationStatus, StatusLook>> = {
  pending: { label: "Pending review", variant: "ghost" },
  approved: { label: "Approved", variant: "success" },
  rejected: { label: "Rejected", variant: "destructive" },
  withdrawn: { label: "Withdrawn", variant: "ghost" },
  superseded: { label: "Superseded", variant: "ghost" },
  unpublished: { label: "Unpublished", variant: "ghost" },
};

export function PublicationStatusBadge({ status }: { readonly status: PublicationStatus }) {
  const { label, variant } = STATUS_LOOKS[status];
  return (
    <Badge size="xs" variant={variant}>
      {label}
    </Badge>
  );
}

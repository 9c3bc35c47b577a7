/*
 * Draws the secrets as a table, in the order in which they are given. Each row holds a CoverLink
 * to the address of its secret and carries COVERED_CLASSES for it, so the link and the classes
 * belong together.
 */
import type { OrganizationSecret } from "@/api/types";
import { COVERED_CLASSES, CoverLink } from "@/client/kit/basics/cover-link";
import { cn } from "@/client/kit/cn";
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from "@/client/kit/table/table";
import { useSecretTimeLabel } from "./use-organization-secrets";

/** Each row leads to its secret. */
export function SecretsTable({ secrets }: { readonly secrets: readonly OrganizationSecret[] }) {
  const timeLabel = useSecretTimeLabel();
  // The link is given no text, so aria-label supplies the name by which it can be found. A
  // description that is null or empty becomes a dash, since || treats both alike, while a count of
  // 0 is printed as 0. The fixed layout keeps a long description from widening its column, and
  // truncate cuts it off.
  return (
    <Table className="min-w-140 table-fixed">
      <TableHeader className="static bg-transparent">
        <TableRow className="hover:bg-transparent">
          <TableHead className="w-52 pl-4">Name</TableHead>
          <TableHead>Description</TableHead>
          <TableHead className="w-36">Last used</TableHead>
          <TableHead className="w-18 pr-4 text-right">Uses</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {secrets.map(({ id, name, description, last_accessed_at, access_count }) => (
          <TableRow key={id} className={cn(COVERED_CLASSES)}>
            <TableCell className="h-11 truncate py-0 pl-4 font-mono text-xs">
              <CoverLink to="/settings/org/secrets/$secretId" params={{ secretId: id }} aria-label={name} />
              {name}
            </TableCell>
            <TableCell className="truncate py-0">{description || "—"}</TableCell>
            <TableCell className="truncate py-0 tabular-nums">{timeLabel(last_accessed_at)}</TableCell>
            <TableCell className="truncate py-0 pr-4 text-right tabular-nums">{access_count}</TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

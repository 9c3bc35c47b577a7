import type { Connection } from "@/api/types";
import { DetailRow } from "@/client/kit/basics/detail-list";
import { getConnectorBuiltBy, getConnectorTypeLabel } from "@/client/things/connection/connection";

/** Who made a connector and of what kind it is. Stands in a `DetailList`. */
export function ConnectorFacts({ connector }: { readonly connector: Connection }) {
  const builtBy = getConnectorBuiltBy(connector);
  return (
    <>
      {builtBy && <DetailRow label="Built by">{builtBy}</DetailRow>}
      <DetailRow label="Connector Type">{getConnectorTypeLabel(connector)}</DetailRow>
    </>
  );
}

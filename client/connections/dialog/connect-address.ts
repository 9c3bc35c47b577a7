import type { Connection } from "@/api/types";
import { checkedLink } from "@/client/core/links/checked-link";
import { getConnectQrInfo } from "@/client/things/connection/connection";

/** Where connecting or reconnecting goes on, outside the client; empty where there is no such address to follow. */
export function connectAddress(connection: Connection): string {
  const address = connection.connect_redirect_url || getConnectQrInfo(connection)?.url;
  return address && checkedLink(address).href ? address : "";
}

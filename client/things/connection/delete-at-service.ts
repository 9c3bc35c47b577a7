import { getRequestHeaders, serviceCredentials } from "@/client/core/api/api-client";
import { env } from "@/shared/env/page-env";

/**
 * Deletes what stands at an address that a record names. The request carries the user's sign-in, so it goes to the
 * service itself and nowhere else, whatever the record says.
 */
export async function deleteAtService(address: string): Promise<void> {
  const { origin } = new URL(address);
  const own = [env.KORVEL_SERVER_BASE_URL, env.KORVEL_API_BASE_URL].map((base) => new URL(base).origin);
  if (!own.includes(origin)) throw new Error(`Not an address of the service: ${origin}`);
  const response = await fetch(address, {
    method: "DELETE",
    headers: { ...(await getRequestHeaders()), "Content-Type": "application/json" },
    credentials: serviceCredentials,
    redirect: "error",
  });
  // It may have been deleted in another window.
  if (!response.ok && response.status !== 404)
    throw new Error(`HTTP ${response.status}: ${response.statusText}`);
}

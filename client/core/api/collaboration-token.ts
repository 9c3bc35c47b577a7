import { apiClient } from "./api-client";

/** A short-lived token for the document socket. */
export async function fetchCollaborationToken(): Promise<string> {
  const { data, error } = await apiClient.POST("/websockets/auth/create");
  if (error) throw new Error(JSON.stringify(error), { cause: error });
  return data.data.token;
}

import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { apiClient } from "@/client/core/api/api-client";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { orgConnectionsQuery } from "@/client/things/connection/connection-queries";
import { useOrgIntegrationConnection } from "@/client/things/connection/use-integration-connection";

/** The organisation's address for mails, which one word to the service opens. */
export function useIngressEmail() {
  const queryClient = useQueryClient();
  const { connection, isLoading, disconnectConnection } = useOrgIntegrationConnection("ingress_email");
  const [isEnabling, setIsEnabling] = useState(false);

  const enable = async () => {
    setIsEnabling(true);
    try {
      const { error } = await apiClient.POST("/integrations/ingress-email/connect");
      if (error) throw error;
      await queryClient.invalidateQueries(orgConnectionsQuery, { throwOnError: true });
    } catch {
      // The person is told, and there is nothing else to be done about it.
      showErrorToast("Failed to enable ingress email. Please try again.");
    }
    setIsEnabling(false);
  };
  return {
    isConnected: connection !== undefined,
    address: connection?.data.type === "ingress_email" ? connection.data.ingress_email : null,
    isBusy: isEnabling || isLoading,
    enable,
    disconnect: () => disconnectConnection(),
  };
}

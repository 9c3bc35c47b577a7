/*
 * Lists the addresses from which outgoing calls are made, each with a button that copies it. The
 * row fetches the list itself and takes no props, so it depends neither on the network mode nor on
 * who looks at it. Each button is a component of its own and keeps its own copied and tooltip
 * state.
 */
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { networkSettingsSearchEntries as entries } from "@/client/things/setting/search-entries/network";

/** From where Korvel calls other services. Nothing where that isn't known. */
export function EgressIpsRow() {
  // With an infinite stale time a loaded answer doesn't go stale, so coming back to the page takes
  // it from the cache instead of asking again.
  const { data } = useApiQuery("get", "/network/egress-ips", {}, { staleTime: Number.POSITIVE_INFINITY });
  // Before the answer is there, or after a failed request without earlier data, this is an empty
  // list, and the row stays hidden.
  const addresses = data?.data.ips ?? [];
  if (addresses.length === 0) return null;
  return (
    <SettingsRow
      setting={entries.egressIps}
      below={
        <ul className="grid w-fit grid-cols-[auto_auto] gap-x-1 gap-y-0.5">
          {addresses.map((address) => (
            <li key={address} className="col-span-2 grid grid-cols-subgrid items-center">
              <span className="font-mono text-xs">{address}</span>
              <CopyAddressButton address={address} />
            </li>
          ))}
        </ul>
      }
    />
  );
}

function CopyAddressButton({ address }: { readonly address: string }) {
  const [copy, isCopied] = useCopyToClipboard();
  // Holds only what the tooltip itself asks for. It is joined with isCopied below, so a close
  // request after a click can't hide the word "Copied" as long as isCopied holds.
  const [isTooltipOpen, setIsTooltipOpen] = useState(false);
  return (
    // A click closes tooltips, but this one has something to tell after it.
    <Tooltip
      content={isCopied ? "Copied" : "Copy to clipboard"}
      open={isTooltipOpen || isCopied}
      onOpenChange={setIsTooltipOpen}
    >
      <Button
        variant="ghost"
        size="iconXs"
        aria-label={`Copy ${address}`}
        onClick={() => void copy(address)}
        analyticsId="network-egress-ip-copy"
        analyticsCategory="settings"
      >
        <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} />
      </Button>
    </Tooltip>
  );
}

import { Spinner } from "@/client/kit/feedback/spinner";
import type { CalendarConnectOption } from "./use-calendar-connect-options";

/** Turns while the calendar is being connected. Its neighbour says which one it is. */
export function CalendarLogo({ logoUrl, isLoading }: Pick<CalendarConnectOption, "logoUrl" | "isLoading">) {
  if (isLoading) return <Spinner aria-label={undefined} />;
  return <img src={logoUrl} alt="" className="size-4 shrink-0" />;
}

export { useUses24HourClock } from "@/client/core/session/use-24-hour-clock";

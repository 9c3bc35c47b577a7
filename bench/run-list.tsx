/*
 * Mounts the runs of one agent in a scrolling element of its own, which the list is given as its
 * scroll root.
 */
import { useRef } from "react";
import { agentRunColumns } from "@/client/automations/runs/agent-run-columns";
import { AgentRuns } from "@/client/automations/runs/agent-runs";
import { mountList } from "./mount-list";

mountList(agentRunColumns, () => {
  const scroller = useRef<HTMLDivElement>(null);
  return (
    <div ref={scroller} style={{ flex: 1, minHeight: 0, overflowY: "auto" }}>
      <AgentRuns agentId="memo_1" scrollRootRef={scroller} />
    </div>
  );
});

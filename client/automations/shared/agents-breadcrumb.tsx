import type { ReactNode } from "react";
import {
  Breadcrumb,
  BreadcrumbItem,
  BreadcrumbLink,
  BreadcrumbList,
  BreadcrumbSeparator,
} from "@/client/kit/basics/breadcrumb";

/** The way from the list of automations to a page below it. `children` is its `BreadcrumbPage`. */
export function AgentsBreadcrumb({ children }: { readonly children: ReactNode }) {
  return (
    <Breadcrumb>
      <BreadcrumbList>
        <BreadcrumbItem className="shrink-0">
          <BreadcrumbLink to="/agents">Automations</BreadcrumbLink>
        </BreadcrumbItem>
        <BreadcrumbSeparator />
        <BreadcrumbItem>{children}</BreadcrumbItem>
      </BreadcrumbList>
    </Breadcrumb>
  );
}

/*
 * Defines the card for a customer's request in Linear, which can be a new one or an edit. Whether
 * the action has a customer_request_reference decides the header, the button and whether undo is
 * offered. The body and the pickers are the same for both.
 */
import { firstAddress } from "@/shared/action-items/cards/frame/build-card";
import { joinNames } from "@/shared/action-items/cards/frame/card-fields";
import { defineCard } from "@/shared/action-items/cards/frame/define-card";

const OPEN = "Open in Linear";

/** Notes what a customer asks for, or changes such a note. */
export const linearCustomerRequestCard = defineCard({
  icon: "linear",
  // This gets the item and not a card, so it tests the reference on the action itself. It must
  // agree with isEdit below.
  allowUndo: ({ action }) => !action.customer_request_reference,
  parts: (card) => {
    // A display_header takes the place of the name that is built from customer and deed. For the
    // link, the result's address is offered first, then the request's, then the customer's.
    const { display_header, result } = card.item;
    const isEdit = Boolean(card.value("customer_request_reference"));
    return {
      header: {
        text:
          display_header ||
          joinNames(card.read("customer.name"), isEdit ? "Edit customer request" : "New customer request"),
        href: firstAddress(
          result?.url,
          card.value("customer_request_reference.url"),
          card.value("customer.url"),
        ),
        linkTooltip: OPEN,
      },
      fields: [
        card.markdown("body"),
        card.row(
          card.select("customer.id", {
            list: "linear/customers",
            label: "customer.name",
            // It would go on leading to the earlier customer.
            url: "customer.url",
            emptyLabel: "No customer",
            tooltip: "Customer",
          }),
          card.select("issue_or_project.id", {
            list: "linear/issues_and_projects",
            label: "issue_or_project.title",
            url: "issue_or_project.url",
            emptyLabel: "No issue or project",
            tooltip: "Link to",
          }),
          card.checkbox("important", "Important"),
        ),
      ],
      footer: { submitActionText: isEdit ? "Edit customer request" : "Add customer request" },
    };
  },
});

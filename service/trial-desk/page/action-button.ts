import { html } from "hono/html";

/** A button that does one thing: `action` names it for the page's form handler, `value` says to what. */
export function actionButton(action: string, value: string, label: string, isMain = false) {
  return html`
    <form method="post">
      <input type="hidden" name="do" value="${action}" />
      <button class="button ${isMain ? "main" : ""}" name="value" value="${value}">${label}</button>
    </form>
  `;
}

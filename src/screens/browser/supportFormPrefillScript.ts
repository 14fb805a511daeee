import { SUPPORT_FORM_EMAIL_PLACEHOLDER } from '../../config';

/** Runs in the page, so it can use nothing from outside its own braces. */
const FILL_FORM = `(function (values, emailPlaceholder) {
  var failedPolls = 0;
  function addInputs(root, inputs) {
    root.querySelectorAll('*').forEach(function (element) {
      if (element.shadowRoot) addInputs(element.shadowRoot, inputs);
      if (element.tagName === 'INPUT') inputs.push(element);
    });
    return inputs;
  }
  function fill(input, value) {
    var own = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(input), 'value');
    (own && own.set ? own : Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')).set.call(input, value);
    ['input', 'change'].forEach(function (name) {
      input.dispatchEvent(new Event(name, { bubbles: true, composed: true }));
    });
  }
  var timer = setInterval(function () {
    var inputs = addInputs(document, []);
    function find(matches) { return inputs.filter(matches)[0]; }
    var firstName = find(function (input) { return input.name === 'SupportFirstName'; });
    var lastName = find(function (input) { return input.name === 'SupportLastName'; });
    var email = find(function (input) { return input.placeholder === emailPlaceholder; });
    if (firstName && lastName && email) {
      clearInterval(timer);
      fill(firstName, values.firstName);
      fill(lastName, values.lastName);
      fill(email, values.email);
    } else if (++failedPolls > 40) {
      clearInterval(timer);
    }
  }, 500);
})`;

/** U+2028 and U+2029 end a line of script in older web views. */
const literal = (value: unknown) =>
  JSON.stringify(value).replace(/[\u2028\u2029]/g, (mark) => `\\u${mark.charCodeAt(0).toString(16)}`);

/** Writes the user's name and address into the support's form, as soon as the page shows it. */
export function supportFormPrefillScript(firstName: string, lastName: string, email: string): string {
  return `${FILL_FORM}(${literal({ firstName, lastName, email })}, ${literal(SUPPORT_FORM_EMAIL_PLACEHOLDER)});
true;`;
}

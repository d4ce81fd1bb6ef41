import { outsideUrl } from "./openOutside";

test.each([
  ["tembra.cd", "https://tembra.cd"],
  ["localhost:8080/x", "https://localhost:8080/x"],
  [" HTTP://tembra.cd ", "HTTP://tembra.cd"],
  ["javascript:alert(1)", null],
  [" JavaScript:alert(1)", null],
  ["data:text/html,<script>", null],
  ["intent://scan/#Intent;end", null],
  ["file:///data/user/0/cd.tembra.app", null],
])("the website %j is opened as %j", (typed, url) => {
  expect(outsideUrl("web", typed)).toBe(url);
});

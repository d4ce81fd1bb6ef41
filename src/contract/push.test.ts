import { markNotificationsReadSchema, registerPushDeviceSchema } from "./push";

const device = (given: object) => {
  const { data, error } = registerPushDeviceSchema.safeParse({
    token: "simulated:a.b_c-de",
    platform: "web",
    ...given,
  });
  return error?.issues[0]?.message ?? data;
};

test.each([
  [{ token: " ExpoPushToken[a-B_9] " }, { token: "ExpoPushToken[a-B_9]" }],
  [{ token: "simulated:1234567" }, "push_token_invalid"],
  [{ token: "ExpoPushToken[]" }, "push_token_invalid"],
  [{ token: undefined }, "push_token_invalid"],
  [{ platform: "windows" }, "push_platform_invalid"],
  [{ locale: "EN-gb" }, { locale: "en" }],
  [{ locale: "sw" }, { locale: "fr" }],
  [{ locale: "" }, { locale: undefined }],
  [{ locale: 7 }, { locale: undefined }],
])("a phone registered with %j", (given, expected) => {
  expect(device(given)).toEqual(typeof expected === "string" ? expected : expect.objectContaining(expected));
});

test("marking read names some notifications, or all", () => {
  const refusal = (body: object) => markNotificationsReadSchema.safeParse(body).error?.issues[0];
  for (const body of [{}, { ids: [] }])
    expect(refusal(body)).toMatchObject({ message: "notifications_read_empty", path: ["ids"] });
  expect(refusal({ all: true })).toBeUndefined();
});

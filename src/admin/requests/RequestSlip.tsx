import { useFormatter, useTranslations } from "use-intl";
import type { CustomerRequestDetail } from "@/contract/admin";
import { dots } from "@/ui/say";
import { Slip, SlipDivider, SlipNote, SlipSection } from "@/ui/slip/Slip";
import { SlipField, SlipFieldStack, SlipFields } from "@/ui/slip/SlipField";
import { SlipHeader } from "@/ui/slip/SlipHeader";
import { T } from "@/ui/T";
import { TeamPill } from "../statuses";

/** Who asks, for what, and how to reach them. */
export function RequestSlip({ request }: { request: CustomerRequestDetail }) {
  const t = useTranslations("erp.admin.request");
  const admin = useTranslations("admin.requests");
  const topics = useTranslations("request.topics");
  const format = useFormatter();
  const { reference, status, topic, activity, name, company, city, message, email, phone } = request;
  const { createdAt, userId, handledBy } = request;
  const at = Date.parse(createdAt);
  const received = admin("receivedOn", { date: format.dateTime(at, { dateStyle: "long", timeStyle: "short" }) });
  return (
    <Slip accessibilityLabel={`${t("kind")} ${reference}`}>
      <SlipHeader
        kind={t("kind")}
        reference={reference}
        date={format.dateTime(at, { dateStyle: "medium" })}
        status={<TeamPill of="request" state={status} size="md" />}
      />
      <SlipDivider />
      <SlipFields>
        <SlipFieldStack>
          <SlipField label={t("from")} value={name} />
          {!!company && <SlipField label={t("company")} value={company} />}
        </SlipFieldStack>
        <SlipFieldStack>
          <SlipField label={t("activity")} value={activity} />
          {!!city && <SlipField label={t("city")} value={city} />}
        </SlipFieldStack>
      </SlipFields>
      <SlipDivider />
      <SlipSection title={t("need")}>
        <T variant="smallStrong">{topics.has(topic) ? topics(topic) : topic}</T>
        <T selectable>{message}</T>
      </SlipSection>
      <SlipDivider />
      <SlipSection title={t("contact")}>
        {!!email && <SlipField label={t("email")} value={email} mono />}
        {!!phone && <SlipField label={t("phone")} value={phone} mono />}
      </SlipSection>
      <SlipDivider solid />
      <SlipNote>{dots(received, admin(userId ? "signedIn" : "anonymous"))}</SlipNote>
      {handledBy && <SlipNote>{admin("handledBy", { name: handledBy })}</SlipNote>}
    </Slip>
  );
}

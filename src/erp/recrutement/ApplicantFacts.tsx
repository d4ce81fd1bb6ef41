import Banknote from "lucide-react-native/icons/banknote";
import CalendarDays from "lucide-react-native/icons/calendar-days";
import CircleX from "lucide-react-native/icons/circle-x";
import FileText from "lucide-react-native/icons/file-text";
import GraduationCap from "lucide-react-native/icons/graduation-cap";
import Mail from "lucide-react-native/icons/mail";
import Megaphone from "lucide-react-native/icons/megaphone";
import MessageSquare from "lucide-react-native/icons/message-square";
import Phone from "lucide-react-native/icons/phone";
import Tag from "lucide-react-native/icons/tag";
import UserRound from "lucide-react-native/icons/user-round";
import { ActivityIndicator } from "react-native";
import { useTranslations } from "use-intl";
import type { Money } from "@/contract/fields";
import type { RecruitmentApplicant } from "@/contract/recrutement";
import { useDates } from "@/core/dates";
import { Facts, openOutside, openRecord, placeOf, useFileOpener } from "@/erp/framework";
import { ListGroup } from "@/ui/ListGroup";
import { ListRow } from "@/ui/ListRow";
import { QuickAction, QuickActions } from "@/ui/QuickActions";
import { dots } from "@/ui/say";
import { colors } from "@/ui/theme";
import { useMoneyFormat } from "@/ui/useMoneyFormat";

type Props = { applicant: RecruitmentApplicant };

export function Reach({ applicant: { phone, email } }: Props) {
  const t = useTranslations("erp.recrutement.applicant");
  return (
    <QuickActions>
      <QuickAction
        icon={Phone}
        label={t(phone ? "call" : "noPhone")}
        primary={!!phone}
        disabled={!phone}
        onPress={() => openOutside("tel", phone)}
      />
      <QuickAction icon={MessageSquare} label={t("sms")} disabled={!phone} onPress={() => openOutside("sms", phone)} />
      <QuickAction
        icon={Mail}
        label={t(email ? "email" : "noEmail")}
        disabled={!email}
        onPress={() => openOutside("mailto", email)}
      />
    </QuickActions>
  );
}

/** What came of the application, and the CV. */
export function Papers({ space, applicant }: Props & { space: string }) {
  const t = useTranslations("erp.recrutement.applicant");
  const { open, busy } = useFileOpener();
  const { id, employee, refuseReason, cv } = applicant;
  if (!employee && !refuseReason && !cv) return null;
  return (
    <ListGroup>
      {employee && (
        <ListRow
          avatar={employee.name}
          title={employee.name}
          titleLines={2}
          subtitle={t("employee")}
          onPress={() => openRecord(space, "employee", employee.id)}
        />
      )}
      {refuseReason && (
        <ListRow
          icon={CircleX}
          iconTone="neutral"
          title={refuseReason.name}
          titleLines={2}
          subtitle={t("refuseReason")}
        />
      )}
      {cv && (
        <ListRow
          icon={FileText}
          title={cv.name}
          titleLines={2}
          subtitle={t("cv")}
          accessibilityHint={t("cvHint")}
          trailing={busy && <ActivityIndicator color={colors.primary} />}
          disabled={busy}
          onPress={() => open(`${placeOf(space, "applicant", id).path}/cv`, cv.name, cv.mimeType)}
        />
      )}
    </ListGroup>
  );
}

export function ApplicantFacts({ applicant }: Props) {
  const t = useTranslations("erp.recrutement.applicant");
  const dates = useDates();
  const { format, cdf } = useMoneyFormat();
  const written = (money: Money | null) => money && dots(format(money.amount, money.currency), cdf(money));
  const { phone, email, degree, source, availability, expectedSalary, proposedSalary, recruiter, tags } = applicant;
  return (
    <Facts
      title={t("details")}
      none={{ icon: UserRound, label: t("noDetails") }}
      rows={[
        { icon: Phone, label: t("phone"), value: phone, mono: true, onPress: () => openOutside("tel", phone) },
        { icon: Mail, label: t("emailLabel"), value: email, onPress: () => openOutside("mailto", email) },
        { icon: GraduationCap, label: t("degree"), value: degree?.name },
        { icon: Megaphone, label: t("source"), value: source?.name },
        { icon: CalendarDays, label: t("availability"), value: dates.medium(availability) },
        { icon: Banknote, label: t("expected"), value: written(expectedSalary) },
        { icon: Banknote, label: t("proposed"), value: written(proposedSalary) },
        { icon: UserRound, label: t("recruiter"), value: recruiter?.name },
        { icon: Tag, label: t("tags"), value: tags?.map(({ name }) => name).join(", ") },
      ]}
    />
  );
}

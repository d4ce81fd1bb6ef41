// What the tabs count: a space's unread messages and due activities.

export type ErpBadges = {
  date: string; // the day for which the platform counted
  chats: { unread: number } | null; // null: the space has no such count
  activities: Record<"overdue" | "today" | "planned", number> | null;
};

export const erpBadgesKey = (space: string) => ["erp", space, "badges"] as const;

import { Stack, useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { notifWhen } from '@/core/dates';
import type { InboxItem } from '@/core/notice-records';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { loadInbox, markAllRead, markRead, removeFromInbox } from '@/reminders/inbox';
import { EmptyState } from '@/ui/empty-state';
import { Icon, type IconName } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { PressScale } from '@/ui/press-scale';
import { Sheet } from '@/ui/sheet';
import { cardFrame, colors, spacing, text } from '@/ui/theme';

const GLYPHS: Record<InboxItem['kind'], IconName> = {
  achievement: 'Trophy',
  system: 'Info',
  reminder: 'Bell',
};

/** The items as stored, read again whenever the screen comes into view; null until they have been. */
function useInbox() {
  const [items, setItems] = useState<readonly InboxItem[] | null>(null);
  useFocusEffect(
    useCallback(() => {
      let focused = true;
      void loadInbox().then((read) => {
        if (focused) setItems(read);
      });
      return () => {
        focused = false;
      };
    }, []),
  );
  const change = async (write: Promise<void>) => {
    await write;
    setItems(await loadInbox());
  };
  return { items, change };
}

export default function NotificationsInbox() {
  const t = useText();
  const router = useRouter();
  const { demo, hideBalances } = useApp();
  const { items, change } = useInbox();
  const [open, setOpen] = useState<InboxItem | null>(null);
  const whenOf = useWhen();
  const bodyOf = ({ body, discreetBody }: InboxItem) => (hideBalances && discreetBody) || body;

  function show(item: InboxItem) {
    setOpen(item);
    if (!item.read) void change(markRead(item.id));
  }

  const actions = () => (
    <View style={styles.actions}>
      {items?.some(({ read }) => !read) && (
        <Action name="Checks" label={t('inbox.markAllRead')} onPress={() => void change(markAllRead())} />
      )}
      {!demo && NOTIF_SUPPORTED && (
        <Action
          name="Gear"
          label={t('inbox.settings')}
          onPress={() => router.push('/profile/notifications')}
        />
      )}
    </View>
  );

  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <Stack.Screen options={{ headerRight: actions }} />
      {!NOTIF_SUPPORTED ? (
        <EmptyState
          image={SYSTEM.inboxEmpty}
          title={t('notifications.webOnlyTitle')}
          sub={t('notifications.webOnlyBody')}
        />
      ) : items?.length === 0 ? (
        <EmptyState image={SYSTEM.inboxEmpty} title={t('inbox.emptyTitle')} sub={t('inbox.emptySub')} />
      ) : (
        items?.map((item) => (
          <Row
            key={item.id}
            item={item}
            body={bodyOf(item)}
            when={whenOf(item.at)}
            onPress={() => show(item)}
            onRemove={() => void change(removeFromInbox(item.id))}
          />
        ))
      )}
      <Sheet visible={open !== null} onClose={() => setOpen(null)} title={open?.title}>
        <Text style={styles.whole}>{open && bodyOf(open)}</Text>
        <Text style={text.fine}>{open && whenOf(open.at)}</Text>
      </Sheet>
    </PageScrollView>
  );
}

function useWhen(): (at: string) => string {
  const t = useText();
  const dateText = useDateFormat();
  const today = useToday();
  return (at) => {
    const when = notifWhen(at, today);
    if (!when) return '';
    if (when.kind === 'older') return t('inbox.whenOlder', { date: dateText(when.dateIso), time: when.time });
    return t(when.kind === 'today' ? 'inbox.whenToday' : 'inbox.whenYesterday', { time: when.time });
  };
}

type ActionProps = { name: IconName; label: string; onPress: () => void };

const Action = ({ name, label, onPress }: ActionProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={8}
    onPress={onPress}
    style={({ pressed }) => [styles.action, pressed && styles.pressed]}
  >
    <Icon name={name} size={22} color={colors.ink} />
  </Pressable>
);

type RowProps = { item: InboxItem; body: string; when: string; onPress: () => void; onRemove: () => void };

function Row({ item, body, when, onPress, onRemove }: RowProps) {
  const t = useText();
  return (
    <View style={styles.row}>
      <PressScale
        accessibilityRole="button"
        onPress={onPress}
        containerStyle={styles.area}
        style={styles.open}
      >
        <View style={styles.tile}>
          <Icon name={GLYPHS[item.kind]} size={20} color={colors.forest} />
        </View>
        <View style={styles.texts}>
          <View style={styles.head}>
            <Text numberOfLines={2} style={[text.title, styles.title]}>
              {item.title}
            </Text>
            {!item.read && <View style={styles.dot} />}
          </View>
          <Text numberOfLines={2} style={text.muted}>
            {body}
          </Text>
          <Text style={text.fine}>{when}</Text>
        </View>
      </PressScale>
      <Action name="X" label={t('common.delete')} onPress={onRemove} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.sm, padding: spacing.md, paddingBottom: spacing.xxl },
  actions: { flexDirection: 'row', gap: spacing.sm, marginRight: spacing.sm },
  action: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.sm,
    padding: 12,
    ...cardFrame,
  },
  area: { flex: 1 },
  open: { flexDirection: 'row', gap: 12 },
  tile: {
    width: 40,
    height: 40,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  texts: { flex: 1, gap: 2 },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.danger },
  whole: { ...text.body, lineHeight: 24 },
});

/*
 * Shows one goal as a pressable card with its art, name, status, owner, progress and the sum saved
 * against the target. The figures arrive ready in the row, as goalRowsOf builds it; the card adds
 * the percentage and the wording. A null progress or status means that the target is not known
 * yet, and the parts that depend on it are left out.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { wholePercentOf } from '@/core/shares';
import { useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { useRoomForWords } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { ProgressBar } from '@/ui/progress-bar';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { cardFrame, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { GoalArt } from './goal-art';
import { goalNameOf, goalOwnerOf } from './goal-name';
import { type GoalRow, needsExpense, type ShownStatus } from './goal-progress';

/** Of the target's average character, shrunk as far as the target may be. */
const CHARACTER_ROOM = 4.9;

/** A goal of the list, which leads to its page. */
export function GoalCard({ row: { goal, target, result } }: { row: GoalRow }) {
  const t = useText();
  const router = useRouter();
  const { money, members } = useApp();
  const { status } = result;
  const name = goalNameOf(t, goal);
  const owner = goalOwnerOf(t, goal, members);
  // Null must stay apart from 0: a goal with nothing saved gets an empty bar, one without a known
  // target gets none.
  const percent = result.progress === null ? null : wholePercentOf(result.progress);
  const wanted = `/ ${money(target)} · ${percent}%`;
  // Asks for at least 100, otherwise 4.9 a character: 20 characters come to 98 and get 100, 30 get
  // 147. The hook runs even when percent is null; `wanted` then holds "null%", but its block is
  // not drawn.
  const room = useRoomForWords(Math.max(100, wanted.length * CHARACTER_ROOM));
  // Read out in place of the card's separate texts. Missing parts are null or false and fall out
  // in the filter, so a goal without a known target is announced by name and owner.
  const spoken = [
    name,
    status && t(`goals.${status}`),
    percent !== null && `${percent}%, ${money(result.goalValue)} / ${money(target)}`,
    owner,
  ];
  // Two kinds of goal come without a percentage: an emergency fund without its monthly expense
  // shows a request for it, a retirement goal without its plan just the sum saved.
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={spoken.filter(Boolean).join(', ')}
      onPress={() => router.push({ pathname: '/goal/[id]', params: { id: goal.id } })}
      style={[styles.card, usePictureRow()]}
    >
      <RowPicture>
        <GoalArt illustrationId={goal.illustration_id} template={goal.template} size={64} />
      </RowPicture>
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={2} style={[text.title, styles.name]}>
            {name}
          </Text>
          {status && <StatusPill status={status} />}
        </View>
        <Text numberOfLines={2} style={text.fine}>
          {owner}
        </Text>
        {percent !== null && <ProgressBar percent={percent} height={8} />}
        {needsExpense(goal) ? (
          <Text style={text.fine}>{t('goals.ef.needExpense')}</Text>
        ) : (
          <View style={styles.figures}>
            <Text style={[text.fine, styles.saved]}>{`${money(result.goalValue)} `}</Text>
            {percent !== null && (
              <View style={[styles.target, room]}>
                <FitText minimumFontScale={0.7} style={text.fine}>
                  {wanted}
                </FitText>
              </View>
            )}
          </View>
        )}
      </View>
    </PressScale>
  );
}

/**
 * Drawn for a status that is not null. The status picks both the fill and the words, so a new one
 * needs an entry in `fills` and a text under `goals.`.
 */
function StatusPill({ status }: { status: ShownStatus }) {
  const t = useText();
  return (
    <View style={[styles.pill, fills[status]]}>
      <Text style={[styles.status, status === 'behind' && styles.warning]}>{t(`goals.${status}`)}</Text>
    </View>
  );
}

const fills = StyleSheet.create({
  reached: { backgroundColor: colors.mint },
  onTrack: { backgroundColor: colors.positiveSoft },
  behind: { backgroundColor: colors.warningSoft },
  retired: { backgroundColor: colors.mint },
});

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    ...cardFrame,
  },
  texts: { flex: 1, minWidth: 0, gap: 6 },
  // Beside a long name the status has no room.
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm, rowGap: 4 },
  name: { maxWidth: '100%' },
  pill: { paddingVertical: 2, paddingHorizontal: spacing.sm, borderRadius: radius.pill },
  status: { fontSize: font.tiny, fontFamily: fontFamily.medium, color: colors.forest },
  warning: { color: colors.warning },
  // Shrunk a little, the target stands beside what is saved; where that would cut it off, it stands below.
  figures: { flexDirection: 'row', flexWrap: 'wrap' },
  saved: { fontFamily: fontFamily.semibold, color: colors.ink },
  target: { minWidth: 0 },
});

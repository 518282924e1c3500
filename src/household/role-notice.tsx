import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { ToSpending } from '@/shell/to-spending';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/** Tells people who may only look why they find nothing to add here, and where they record what is their own. */
export function RoleNotice() {
  const t = useText();
  const { demo, myRole } = useApp();
  if (demo || myRole !== 'viewer') return null;
  return (
    <View style={styles.box}>
      <Icon name="Eye" size={20} color={colors.info} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t('roles.viewerTitle')}</Text>
        <Text style={text.paragraph}>{t('roles.viewerBody')}</Text>
        <View style={styles.own}>
          <ToSpending size="sm" />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    gap: 12,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.infoSoft,
  },
  texts: { flex: 1, gap: 2 },
  own: { alignItems: 'flex-start', marginTop: spacing.sm },
  title: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
});

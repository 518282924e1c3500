import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { IS_STAGING_DB } from '@/core/backend';
import { BUILD, buildStamp } from '@/core/build';
import { useText } from '@/i18n/text';
import { LogoHalcyra } from '@/ui/brand';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/** Names the build at the end of both settings pages, for people who report a fault. */
export function BuildFooter({ children }: { children?: ReactNode }) {
  const t = useText();
  const stamp = buildStamp();
  return (
    <View style={styles.footer}>
      <LogoHalcyra height={18} />
      <Text style={text.muted}>{t('settings.version', { v: BUILD.version })}</Text>
      {stamp !== '' && <Text style={styles.stamp}>{stamp}</Text>}
      <EnvBadge />
      {children}
    </View>
  );
}

/** Warns the makers of the app that what they see is the staging project's data. */
function EnvBadge() {
  if (!IS_STAGING_DB) return null;
  return (
    <View accessible accessibilityLabel="STAGING database" style={styles.badge}>
      <Text style={styles.badgeLabel}>STAGING</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { alignItems: 'center', gap: 6, paddingVertical: spacing.md },
  stamp: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.tertiary },
  badge: {
    paddingVertical: 2,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.pill,
    backgroundColor: colors.warningSoft,
  },
  badgeLabel: { fontSize: font.tiny, fontFamily: fontFamily.semibold, color: colors.warning },
});

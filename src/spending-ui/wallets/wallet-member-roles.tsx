import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useRead } from '@/core/read';
import { useText } from '@/i18n/text';
import { MEMBER_ROLES, type MemberRole, type Wallet } from '@/spending/records';
import { fetchWalletMembers, setWalletMemberRole } from '@/spending/wallet-requests';
import { Chip } from '@/ui/badge';
import { ErrorBanner } from '@/ui/error-banner';
import { InfoBox } from '@/ui/info-box';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

/** Lets the owner of a shared wallet say what each of the others may do with it. */
export function WalletMemberRoles({ wallet }: { wallet: Pick<Wallet, 'id' | 'kind' | 'shared'> }) {
  const t = useText();
  const errorText = useErrorText();
  const { members, session } = useApp();
  const { id, kind, shared } = wallet;
  const others = members.flatMap(({ user_id: userId, name }) =>
    userId && userId !== session?.user.id ? [{ userId, name }] : [],
  );
  const isOpen = shared && kind !== 'credit_card' && others.length > 0;
  const roles = useRead(isOpen ? `roles on wallet ${id}` : null, () => fetchWalletMembers(id));

  if (!shared) return <Text style={text.fine}>{t('flow.walletRoles.saveFirst')}</Text>;
  if (others.length === 0) return <Text style={text.fine}>{t('flow.walletRoles.nobody')}</Text>;
  if (!isOpen) return <Text style={text.fine}>{t('flow.walletRoles.cardViewOnly')}</Text>;
  return (
    <InfoBox>
      <Text style={text.title}>{t('flow.walletRoles.title')}</Text>
      <Text style={text.fine}>{t('flow.walletRoles.sub')}</Text>
      {roles.error ? (
        <ErrorBanner message={errorText(roles.error)} onRetry={() => void roles.reload()} />
      ) : (
        others.map(({ userId, name }) => (
          <PersonRole
            key={userId}
            name={name}
            role={roles.data && (roles.data.get(userId) ?? 'view')}
            onChange={(role) => setWalletMemberRole(id, userId, role)}
            onChanged={roles.reload}
          />
        ))
      )}
      <Text style={text.fine}>{t('flow.walletRoles.explain')}</Text>
    </InfoBox>
  );
}

type PersonRoleProps = {
  name: string;
  /** Undefined until it is known. */
  role: MemberRole | undefined;
  onChange: (role: MemberRole) => ReturnType<typeof setWalletMemberRole>;
  onChanged: () => Promise<void>;
};

function PersonRole({ name, role, onChange, onChanged }: PersonRoleProps) {
  const t = useText();
  const { busy, write } = useWrite();
  const [pressed, setPressed] = useState<MemberRole>();
  const shown = busy ? pressed : role;

  function choose(next: MemberRole) {
    if (busy) return;
    setPressed(next);
    void write(() => onChange(next), { done: t('flow.walletRoles.saved'), refresh: onChanged });
  }

  return (
    <View role="group" aria-label={name} style={styles.person}>
      <Text style={text.body}>{name}</Text>
      <View style={styles.roles}>
        {MEMBER_ROLES.map((option) => (
          <Chip
            key={option}
            label={t(`flow.walletRoles.${option}`)}
            active={option === shown}
            onPress={() => choose(option)}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  person: { gap: spacing.sm, paddingVertical: spacing.xs },
  roles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});

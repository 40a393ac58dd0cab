import { ScrollView, StyleSheet } from 'react-native';
import { type ReseauIdentity, useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { Avatar } from '@/ui/badges';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

// How a screen of the network shows as whom the user acts, and lets them change it.

interface IdentityButtonProps {
  size?: number;
  isOpen: boolean;
  onPress: () => void;
}

/** The active identity's picture, which opens and closes the list. */
export function IdentityButton({ size = 40, isOpen, onPress }: IdentityButtonProps) {
  const { activeIdentity } = useReseauIdentity();
  return (
    <Press label="Changer d'identité" aria-expanded={isOpen} hitSlop={8} onPress={onPress}>
      <Avatar name={activeIdentity?.name} photoUri={activeIdentity?.logoUri} color="#0F6E56" size={size} />
    </Press>
  );
}

interface IdentityListProps {
  /** Follows the name of the person. */
  personalTag: string;
  onDone: () => void;
}

/** All whom the user can act as, also who may not search: they still have conversations. */
export function IdentityList({ personalTag, onDone }: IdentityListProps) {
  const { palette } = useAube();
  const { activeIdentity, availableIdentities, selectIdentity } = useReseauIdentity();
  const select = (identity: ReseauIdentity) => {
    // Not stored it still holds on these screens.
    selectIdentity(identity).catch(() => {});
    onDone();
  };
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.content}>
      <ListCard>
        {availableIdentities.map((identity, index) => {
          const isActive = identity.id === activeIdentity?.id;
          return (
            <ListRow
              key={identity.id}
              picture={<Avatar name={identity.name} photoUri={identity.logoUri} index={index} size={36} />}
              title={identity.isPersonal ? `${identity.name} (${personalTag})` : identity.name}
              selected={isActive}
              end={
                isActive ? (
                  <AText w={700} size="lead" style={{ color: palette.brand }}>
                    ✓
                  </AText>
                ) : null
              }
              onPress={() => select(identity)}
            />
          );
        })}
      </ListCard>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Who works for many businesses still sees what the list stands above.
  list: { flexGrow: 0, maxHeight: '50%' },
  content: { paddingBottom: 6 },
});

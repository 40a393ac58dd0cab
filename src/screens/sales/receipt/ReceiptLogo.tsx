import { useState } from 'react';
import { Image } from 'react-native';

/** The business's logo; without one, or when it can't be shown, nothing takes its place. */
export function ReceiptLogo({ logoUri }: { logoUri?: string | null }) {
  const [failed, setFailed] = useState(false);
  if (!logoUri || failed) return null;
  return (
    <Image
      source={{ uri: logoUri }}
      onError={() => setFailed(true)}
      style={{ width: 48, height: 48, borderRadius: 14, marginBottom: 6 }}
    />
  );
}

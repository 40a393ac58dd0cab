import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { AInput } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

interface ComposerProps {
  busy: boolean;
  onSend: (content: string) => void;
  /** The last message that has arrived. */
  arrived: { content: string } | null;
  /** What the field begins with. */
  readUnsent: () => Promise<string>;
  onEmpty: () => void;
  onFocus: () => void;
  onShareLocation: () => void;
}

/** Where a message is written. It holds the text itself: typing draws nothing else anew. */
export function Composer({
  busy,
  onSend,
  arrived,
  readUnsent,
  onEmpty,
  onFocus,
  onShareLocation,
}: ComposerProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [text, setText] = useState('');
  const isOff = busy || !text.trim();
  useEffect(() => showAnswer(readUnsent(), (unsent) => setText((now) => now || unsent)), []);
  useEffect(() => {
    if (arrived) setText((now) => without(arrived.content, now));
  }, [arrived]);

  const change = (next: string) => {
    setText(next);
    if (!next.trim()) onEmpty();
  };

  return (
    <BottomBar>
      <View style={styles.row}>
        <Press
          label={t('interactionDetail.shareLocationButton')}
          onPress={onShareLocation}
          style={[styles.pin, { backgroundColor: palette.glass }, surfaceStyle(palette)]}
        >
          <Icon d={icons.pin} color={palette.red.accent} size={22} />
        </Press>
        <AInput
          multiline
          hintOnOneLine
          value={text}
          onChangeText={change}
          onFocus={onFocus}
          placeholder={t('reseau.interactionMessagePlaceholder')}
          aria-label={t('reseau.interactionMessagePlaceholder')}
          style={[styles.input, { backgroundColor: palette.white, borderColor: palette.border }]}
        />
        <Press
          label={t('reseau.interactionSendButton')}
          disabled={isOff}
          aria-busy={busy}
          onPress={() => onSend(text.trim())}
          style={[styles.send, { backgroundColor: palette.inkButton.bg, opacity: isOff ? 0.45 : 1 }]}
        >
          <AText w={600} size="message" style={{ color: palette.inkButton.fg }}>
            {busy ? '…' : t('reseau.interactionSendButton')}
          </AText>
        </Press>
      </View>
    </BottomBar>
  );
}

/** What was typed on while the message was on its way is the beginning of the next one. */
const without = (sent: string, text: string): string =>
  text.trimStart().startsWith(sent) ? text.trimStart().slice(sent.length).trimStart() : text;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  pin: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    maxHeight: 130,
    borderRadius: 24,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    paddingVertical: 12,
    fontSize: textSize.body,
    textAlignVertical: 'top',
  },
  send: {
    height: 48,
    minWidth: 76,
    borderRadius: 24,
    paddingHorizontal: 14,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

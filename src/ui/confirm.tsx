import { createContext, type ReactNode, useContext, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HeroButton } from './buttons';
import { DialogFrame, DialogTitle } from './dialogs';
import { Glyph, type GlyphName } from './glyph';
import { Press } from './press';
import { RefundRule, type RefundRuleTexts } from './RefundRule';
import { AText } from './text';
import { LightTheme, useAube } from './theme';
import { swatch, textSize } from './tokens';

export interface ConfirmRequest {
  icon?: GlyphName;
  tone?: 'danger' | 'success' | 'neutral';
  title: string;
  message?: string;
  /** What a yes may cost, under the message. */
  rules?: readonly RefundRuleTexts[];
  confirmLabel: string;
  /** Without it the dialog is an alert with a single button. */
  cancelLabel?: string;
  /** Closed by its button alone; until then every other request is answered with no. */
  mustBeRead?: boolean;
}

type Confirm = (request: ConfirmRequest) => Promise<boolean>;

const ConfirmContext = createContext<Confirm | null>(null);

/** Asks the user and gives the answer; also serves as the app's alert box. */
export function useSorimoConfirm(): Confirm {
  const confirm = useContext(ConfirmContext);
  if (!confirm) {
    throw new Error("useSorimoConfirm doit etre utilise a l'interieur de SorimoConfirmProvider.");
  }
  return confirm;
}

/** Holds the app's one confirm dialog. It stands outside the theme provider: the dialog is light in every theme. */
export function SorimoConfirmProvider({ children }: { children: ReactNode }) {
  const [request, setRequest] = useState<ConfirmRequest | null>(null);
  const [visible, setVisible] = useState(false);
  const pending = useRef<{ resolve: (answer: boolean) => void; mustBeRead?: boolean }>(null);

  const answer = (confirmed: boolean) => {
    setVisible(false);
    pending.current?.resolve(confirmed);
    pending.current = null;
  };

  const confirm: Confirm = (next) =>
    new Promise((resolve) => {
      if (pending.current?.mustBeRead) return resolve(false);
      // A request that this one replaces was not confirmed; its screen still waits for an answer.
      answer(false);
      pending.current = { resolve, mustBeRead: next.mustBeRead };
      setRequest(next);
      setVisible(true);
    });

  return (
    <ConfirmContext value={confirm}>
      {children}
      <LightTheme>
        <DialogFrame visible={visible} onBack={() => !request?.mustBeRead && answer(false)} maxWidth={340}>
          {request && <ConfirmPanel request={request} onAnswer={answer} />}
        </DialogFrame>
      </LightTheme>
    </ConfirmContext>
  );
}

const DANGER = swatch.red[1];

const tones = {
  danger: { tile: '#FDE7E1', icon: DANGER },
  success: { tile: '#DDF4E9', icon: '#0F6E56' },
  neutral: { tile: '#EEF0EA', icon: '#4F625B' },
};

interface ConfirmPanelProps {
  request: ConfirmRequest;
  onAnswer: (confirmed: boolean) => void;
}

function ConfirmPanel({ request, onAnswer }: ConfirmPanelProps) {
  const { palette } = useAube();
  const {
    icon = 'help-circle-outline',
    tone = 'neutral',
    title,
    message,
    rules = [],
    confirmLabel,
    cancelLabel,
  } = request;
  return (
    <>
      <View style={[styles.tile, { backgroundColor: tones[tone].tile }]}>
        <Glyph name={icon} size={30} color={tones[tone].icon} />
      </View>
      <DialogTitle>{title}</DialogTitle>
      {message ? <AText style={[styles.message, { color: palette.muted }]}>{message}</AText> : null}
      {rules.length > 0 && (
        <View style={styles.rules}>
          {rules.map((rule, index) => (
            <RefundRule key={index} {...rule} />
          ))}
        </View>
      )}
      {tone === 'danger' ? (
        <Press label={confirmLabel} onPress={() => onAnswer(true)} style={[styles.confirm, styles.danger]}>
          <AText w={600} style={styles.dangerLabel}>
            {confirmLabel}
          </AText>
        </Press>
      ) : (
        <HeroButton label={confirmLabel} onPress={() => onAnswer(true)} style={styles.confirm} />
      )}
      {cancelLabel ? (
        <Press label={cancelLabel} onPress={() => onAnswer(false)} style={styles.cancel}>
          <AText w={600} size="body" style={{ color: palette.muted }}>
            {cancelLabel}
          </AText>
        </Press>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  tile: { width: 60, height: 60, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  message: { fontSize: textSize.message, lineHeight: 22, textAlign: 'center', marginTop: 10 },
  rules: { alignSelf: 'stretch', marginTop: 6 },
  confirm: { alignSelf: 'stretch', marginTop: 22 },
  danger: {
    minHeight: 58,
    borderRadius: 29,
    paddingHorizontal: 20,
    paddingVertical: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: DANGER,
  },
  dangerLabel: { fontSize: textSize.lead, color: '#FFFFFF', textAlign: 'center' },
  cancel: { minHeight: 48, marginTop: 6, paddingHorizontal: 20, justifyContent: 'center' },
});

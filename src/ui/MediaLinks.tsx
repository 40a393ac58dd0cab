import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import {
  type ArticleExternalContent,
  EXTERNAL_CONTENT_TYPES,
  type ExternalContentType,
} from '@/services/catalogue/articleLinks';
import { HeroButton, OutlineButton } from './buttons';
import { Field } from './fields';
import { Icon } from './icon';
import { icons } from './icons';
import { mediaLook, mediaTextKey } from './mediaTypes';
import { Press } from './press';
import { Pill } from './tags';
import { AText } from './text';
import { useAube } from './theme';
import { useSubmission } from './useSubmission';

interface MediaLinksProps {
  links: readonly ArticleExternalContent[];
  /** Both write at once. */
  onAdd: (url: string, type: ExternalContentType) => Promise<void>;
  onRemove: (linkId: string) => void;
  /** The kind chosen for the link before, on another article. */
  firstType?: ExternalContentType;
  onType?: (type: ExternalContentType) => void;
}

/** An article's links to videos, photos and posts. */
export function MediaLinks({ links, onAdd, onRemove, firstType = 'VIDEO', onType }: MediaLinksProps) {
  const { t } = useTranslation();
  const [adding, setAdding] = useState(false);
  const [type, setType] = useState(firstType);
  return (
    <View style={{ gap: 10 }}>
      {links.map((link) => (
        <LinkLine key={link.id} link={link} onRemove={() => onRemove(link.id)} />
      ))}
      {adding ? (
        <LinkForm
          type={type}
          onType={(chosen) => {
            setType(chosen);
            onType?.(chosen);
          }}
          onAdd={(url) => onAdd(url, type)}
          onClose={() => setAdding(false)}
        />
      ) : (
        <OutlineButton label={`+ ${t('article.addExternalContentLink')}`} onPress={() => setAdding(true)} />
      )}
    </View>
  );
}

function LinkLine({ link, onRemove }: { link: ArticleExternalContent; onRemove: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const look = mediaLook(link.contentType);
  const key = mediaTextKey(link.contentType);
  return (
    <View style={styles.line}>
      <View style={[styles.tile, { backgroundColor: look.bg }]}>
        <Icon d={look.icon} color={look.tx} size={20} />
      </View>
      <View style={{ flex: 1 }}>
        <AText w={600} size="small" style={{ letterSpacing: 0.8, color: palette.muted }}>
          {(key ? t(key) : `article.externalContentType.${link.contentType}`).toUpperCase()}
        </AText>
        <AText numberOfLines={1} size="message">
          {link.url}
        </AText>
      </View>
      <Press label={`${t('common.delete')} ${link.url}`} onPress={onRemove} hitSlop={12}>
        <Icon d={icons.close} color={palette.muted} size={18} stroke={2} />
      </Press>
    </View>
  );
}

interface LinkFormProps {
  type: ExternalContentType;
  onType: (type: ExternalContentType) => void;
  onAdd: (url: string) => Promise<void>;
  onClose: () => void;
}

function LinkForm({ type, onType, onAdd, onClose }: LinkFormProps) {
  const { t } = useTranslation();
  const [url, setUrl] = useState('');
  const { busy, error, submit } = useSubmission();
  const add = () => submit(() => onAdd(url.trim()).then(onClose));
  return (
    <View>
      <View style={styles.types}>
        {EXTERNAL_CONTENT_TYPES.map((choice) => (
          <Pill
            key={choice}
            label={t(`article.externalContentType.${choice}`)}
            selected={choice === type}
            onPress={() => onType(choice)}
          />
        ))}
      </View>
      <Field
        autoFocus
        label="URL"
        placeholder="https://..."
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType="url"
        value={url}
        onChangeText={setUrl}
        error={error}
      />
      <View style={styles.buttons}>
        <OutlineButton label={t('common.cancel')} onPress={onClose} disabled={busy} style={{ flex: 1 }} />
        <HeroButton
          label={t('common.add')}
          onPress={add}
          disabled={url.trim() === ''}
          loading={busy}
          style={{ flex: 1, minHeight: 54 }}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tile: { width: 40, height: 40, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  buttons: { flexDirection: 'row', gap: 10, marginTop: 14 },
});

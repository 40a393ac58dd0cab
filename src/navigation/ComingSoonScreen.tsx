import { useRoute } from '@react-navigation/native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubeHeader } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';
import { ComingSoon } from './ComingSoon';
import type { RouteName } from './params';
import { routes } from './routes';

/** Stands in for each screen that is not built yet. */
export function ComingSoonScreen() {
  const { language } = useTranslation();
  const name = useRoute().name as RouteName;
  const route = routes[name];
  return (
    <AubeScreen>
      <AubeHeader title={'fr' in route ? route[language] : name} screen={name} />
      <ComingSoon />
    </AubeScreen>
  );
}

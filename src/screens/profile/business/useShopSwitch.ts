/*
 * Switches the online shop to the opposite of what the given record says. A refusal by the server
 * is thrown inside submit, so neither the local status nor the reload follows it.
 */
import { activateBoutique, deactivateBoutique } from '@/api/shop';
import type { BusinessRow } from '@/db/rows';
import { setBoutiqueStatus } from '@/services/accounts/businesses';
import { useSubmission } from '@/ui/useSubmission';

/** Opens or closes the online shop: the server first, then the phone's own copy. `opened`: what follows an opening. */
export function useShopSwitch(business: BusinessRow, reload: () => Promise<void>, opened: () => void) {
  const { busy, error, submit } = useSubmission();
  const toggle = () =>
    submit(async () => {
      const { id, boutique_active, boutique_slug } = business;
      if (boutique_active) {
        const reply = await deactivateBoutique(id);
        if (!reply.success) throw new Error(reply.errorMessage ?? 'Erreur.');
        await setBoutiqueStatus(id, false, boutique_slug);
      } else {
        const reply = await activateBoutique(id);
        if (!reply.success) throw new Error(reply.errorMessage ?? 'Erreur.');
        // A slug in the server's reply goes before the stored one, which stays when the reply has
        // none.
        await setBoutiqueStatus(id, true, reply.data?.slug ?? boutique_slug);
        opened();
      }
      await reload();
    });
  return { busy, error, toggle };
}

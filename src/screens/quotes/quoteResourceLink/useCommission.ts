import { useState } from 'react';
import {
  type CommissionProgram,
  createCommissionProgramLink,
  getMyCommissionPrograms,
} from '@/api/commissions';
import { showAnswer, useLatestAnswer } from '@/ui/showAnswer';

interface Commission {
  commissionProgramId: string;
  commissionLinkToken: string;
  rate: string;
}

/** 0.1 is "10.0", in both languages. */
export const formatCommissionRate = (rate: number): string => (rate * 100).toFixed(1);

async function findPrograms(businessId: string, supplierBusinessId: string): Promise<CommissionProgram[]> {
  const { data } = await getMyCommissionPrograms(businessId);
  return (data?.programs ?? []).filter(
    (program) => program.business_id === supplierBusinessId && program.status === 'ACTIVE',
  );
}

/** A supplier's program by which the business earns on the goods that it recommends: looked for, then chosen or left. */
export function useCommission(businessId: string) {
  const [isLooking, setLooking] = useState(false);
  /** To choose from; null when there is nothing to be chosen. */
  const [programs, setPrograms] = useState<CommissionProgram[] | null>(null);
  const [commission, setCommission] = useState<Commission | null>(null);
  const showLink = useLatestAnswer();
  const close = () => setPrograms(null);
  return {
    isLooking,
    programs,
    commission,
    lookFor: (supplierBusinessId: string) => {
      setCommission(null);
      setLooking(true);
      const settle = (found: CommissionProgram[]) => {
        setPrograms(found.length > 0 ? found : null);
        setLooking(false);
      };
      showAnswer(findPrograms(businessId, supplierBusinessId), settle, () => settle([]));
    },
    choose: (
      program: CommissionProgram | undefined,
      goods?: readonly { supplierArticleId: string; quantity: number }[],
    ) => {
      // Whoever has no patience with the link goes on without: it must not turn up with the next supplier.
      if (!program || !goods) return void showLink(Promise.resolve(), close);
      const items = goods.map(({ supplierArticleId: articleId, quantity }) => ({ articleId, quantity }));
      showLink(
        createCommissionProgramLink(program.id, items, businessId),
        ({ success, data }) => {
          if (success && data) {
            setCommission({
              commissionProgramId: program.id,
              commissionLinkToken: data.linkToken,
              rate: formatCommissionRate(Number(program.commission_rate)),
            });
          }
          close();
        },
        close,
      );
    },
    forget: () => {
      setPrograms(null);
      setCommission(null);
    },
  };
}

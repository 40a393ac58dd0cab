import { randomUUID } from 'node:crypto';
import type { PedigreeNode } from '@/api/kingdom';
import { addRecord, plantTree } from '@/screens/kingdom/monPedigree/pedigreeTree';
import { drawnPart } from '@/screens/kingdom/monPedigree/treeWindow';
import type { MakeMeasure } from '../run';

const MEMBERS = 10_000;
const WINDOW = { width: 350, height: 340 };

const reply = (): string => {
  const shown = { photoUri: null, isActive: true, sourceType: 'USER', commissionGenerated: 0 } as const;
  const node: PedigreeNode = {
    ...shown,
    displayName: 'Awa Mensah',
    salesGenerated: null,
    isCertified: false,
    children: Array.from({ length: MEMBERS }, (_, number) => ({
      ...shown,
      identityId: randomUUID(),
      name: `Koffi Membre ${number}`,
      godchildCount: number % 5,
    })),
  };
  return JSON.stringify(node);
};

/** From the reply to what the window draws of it, beside reading the reply alone. */
const measure: MakeMeasure = () => {
  const text = reply();
  return {
    name: `The tree of a sponsor of ${MEMBERS} people`,
    app: async () => {
      const view = { ...WINDOW, pan: { x: 0, y: 0 } };
      const { places, origin } = addRecord(plantTree('awa'), 'awa', JSON.parse(text), view);
      return drawnPart(places, { x: -origin.x, y: -origin.y, ...WINDOW });
    },
    bare: () => JSON.parse(text),
  };
};

export default measure;

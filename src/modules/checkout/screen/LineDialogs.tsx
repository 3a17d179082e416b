import type { ReactElement } from 'react';
import { DiscountDialog } from '../ringing-up/discount/DiscountDialog';
import { HalfHalfDialog } from '../ringing-up/half-half/HalfHalfDialog';
import { ModifierDialog } from '../ringing-up/modifiers/ModifierDialog';
import { NoteDialog } from '../ringing-up/notes/NoteDialog';
import { buildHalfHalfProduct } from '../sale/lines/halfHalf';
import { useLineStore } from '../sale/lines/lineStore';
import { taxBucketsByRate } from '../sale/lines/lines';
import { closeDialog, type LineDialog, setSale } from '../sale/steps/saleStore';
import { addProduct, withTaxClass } from './productActions';

const endHalfHalf = () => setSale({ dialog: null, halfHalfMode: false });

/** The return type makes the compiler ask for a dialog that is drawn nowhere. */
export function LineDialogs({ dialog }: { dialog: LineDialog }): ReactElement {
  const cart = useLineStore();

  switch (dialog.kind) {
    case 'modifiers':
      return (
        <ModifierDialog
          productName={dialog.product.name}
          productPrice={dialog.product.price}
          groups={dialog.product.modifierGroups ?? []}
          onCancel={closeDialog}
          onConfirm={(modifiers) => {
            addProduct(dialog.product, modifiers);
            closeDialog();
          }}
        />
      );
    case 'halfHalf':
      return (
        <HalfHalfDialog
          base={withTaxClass(dialog.base)}
          candidates={dialog.candidates.map(withTaxClass)}
          onCancel={endHalfHalf}
          onConfirm={(parts) => {
            cart.addHalfHalf(buildHalfHalfProduct(parts));
            endHalfHalf();
          }}
        />
      );
    case 'productNote':
      return (
        <NoteDialog
          initial=""
          onCancel={closeDialog}
          onConfirm={(note) => {
            addProduct(dialog.product, [], note.trim() ? note : undefined);
            closeDialog();
          }}
        />
      );
    case 'lineNote':
      return (
        <NoteDialog
          initial={cart.lines.find((line) => line.id === dialog.lineId)?.note ?? ''}
          onCancel={closeDialog}
          onConfirm={(note) => {
            cart.setLineNote(dialog.lineId, note);
            closeDialog();
          }}
        />
      );
    case 'discount':
      return (
        <DiscountDialog
          buckets={taxBucketsByRate(cart.lines)}
          onCancel={closeDialog}
          onApply={(draft) => {
            cart.setDiscount(draft);
            closeDialog();
          }}
        />
      );
  }
}

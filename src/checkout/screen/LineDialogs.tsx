import { DiscountDialog } from '../discount/DiscountDialog';
import { HalfHalfDialog } from '../half-half/HalfHalfDialog';
import { buildHalfHalfProduct } from '../half-half/halfHalf';
import { useLineStore } from '../lines/lineStore';
import { taxBucketsByRate } from '../lines/lines';
import { ModifierDialog } from '../modifiers/ModifierDialog';
import { NoteDialog } from '../notes/NoteDialog';
import { type CheckoutDialog, closeDialog, setSale } from '../sale/saleStore';
import { addProduct, withTaxClass } from './productActions';

const endHalfHalf = () => setSale({ dialog: null, halfHalfMode: false });

/** The dialogs that change only the lines. */
export function LineDialogs({ dialog }: { dialog: CheckoutDialog }) {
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
    default:
      return null;
  }
}

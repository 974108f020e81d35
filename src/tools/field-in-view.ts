/** A keyboard that opens takes half of the screen: the field with the cursor comes into view above it. */
export function keepFieldInView(): void {
  addEventListener('resize', () => {
    const field = document.activeElement;
    if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' });
  });
}

/** How much each network address has of something. */
export class Tally {
  private readonly amounts = new Map<string, number>();

  of(sender: string): number {
    return this.amounts.get(sender) ?? 0;
  }

  /** Returns the new amount. */
  add(sender: string, more: number): number {
    const amount = this.of(sender) + more;
    if (amount) this.amounts.set(sender, amount);
    else this.amounts.delete(sender);
    return amount;
  }
}

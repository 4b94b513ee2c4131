/** The digit that has to follow these. From the right, their weights run from 2 to `highestWeight`, repeatedly. */
function checkDigit(digits: string, highestWeight: number): number {
  let sum = 0;
  for (let place = 0; place < digits.length; place++) {
    const fromRight = digits.length - 1 - place;
    sum += Number(digits[place]) * (2 + (fromRight % (highestWeight - 1)));
  }
  const rest = sum % 11;
  return rest < 2 ? 0 : 11 - rest;
}

function endsInCheckDigits(digits: string, highestWeight: number): boolean {
  return [2, 1].every((left) => {
    const place = digits.length - left;
    return Number(digits[place]) === checkDigit(digits.slice(0, place), highestWeight);
  });
}

/** Whether a text is a valid CPF (a person's taxpayer number), with or without its punctuation. */
export function isCpf(text: string): boolean {
  const digits = text.replace(/\D/g, '');
  return digits.length === 11 && !/^(\d)\1+$/.test(digits) && endsInCheckDigits(digits, 11);
}

/**
 * Whether a text has the length and the check digits of a CNPJ (a company's taxpayer number), with or without its
 * punctuation. Fourteen zeros pass.
 */
export function isCnpj(text: string): boolean {
  const digits = text.replace(/\D/g, '');
  return digits.length === 14 && endsInCheckDigits(digits, 9);
}

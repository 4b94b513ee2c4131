const LEADING_ZEROS = /^\D*0+/;

/**
 * The country code 55 before a complete phone number. In "(55) 9…" it is an area code, and the number has one digit
 * too many.
 */
const COUNTRY_CODE = /^(?!\(55\) 9)\D*55\D*0?(?=(?:\D*\d){10,11}\D*$)/;

/**
 * Phone numbers and dates come from other apps and from the browser in longer or other forms than the field's
 * mask, which would cut off their last digits.
 */
export function inFormOf(layout: string, text: string): string {
  if (layout.startsWith('(00)')) return text.replace(LEADING_ZEROS, '').replace(COUNTRY_CODE, '');
  if (layout === '00/00/0000') return text.replace(/^\s*(\d{4})-(\d\d)-(\d\d)\s*$/, '$3/$2/$1');
  if (layout === '00/00') return text.replace(/^\s*(\d\d)\s*\/\s*20(\d\d)\s*$/, '$1/$2');
  return text;
}

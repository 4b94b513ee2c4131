/** Imported with the attribute `loader: 'text'`. */
declare module '*.svg' {
  const drawing: string;
  export default drawing;
}

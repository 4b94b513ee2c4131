import appsDrawing from 'ionicons/svg/apps.svg' with { loader: 'text' };
import arrowDownDrawing from 'ionicons/svg/arrow-down.svg' with { loader: 'text' };
import cartDrawing from 'ionicons/svg/cart.svg' with { loader: 'text' };
import chevronDownDrawing from 'ionicons/svg/chevron-down.svg' with { loader: 'text' };
import closeDrawing from 'ionicons/svg/close.svg' with { loader: 'text' };
import homeDrawing from 'ionicons/svg/home.svg' with { loader: 'text' };
import locationDrawing from 'ionicons/svg/location.svg' with { loader: 'text' };
import logInOutlineDrawing from 'ionicons/svg/log-in-outline.svg' with { loader: 'text' };
import personCircleOutlineDrawing from 'ionicons/svg/person-circle-outline.svg' with { loader: 'text' };
import searchDrawing from 'ionicons/svg/search.svg' with { loader: 'text' };

/** A drawing in the form in which `ionicons/icons` has them. */
const icon = (drawing: string) => `data:image/svg+xml;utf8,${drawing}`;

// The icons of the first screen. `ionicons/icons` is one module, which would bring those of every screen along.
export const apps = icon(appsDrawing);
export const arrowDown = icon(arrowDownDrawing);
export const cart = icon(cartDrawing);
export const chevronDown = icon(chevronDownDrawing);
export const close = icon(closeDrawing);
export const home = icon(homeDrawing);
export const location = icon(locationDrawing);
export const logInOutline = icon(logInOutlineDrawing);
export const personCircleOutline = icon(personCircleOutlineDrawing);
export const search = icon(searchDrawing);

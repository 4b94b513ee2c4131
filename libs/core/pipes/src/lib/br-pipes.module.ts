import { NgModule } from '@angular/core';
import { BrPhonePipe } from './br-phone.pipe';
import { BrPostalCodePipe } from './br-postal-code.pipe';
import { BrTaxvatPipe } from './br-taxvat.pipe';

const BR_PIPES = [BrPhonePipe, BrPostalCodePipe, BrTaxvatPipe];

/** The pipes as one import. This app doesn't use it. */
@NgModule({ imports: BR_PIPES, exports: BR_PIPES })
export class BrPipesModule {}

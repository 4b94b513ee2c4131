/*
 * Adds to the shared ERP form one section with two ways to reach Flex, an API with a spare
 * endpoint and an FTP server, each with its own login. The other fields set how data is exchanged
 * and what happens on errors. Unlike the other ERP models, this one extends `ERPIntegrationModel`
 * directly.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ERPIntegrationModel, erpSections, ID_AND_NAME } from './ERPIntegraton.model';

const FLEX = 'Flex - Configurações';
const flex = inputs({ displayGroup: FLEX });

/** How the server reaches Flex, a retail ERP: by its API and by files. */
export class FlexModel extends ERPIntegrationModel {
  static override readonly type = 'Flex';
  /**
   * Needed because the class skips `ERPKindModel`: without this line the list would inherit the
   * parent's columns for description and active state.
   */
  static override readonly smartTableOptions = ID_AND_NAME;
  static override readonly formSections = () => erpSections(FLEX);

  @flex.text('Endpoint') @Attribute() endpoint?: string;
  @flex.text('Endpoint reserva') @Attribute() endpoint_fallback?: string;
  @flex.login('Username') @Attribute() username?: string;
  @flex.secret('Senha') @Attribute() password?: string;
  @flex.text('FTP Host') @Attribute() ftp_host?: string;
  @flex.text('FTP Port') @Attribute() ftp_port?: string;
  @flex.login('FTP User') @Attribute() ftp_user?: string;
  @flex.secret('FTP Password') @Attribute() ftp_password?: string;
  @flex.text('Tipo Cliente') @Attribute() tipo_cliente?: string;
  @flex.text('Tipo Pagamento') @Attribute() tipo_pagamento?: string;
  @flex.text('Block Ecommerce Field Name') @Attribute() block_ecommerce_field_name?: string;
  @flex.text('Bypass Stock field Name') @Attribute() bypass_stock_field_name?: string;
  @flex.text('Force Create TXT') @Attribute() force_create_txt?: string;

  /**
   * The keys are the values kept and the texts are only shown: choosing "LAYOUT BASICO" gives
   * `NEW_LAYOUT`.
   */
  @flex.choice('TXT Layout Type', { NEW_LAYOUT: 'LAYOUT BASICO', OLD_LAYOUT: 'LAYOUT COMPLETO' })
  @Attribute()
  txt_layout_type?: 'NEW_LAYOUT' | 'OLD_LAYOUT' | null;

  @flex.text('Product Barcode For Delivery') @Attribute() product_barcode_for_delivery?: string;
  @flex.flag('Pausar a integração nos erros?', { value: true }) @Attribute() pause_on_errors?: boolean;

  /**
   * The 900 is a placeholder, a hint in the empty input and not a value, so a field left blank
   * doesn't hold 900.
   */
  @flex.count('Tempo de pausa quando acontecer erros', { inputType: 'number', placeholder: '900' })
  @Attribute()
  server_sleep_time?: string;
}

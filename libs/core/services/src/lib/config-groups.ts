/** The server's settings by group. Each key may be missing; readers have their own defaults. */
export interface ConfigGroups {
  store_manager_config: Partial<StoreManagerConfig>;
  cms_core: Partial<CmsCoreConfig>;
  analytics_core: Partial<AnalyticsCoreConfig>;
}

interface StoreManagerConfig {
  app_version: string;
  app_url_android: string;
  app_url_ios: string;
  staff_app_version: string;
  /** The id of the user group for each kind of staff work. */
  collector_groups: string;
  packing_groups: string;
  delivery_groups: string;
  pickup_groups: string;
  packing_location: string;
  allow_pick_collect: boolean;
  allow_pick_packing: boolean;
  allow_pick_deliver: boolean;
  allow_order_changes: boolean;
  force_barcode_scan: boolean;
  variable_tag_type: string;
  variable_tag_spacer: string;
  variable_tag_precision: number | string;
  picture_mandatory: boolean;
  minimum_stock_to_sell: number | string;
  min_price_value: number | string;
  max_price_value: number | string;
  placeholder_img_url: string;
  listing_layout: string;
  block_post_code: boolean;
  no_delivery_msg: string;
  no_pickup_msg: string;
  new_warehouse_msg: string;
  warehouse_change_msg: string;
  legal_disclaimer: string;
  inventory_disclaimer: string;
  origin_app: string;
  default_gateway: string;
  company_registration: boolean;
  privacy_police_url: string;
  app_rules_url: string;
}

interface CmsCoreConfig {
  site_title: string;
  site_title_separator: string;
  site_title_placeholder: string;
  favicon: string;
  default_logo: string;
  default_logo_dark: string;
  default_logo_large: string;
  default_logo_dark_large: string;
  google_maps_api_key: string;
  /** The welcome slides as JSON text. */
  custom_onboarding: string;
}

interface AnalyticsCoreConfig {
  ga_tracking_id: string;
  ga_tag_id: string;
  ga_conversion_id: string;
  /** Pixel ids, separated by commas. */
  facebook_pixel: string;
  clear_sale_app: string;
  disable_firebase: boolean;
}

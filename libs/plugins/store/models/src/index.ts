// The records without the services, which import the data store: what is loaded together with the data
// store (its table of models, and the libraries that extend these records) imports them from here.
export * from '../../src/lib/data/models/catalog-models';
export * from '../../src/lib/data/models/order-models';

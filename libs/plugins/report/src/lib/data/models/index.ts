export { ReportModel } from './Report.model';

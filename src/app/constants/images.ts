export enum ImageType {
  NewsImage = 0,
  CompanyImage = 1,
  CompanyImageNew = 2,
}

const NAMESPACE = 'http://schemas.openxmlformats.org';
const PACKAGE = `${NAMESPACE}/package/2006`;
const RELATIONSHIPS = `${NAMESPACE}/officeDocument/2006/relationships`;
const CONTENT_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

export const SPREADSHEET_NAMESPACE = `${NAMESPACE}/spreadsheetml/2006/main`;
export const SHEET_FILE = 'xl/worksheets/sheet1.xml';

/** Styles of cells, by their place in the list of formats below. */
export const CellStyle = { Plain: 0, Bold: 1 } as const;

/** The parts of a spreadsheet file that are the same for every table. */
export const workbookFrame: Readonly<Record<string, string>> = {
  '[Content_Types].xml': `
    <Types xmlns="${PACKAGE}/content-types">
      <Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
      <Override PartName="/xl/workbook.xml" ContentType="${CONTENT_TYPE}.sheet.main+xml"/>
      <Override PartName="/xl/styles.xml" ContentType="${CONTENT_TYPE}.styles+xml"/>
      <Override PartName="/${SHEET_FILE}" ContentType="${CONTENT_TYPE}.worksheet+xml"/>
    </Types>`,
  '_rels/.rels': `
    <Relationships xmlns="${PACKAGE}/relationships">
      <Relationship Id="rId1" Type="${RELATIONSHIPS}/officeDocument" Target="xl/workbook.xml"/>
    </Relationships>`,
  'xl/workbook.xml': `
    <workbook xmlns="${SPREADSHEET_NAMESPACE}" xmlns:r="${RELATIONSHIPS}">
      <sheets><sheet name="Sheet1" sheetId="1" r:id="rId1"/></sheets>
    </workbook>`,
  'xl/_rels/workbook.xml.rels': `
    <Relationships xmlns="${PACKAGE}/relationships">
      <Relationship Id="rId1" Type="${RELATIONSHIPS}/worksheet" Target="worksheets/sheet1.xml"/>
      <Relationship Id="rId2" Type="${RELATIONSHIPS}/styles" Target="styles.xml"/>
    </Relationships>`,
  'xl/styles.xml': `
    <styleSheet xmlns="${SPREADSHEET_NAMESPACE}">
      <fonts count="2">
        <font><sz val="11"/><name val="Calibri"/></font>
        <font><b/><sz val="11"/><name val="Calibri"/></font>
      </fonts>
      <fills count="2">
        <fill><patternFill patternType="none"/></fill>
        <fill><patternFill patternType="gray125"/></fill>
      </fills>
      <borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders>
      <cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>
      <cellXfs count="2">
        <xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>
        <xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/>
      </cellXfs>
    </styleSheet>`,
};

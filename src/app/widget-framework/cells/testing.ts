/*
 * Stands in for the grid in tests of cells: it makes up parameters, creates the component, hands
 * them over and draws it once.
 */
import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { CellParams } from './cell-params';

/** The parameters that a grid would give. */
export function cellParams<Row, Value>(params: object): CellParams<Row, Value> {
  // The given parameters come last, so a test can replace the empty context or the element.
  return { context: {}, eGridCell: document.createElement('div'), ...params } as unknown as CellParams<Row, Value>;
}

/** Creates a cell as the grid does. */
export function drawCell<Cell extends object>(cell: Type<Cell>, params: object): ComponentFixture<Cell> {
  const fixture = TestBed.createComponent(cell);
  // Must run before the first change detection, because templates read what it sets. A component
  // without this method is drawn all the same.
  (fixture.componentInstance as { agInit?: (params: object) => void }).agInit?.(cellParams(params));
  fixture.detectChanges();
  return fixture;
}

export function textOf({ nativeElement }: ComponentFixture<unknown>): string {
  // Runs of white space become one space, so expected texts don't depend on how a template is
  // indented.
  return (nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim();
}

/** What a window begins with. A tick box can't take the focus itself: the input inside does. */
export const INITIAL_FOCUS = '[cdkFocusInitial]:not(mat-checkbox), mat-checkbox[cdkFocusInitial] input';

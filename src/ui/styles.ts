// Imported before any component, so that a component's own rules come later and win.
import './base.css';
import './controls.css';
import './Dialog.css';
import './Keypad.css';

import './SearchBox.css';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useTranslator } from '../../core/i18n/translator';
import { useRailStore } from '../../core/navigation/railStore';
import { SearchIcon } from '../../ui/icons';

/** The product search. On narrow screens it is only a button until it is needed. */
export function SearchBox() {
  const t = useTranslator();
  const search = useRailStore((store) => store.search);
  const setSearch = useRailStore((store) => store.setSearch);
  const [isExpanded, setIsExpanded] = useState(false);
  const fieldRef = useRef<HTMLInputElement>(null);
  const label = t('suite.searchPlaceholder');

  function toggle() {
    // A hidden field takes no focus, and phones bring up their keyboard only during the tap itself.
    flushSync(() => setIsExpanded(!isExpanded));
    if (!isExpanded) fieldRef.current?.focus();
  }

  return (
    <div className={isExpanded || search ? 'search-box open' : 'search-box'}>
      <button
        type="button"
        className="icon-btn"
        data-testid="kasse-search-toggle"
        aria-label={label}
        title={label}
        // Leaving the field would collapse the box, and the click would open it again.
        onMouseDown={(event) => event.preventDefault()}
        onClick={toggle}
      >
        <SearchIcon />
      </button>
      <input
        ref={fieldRef}
        type="search"
        data-testid="kasse-search"
        autoComplete="off"
        aria-label={label}
        placeholder={label}
        value={search}
        onChange={(event) => setSearch(event.target.value)}
        onBlur={() => {
          if (!search) setIsExpanded(false);
        }}
      />
    </div>
  );
}

/*
 * Offers a drop-down list for choosing one option. `SelectDropdown` works out the selected option
 * and the rest, and gives the rest to `useSelectList`, whose props connect the face and the items
 * to one open state. `Popover` draws the face and `OptionLabel` is the default look of an option.
 * The choice itself is not stored here: it goes to `onChange`, and the face changes when the
 * caller passes the new selection.
 */
import { Analytics } from '@corvantile/corv-shared/common/analytics/analytics';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { type ComponentProps, type ComponentType, type ReactNode, useRef, useState } from 'react';
import { systemIcon } from '../images/addresses';
import { Icon } from '../images/icon';
import { cx } from '../theme/cx';
import { Tooltip, tooltipBoxRaised } from '../tooltip/tooltip';
import { useOutsideClick } from './use-outside-click';
import { useSelectList } from './use-select-list';
import styles from './select-dropdown.module.css';

export interface SelectOption {
  /**
   * Identifies the option and serves as its React key, so it must be unique in the list. It is
   * compared strictly: 1 and '1' are different options.
   */
  slug: string | number;
  name: string;
  isDisabled?: boolean;
  tooltipFn?: () => ReactNode;
}

type OptionView<Option> = ComponentType<Option & { isHighlighted?: boolean }>;

export interface SelectDropdownProps<Option extends SelectOption> {
  options: readonly Option[];
  selectedSlug?: Nullable<Option['slug']>;
  /** Wins over `selectedSlug`. */
  selectedOption?: Nullable<Option>;
  disabled?: boolean;
  onChange?: (option: Option) => void;
  /** Without it a choice is not reported. */
  analyticsFilterName?: string;
  analyticsWidgetName?: string;
  /**
   * `NoInfer` has the option type follow from the options alone, so the component must suit them
   * and cannot widen the type.
   */
  OptionComponent?: OptionView<NoInfer<Option>>;
  className?: string;
  faceClassName?: string;
  openClassName?: string;
  listClassName?: string;
}

/** Chooses one option of many. The list leaves out the one that the face shows. */
export function SelectDropdown<Option extends SelectOption>(props: SelectDropdownProps<Option>) {
  const { options, selectedSlug, selectedOption, analyticsFilterName, OptionComponent = OptionLabel } = props;
  // State keeps the slug of the first render, whatever is passed later, so the face can show that
  // the user has moved away from it.
  const [initialSlug] = useState(selectedSlug ?? selectedOption?.slug);
  const selected = selectedOption ?? options.find((option) => option.slug === selectedSlug);
  // With nothing selected the slug is undefined, and the list holds every option.
  const listed = options.filter((option) => option.slug !== selected?.slug);
  // Fewer than two options leave no real choice, so a list of one is disabled even when nothing is
  // selected.
  const isDisabled = props.disabled || options.length < 2;
  // Gets the list without the selected option, so the index given to `getItemProps` below must
  // count in `listed`, not in `options`.
  const list = useSelectList(listed, (option) => {
    props.onChange?.(option);
    if (analyticsFilterName) {
      Analytics.filters.filterUsed(String(option.slug), analyticsFilterName, props.analyticsWidgetName);
    }
  });
  // The list's own state may still say open when the control becomes disabled, so both are
  // checked.
  const isOpen = list.isOpen && !isDisabled;
  // Spans the face and the list, so a press on either does not count as outside.
  const ref = useRef<HTMLDivElement>(null);
  useOutsideClick(ref, list.close);

  return (
    <div ref={ref} className={cx(styles.select, props.className)}>
      <Popover
        {...list.faceProps}
        option={selected}
        OptionComponent={OptionComponent}
        isOpen={isOpen}
        isDisabled={isDisabled}
        isSelected={isDef(selected) && selected.slug !== initialSlug}
        className={props.faceClassName}
        openClassName={props.openClassName}
      />
      {isOpen && (
        <div {...list.listProps} className={cx(styles.list, props.listClassName)}>
          {listed.map((option, index) => (
            <Tooltip
              key={option.slug}
              tooltipFn={() => option.tooltipFn?.()}
              placement="left"
              className={tooltipBoxRaised}
            >
              <div {...list.getItemProps(option, index)} className={styles.option}>
                <OptionComponent {...option} />
              </div>
            </Tooltip>
          ))}
        </div>
      )}
    </div>
  );
}

export interface PopoverProps<Option extends SelectOption> extends ComponentProps<'button'> {
  option?: Nullable<Option>;
  OptionComponent?: OptionView<NoInfer<Option>>;
  isOpen?: boolean;
  isDisabled?: boolean;
  /** The user has moved away from the starting value. */
  isSelected?: boolean;
  openClassName?: string;
}

/** The closed face of a drop-down list. */
export function Popover<Option extends SelectOption>({
  option,
  OptionComponent = OptionLabel,
  isOpen = false,
  isDisabled = false,
  isSelected = false,
  openClassName,
  className,
  ...props
}: PopoverProps<Option>) {
  // The remaining `props` are spread last, so a `disabled` among them would win over `isDisabled`.
  // Without an option the face shows only its arrow.
  return (
    <button
      type="button"
      disabled={isDisabled}
      className={cx(
        styles.face,
        isSelected && styles.selected,
        isOpen && cx(styles.open, openClassName),
        className,
      )}
      {...props}
    >
      {option && <OptionComponent {...option} isHighlighted={isOpen || isSelected} />}
      <Icon src={systemIcon('down-arrow')} className={styles.arrow} />
    </button>
  );
}

export function OptionLabel({ name }: Pick<SelectOption, 'name'>) {
  return <span className="ellipsis">{name}</span>;
}

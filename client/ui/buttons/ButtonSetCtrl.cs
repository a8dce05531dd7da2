/*
 * Keeps the list of buttons and the one selected index, renders a row for each button and moves a
 * highlight to the selected row. Clicks and drags come in from the rows through OnClickButton and
 * OnDrag and end in SelectButton, which updates the records, shows the changed rows, starts the
 * slide and raises OnButtonSelect. The highlight has two movers: _SlideToSelected animates it
 * after a selection, and _PlaceSlide sets it after each layout unless _isSliding is true.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Ui.Buttons;

/// <summary>A set of buttons of which one is selected, such as a strip of tabs. Its highlight slides to the selected one.</summary>
public class ButtonSetCtrl : WidgetItemCtrl
{
    const int NothingSelected = -99;
    const double DragLength = 10;

    [Part] protected readonly DataListCtrl ButtonsList = null!;
    /// <summary>Slides beneath the selected button.</summary>
    [Part] protected readonly Control? SlideButton = null;

    /// <summary>
    /// Starts with the records of the options. A change swaps in a new record, so the caller's
    /// options stay as they were and a row shown again gets the current state.
    /// </summary>
    readonly List<ButtonSetButtonOptions> _buttons = [];
    int _selectedIndex = NothingSelected;
    TimeSpan _lastClickTime = TimeSpan.MinValue;
    /// <summary>
    /// The number of the latest slide; an older animation sees that it differs from its own and
    /// writes nothing more.
    /// </summary>
    int _lastTween;
    bool _isSliding;

    /// <summary>Raised after every selection.</summary>
    public event Action<int, ButtonSetButtonOptions>? OnButtonSelect;

    /// <summary>Raised after a click that counts; without options when each click selects the next button.</summary>
    public event Action<int, ButtonSetButtonOptions?>? OnButtonClick;

    protected ButtonSetOptions? SetOptionsShown => ((BaseComponent)this).GetOptions() as ButtonSetOptions;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is ButtonSetOptions own) _SetOptions(own);
    }

    /// <summary>The index of the selected button, -99 when there is none.</summary>
    public int GetSelectedIndex() => _selectedIndex;

    public virtual void SelectButton(string buttonId)
    {
        var index = _buttons.FindIndex(button => button.buttonId == buttonId);
        if (index >= 0) SelectButton(index);
    }

    public virtual void SelectButton(int index)
    {
        // Selecting the selected index again raises no event. NothingSelected passes, to clear the
        // selection.
        if (index == _selectedIndex || index != NothingSelected && (index < 0 || index >= _buttons.Count)) return;
        var previous = _selectedIndex;
        _selectedIndex = index;
        for (var i = 0; i < _buttons.Count; i++)
        {
            if (_buttons[i].selected != (i == index)) _buttons[i] = _buttons[i] with { selected = i == index };
        }
        // With no selection before, as after new options, the whole list is rendered; otherwise
        // two rows are enough.
        if (previous == NothingSelected)
        {
            _RenderButtons();
        }
        else
        {
            _ShowButton(previous);
            _ShowButton(index);
        }
        if (index == NothingSelected) return;
        Run(_SlideToSelected);
        OnButtonSelect?.Invoke(index, _buttons[index]);
    }

    /// <summary>Sets the badge of every button with this id.</summary>
    public virtual void UpdateTabBadge(string buttonId, int count)
    {
        for (var i = 0; i < _buttons.Count; i++)
        {
            if (_buttons[i].buttonId != buttonId) continue;
            _buttons[i] = _buttons[i] with { badgeCount = count };
            _RowAt(i)?.UpdateTabBadge(count);
        }
    }

    public virtual void DeActivatButton(int index)
    {
        // An index out of range throws here. The record keeps the state, so that showing the row
        // again doesn't enable it.
        _buttons[index] = _buttons[index] with { interactable = false };
        _RowAt(index)?.DeActivatButton();
    }

    public virtual void SetButtonState(int index, string state, bool value) => _RowAt(index)?.SetButtonState(state, value);

    internal void OnClickButton(ButtonSetButtonCtrl row)
    {
        var pause = SetOptionsShown?.mutliClickLockDuration ?? -1;
        // The check for MinValue comes before the subtraction, which would overflow with it. A
        // click dropped here doesn't prolong the lock.
        if (pause > 0 && _lastClickTime != TimeSpan.MinValue && Timeline.Now - _lastClickTime < TimeSpan.FromSeconds(pause)) return;
        _lastClickTime = Timeline.Now;
        if (SetOptionsShown is { toggleButtonMode: true })
        {
            // Of three buttons, index 2 is followed by (2 + 1) % 3 = 0.
            var next = _selectedIndex == NothingSelected ? 0 : (_selectedIndex + 1) % _buttons.Count;
            SelectButton(next);
            OnButtonClick?.Invoke(next, null);
            return;
        }
        var index = row.GetOptions()!.index;
        SelectButton(index);
        OnButtonClick?.Invoke(index, _buttons[index]);
    }

    /// <summary>Where each click selects the next button, a drag selects the one to the right or left.</summary>
    /// <returns>True when it was a drag and no click.</returns>
    internal bool OnDrag(double way)
    {
        if (SetOptionsShown is not { toggleButtonMode: true } || Math.Abs(way) <= DragLength) return false;
        // A way of 25 at index 0 gives 1. Past either end the selection stays, yet it was a drag
        // and the click is swallowed.
        var index = _selectedIndex + Math.Sign(way);
        if (index >= 0 && index < _buttons.Count) SelectButton(index);
        return true;
    }

    protected override void OnCreated()
    {
        if (SlideButton is null) return;
        SlideButton.IsVisible = false;
        ButtonsList.LayoutUpdated += (_, _) => _PlaceSlide();
    }

    protected ButtonSetButtonOptions? _ButtonAt(int index) => index >= 0 && index < _buttons.Count ? _buttons[index] : null;

    void _SetOptions(ButtonSetOptions options)
    {
        // Must come before SelectButton, which ignores an index that is selected already and
        // renders the whole list only from this state.
        _selectedIndex = NothingSelected;
        _buttons.Clear();
        _buttons.AddRange(options.buttons);
        // FindLastIndex gives -1 when no button is marked, and Max turns that into 0. Of several
        // marked ones the last wins.
        if (options.autoSelectDefault && _buttons.Count > 0)
            SelectButton(Math.Max(0, _buttons.FindLastIndex(button => button.selected)));
        else
            _RenderButtons();
    }

    void _RenderButtons()
    {
        if (SetOptionsShown is not { } options) return;
        // defferedRefresh defers every render, defferedInit only one that finds no rows in the
        // list.
        ButtonsList.RenderItems(new DataListOptions
        {
            itemsList = _buttons,
            componentTemplate = options.buttonTemplate,
            seperatorTemplate = options.seperatorTemplate,
            deffered = options.defferedRefresh || options.defferedInit && ButtonsList.GetInstances().Count == 0,
        });
    }

    void _ShowButton(int index)
    {
        if (_RowAt(index) is not { } row) return;
        row.SetOptions(new DataListItemOptions { item = _buttons[index], index = index, totalCount = _buttons.Count });
    }

    ButtonSetButtonCtrl? _RowAt(int index) => ButtonsList.GetInstance(index) as ButtonSetButtonCtrl;

    async Task _SlideToSelected()
    {
        if (SlideButton is null) return;
        var tween = ++_lastTween;
        // A hidden highlight has nowhere to slide from; _PlaceSlide puts it in place at once.
        _isSliding = SlideButton.IsVisible;
        await NextFrame();
        if (!_isSliding) return;
        if (_RowAt(_selectedIndex) is not { } row)
        {
            _isSliding = false; // it is made later
            return;
        }
        var (x, width) = (Pose.Of(SlideButton).Position.X, SlideButton.Width);
        await Animate(0.2, new SineEaseOut(), share =>
        {
            // Bounds are read at each step, so a layout that changes midway moves the goal. From 0
            // to 100, a share of 0.5 gives 50.
            if (tween == _lastTween) _Slide(x + (row.Bounds.X - x) * share, width + (row.Bounds.Width - width) * share);
        });
        if (tween == _lastTween) _isSliding = false;
    }

    /// <summary>The buttons have got their places, or others than before.</summary>
    void _PlaceSlide()
    {
        if (_isSliding) return;
        var row = _RowAt(_selectedIndex);
        SlideButton!.IsVisible = row is { IsVisible: true, Bounds.Width: > 0 };
        if (row is null) return;
        // A new Width causes another layout and so another call; the comparison ends that round.
        // An unset Width is NaN, which equals nothing, so the first call places the highlight.
        var isBeneath = SlideButton.Width == row.Bounds.Width && Pose.Of(SlideButton).Position.X == row.Bounds.X;
        if (!isBeneath) _Slide(row.Bounds.X, row.Bounds.Width);
    }

    void _Slide(double x, double width)
    {
        SlideButton!.Width = width;
        Pose.Of(SlideButton).Position = new Point(x, 0);
    }
}

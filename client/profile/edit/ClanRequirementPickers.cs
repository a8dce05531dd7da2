/*
 * Sets what a club asks of newcomers, through three pickers. Recruit mode and league each fill a
 * button set from an array and pass the value at the clicked index to EditProfileItemCtrl.Choose,
 * which only previews it until the editor's own button saves. The chips picker walks through a
 * list of amounts by index and has its own update button, which calls SubmitUpdate directly. All
 * three mark or start from what the player's club has now.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Edit;

public sealed record ClanRecruitTypeSelectionWidgetOptions : WidgetItemOptions;

/// <summary>Whom a club lets in: everybody, those it has accepted, or nobody.</summary>
public sealed class ClanRecruitTypeSelectionWidgetCtrl : WidgetItemCtrl<ClanRecruitTypeSelectionWidgetOptions>
{
    /// <summary>
    /// The order here is the order of the rows, and a clicked index is read back from it, so a
    /// change moves both together.
    /// </summary>
    static readonly long[] _selectedStates = [ClanBase.Info.OnRequest, ClanBase.Info.Open, ClanBase.Info.Closed];

    [Part] readonly ButtonSetCtrl _buttonSet = null!;

    public void OnClickLeague(int buttonIndex)
    {
        if (buttonIndex >= 0) Up<EditProfileItemCtrl>()?.Choose($"{_selectedStates[buttonIndex]}");
    }

    protected override void OnCreated()
    {
        _buttonSet.OnButtonClick += (index, _) => OnClickLeague(index);
        SetOptions(new ClanRecruitTypeSelectionWidgetOptions());
    }

    /// <summary>
    /// Without a club the comparison is with null, so no row is selected.
    /// </summary>
    protected override void _SetOptions(ClanRecruitTypeSelectionWidgetOptions options) => _buttonSet.SetOptions(new ButtonSetOptions
    {
        buttonTemplate = R.data.coreComponents.PickRow,
        autoSelectDefault = false,
        defferedInit = false,
        defferedRefresh = false,
        buttons = [.. _selectedStates.Select(mode => new ButtonSetButtonOptions
        {
            text = Util.GetClanRecruitModeText(mode), selected = mode == User.instance.info.clan?.info.recruitMode,
        })],
    });
}

public sealed record LeagueListWidgetOptions : WidgetItemOptions;

/// <summary>The league that a club asks of newcomers, the highest first.</summary>
public sealed class LeagueListWidgetCtrl : WidgetItemCtrl<LeagueListWidgetOptions>
{
    [Part] readonly ButtonSetCtrl _buttonSet = null!;

    Items.ItemConf[] _leagueConfigs = [];

    public void OnClickLeague(int buttonIndex)
    {
        if (buttonIndex >= 0) Up<EditProfileItemCtrl>()?.Choose(_leagueConfigs[buttonIndex].name);
    }

    protected override void OnCreated()
    {
        _buttonSet.OnButtonClick += (index, _) => OnClickLeague(index);
        SetOptions(new LeagueListWidgetOptions());
    }

    protected override void _SetOptions(LeagueListWidgetOptions options)
    {
        var leagues = Items.instance.GetGroup("TOURNAMENT_LEAGUES")?.items ?? [];
        // Names are compared as numbers, so 10 comes before 9; a name that is no number counts as
        // -1 and goes to the end.
        _leagueConfigs = [.. leagues.OrderByDescending(league => int.TryParse(league.name, out var level) ? level : -1)];
        _buttonSet.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.PickRow,
            autoSelectDefault = false,
            defferedInit = false,
            defferedRefresh = false,
            buttons = [.. _leagueConfigs.Select(league => new ButtonSetButtonOptions
            {
                text = LocalizationHandler.GetLocaleDynaConf(league, "n"),
                iconUrl = league.info.thumbUrl,
                changeTextStyle = false,
                selected = league.name == User.instance.info.clan?.info.requiredLeagueConf?.name,
            })],
        });
    }
}

public sealed record RequiredChipsSelectorWidgetOptions : WidgetItemOptions
{
    /// <summary>The change in the catalogue, with its price.</summary>
    public Items.ItemConf? itemConf { get; init; }
}

/// <summary>How many chips a newcomer must have, in steps.</summary>
public sealed class RequiredChipsSelectorWidgetCtrl : WidgetItemCtrl<RequiredChipsSelectorWidgetOptions>
{
    [Part] readonly Amount _requiredChipsText = null!;
    [Part] readonly Button _buttonIncrease = null!;
    [Part] readonly Button _buttonDecrease = null!;
    [Part] readonly Button _buttonUpdate = null!;
    [Part] readonly Control _costContainer = null!;
    [Part] readonly TextBlock _cost = null!;

    /// <summary>
    /// _SetOptions must fill this before a step or an update, as an empty list has no valid index.
    /// </summary>
    IReadOnlyList<long> _chipValues = [];
    int _chipIndex;

    /// <summary>The amounts that a text such as "0, 1000" names; what is no number is left out.</summary>
    public static IReadOnlyList<long> ReadAmounts(string? list)
    {
        var amounts = new List<long>();
        foreach (var part in (list ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (long.TryParse(part, out var amount)) amounts.Add(amount);
            else Util.LogError($"Invalid chip value: {part}");
        }
        // The result is never empty, which the index in _Step relies on. So "0, x, 1000" gives 0
        // and 1000 with one logged error, and a text without any number gives the single amount 0.
        return amounts.Count > 0 ? amounts : [0];
    }

    public void OnClickIncrease() => _Step(1);

    public void OnClickDecrease() => _Step(-1);

    public void OnClickButtonUpdate() => Up<EditProfileItemCtrl>()?.SubmitUpdate($"{_chipValues[_chipIndex]}");

    protected override void OnCreated()
    {
        _buttonIncrease.Click += (_, _) => OnClickIncrease();
        _buttonDecrease.Click += (_, _) => OnClickDecrease();
        _buttonUpdate.Click += (_, _) => OnClickButtonUpdate();
    }

    protected override void _SetOptions(RequiredChipsSelectorWidgetOptions options)
    {
        var price = EditProfileItemCtrl.PriceOf(options.itemConf);
        (_costContainer.IsVisible, _cost.Text) = (price > 0, $"{price:N0}");
        _chipValues = ReadAmounts(Items.instance.GetGameConfig("CRCL", "0"));
        var present = User.instance.info.clan?.info.requiredChips;
        // An amount that isn't in the list leaves the default pair, whose index is 0. With 0, 1000
        // and 5000 to choose from, a present 1000 starts at index 1 and a present 2000 at index 0.
        _chipIndex = _chipValues.Index().FirstOrDefault(value => value.Item == present).Index;
        // A step of 0 moves nothing and just fills the text and the buttons.
        _Step(0);
        // _Step enables the update when the shown amount differs from the club's, as with the 2000
        // above; this keeps it off until the player takes a step.
        _buttonUpdate.IsEnabled = false;
    }

    void _Step(int step)
    {
        _chipIndex = Math.Clamp(_chipIndex + step, 0, _chipValues.Count - 1);
        _requiredChipsText.Text = Util.FormatNumber(_chipValues[_chipIndex]);
        _buttonDecrease.IsEnabled = _chipIndex > 0;
        _buttonIncrease.IsEnabled = _chipIndex < _chipValues.Count - 1;
        _buttonUpdate.IsEnabled = _chipValues[_chipIndex] != User.instance.info.clan?.info.requiredChips;
    }
}

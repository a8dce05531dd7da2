/*
 * Offers countries with their flags and sends the picked one at once. A change in the search box
 * redraws the list from Items.FindCountries, and a click on a row climbs to the list control,
 * which calls SubmitUpdate on the surrounding editor, without the preview step that Choose would
 * take.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Edit;

public sealed record CountryListWidgetOptions : WidgetItemOptions
{
    /// <summary>For the player's club, which may also have none.</summary>
    public bool IsClanItem { get; init; }
}

/// <summary>Countries to choose from; typing narrows them down.</summary>
public sealed class CountryListWidgetCtrl : WidgetItemCtrl<CountryListWidgetOptions>
{
    /// <summary>
    /// Counts after the filter, so a country beyond the tenth match is reached by typing more of
    /// its name.
    /// </summary>
    const int MostRows = 10;

    [Part] readonly TextBox _searchBox = null!;
    [Part] readonly DataListCtrl _list = null!;

    /// <summary>A club loses its country when that is chosen again.</summary>
    public void OnClickButtonSelect(string countryCode) =>
        Up<EditProfileItemCtrl>()?.SubmitUpdate(Options is { IsClanItem: true } && countryCode == _Picked ? "none" : countryCode);

    protected override void OnCreated() => _searchBox.TextChanged += (_, _) => _RenderList(_searchBox.Text ?? "");

    protected override void _SetOptions(CountryListWidgetOptions options) => _RenderList("");

    /// <summary>
    /// The options decide between the club's country and the player's own; without a club it is
    /// null, and then no row is marked.
    /// </summary>
    string? _Picked => Options is { IsClanItem: true } ? User.instance.info.clan?.info.countryCode : User.instance.info.countryCode;

    void _RenderList(string nameFilter) => _list.RenderItems(new DataListOptions
    {
        componentTemplate = R.data.profile.CountryListItem,
        itemsList = [.. Items.instance.FindCountries(nameFilter).Take(MostRows).Select(country => new CountryListItemOptions
        {
            country_key = country.Code, country_value = country.Name, isPicked = country.Code == _Picked,
        })],
    });
}

public sealed record CountryListItemOptions : DataListItemOptions
{
    public string country_key { get; init; } = "";
    public string country_value { get; init; } = "";
    public bool isPicked { get; init; }
}

/// <summary>A country with its flag.</summary>
public sealed class CountryListItemCtrl : DataListItemCtrl<CountryListItemOptions>
{
    [Part] readonly Button _buttonSelect = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _label = null!;

    /// <summary>
    /// Item is read at the click, so one handler, attached once, sends the country that the row
    /// holds by then.
    /// </summary>
    protected override void OnCreated() => _buttonSelect.Click += (_, _) =>
        Up<CountryListWidgetCtrl>()?.OnClickButtonSelect(Item!.country_key);

    protected override void _SetOptions(CountryListItemOptions item)
    {
        _label.Text = item.country_value;
        _flag.Source = TextPictures.FindFlag(Util.GetCountryFlagEmojiFromCode(item.country_key));
        Classes.Set("own", item.isPicked);
    }
}

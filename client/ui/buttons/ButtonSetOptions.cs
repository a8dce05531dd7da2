namespace Quillmoor.Ui.Buttons;

/// <summary>One button of a set, such as a tab.</summary>
public record ButtonSetButtonOptions : BaseComponentOptions
{
    public string? text { get; init; }
    /// <summary>The name of an icon; none for no icon.</summary>
    public string? iconSprite { get; init; }
    /// <summary>The address of a picture; none for no picture.</summary>
    public string? iconUrl { get; init; }
    public int iconPreferredHeight { get; init; } = -1;
    /// <summary>Whether the button is selected at first. Ask the set which one is selected now.</summary>
    public bool selected { get; init; }
    public bool interactable { get; init; } = true;
    public int width { get; init; } = -1;
    public int height { get; init; } = -1;
    /// <summary>The name by which the button is selected or gets its badge.</summary>
    public string? buttonId { get; init; }
    public string? analyticsEvent { get; init; }
    public string? analyticsId { get; init; }
    public bool useRoundTexture { get; init; }
    public bool visible { get; init; } = true;
    /// <summary>Writes the caption of the selected button in bold.</summary>
    public bool changeTextStyle { get; init; } = true;
    public int badgeCount { get; init; }
    /// <summary>"clrwc" counts the unclaimed rewards of the player's club.</summary>
    public string badgeCountKey { get; init; } = "";
}

/// <summary>A row of buttons of which one is selected.</summary>
public record ButtonSetOptions : WidgetItemOptions
{
    public IReadOnlyList<ButtonSetButtonOptions> buttons { get; init; } = [];
    public IViewTemplate<ButtonSetButtonCtrl>? buttonTemplate { get; init; }
    public IViewTemplate<BaseComponent>? seperatorTemplate { get; init; }
    public bool autoSelectDefault { get; init; } = true;
    /// <summary>Makes the buttons one after the other at first.</summary>
    public bool defferedInit { get; init; } = true;
    /// <summary>Each click selects the next button.</summary>
    public bool toggleButtonMode { get; init; }
    /// <summary>Shows them one after the other whenever they change.</summary>
    public bool defferedRefresh { get; init; } = true;
    /// <summary>Seconds between two clicks that count; 0 or less for no lock.</summary>
    public double mutliClickLockDuration { get; init; } = -1;
}

/// <summary>A tab and the widgets that it shows.</summary>
public record TabsWidgetTabOptions : ButtonSetButtonOptions
{
    public IReadOnlyList<ClosableWindowOptionsWidget> widgets { get; init; } = [];
}

/// <summary>A tab that fills several places of the window.</summary>
public record TabsWidgetTabOptionsMultiContent : TabsWidgetTabOptions
{
    public IReadOnlyList<IReadOnlyList<ClosableWindowOptionsWidget>> widgetsMultiContent { get; init; } = [];
}

public record TabsWidgetOptions : ButtonSetOptions
{
    /// <summary>The width of the strip with the tabs; -1 for as wide as they are.</summary>
    public new double preferredWidth { get; init; } = -1;
    /// <summary>The width of the line below the tabs; -1 leaves it to the template.</summary>
    public double dividerWidth { get; init; } = -1;
}

public record TabsWidgetOptionsMultiContent : TabsWidgetOptions;

namespace Quillmoor.Social;

public record EventItemExtraBaseOptions : WidgetItemOptions;

/// <summary>What a row of a feed shows below its text: the cards of a hand, a club, a new picture.</summary>
public abstract class EventItemExtraBaseCtrl<TOptions> : WidgetItemCtrl<TOptions> where TOptions : EventItemExtraBaseOptions;

using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

/// <param name="asker">Who would like to be a buddy.</param>
public sealed record SlideInPanelBuddyRequestOptions(UserBase asker) : SlideInPanelItemOptions;

/// <summary>Somebody would like to be a buddy, and can have his answer at once. Who lets it pass finds him on the list of buddies.</summary>
public sealed class SlideInPanelItemBuddyRequestCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Avatar _asker = null!;
    [Part] readonly Button _yesButton = null!;
    [Part] readonly Button _closeButton = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelBuddyRequestOptions { asker: var asker }) return;
        _asker.ShowPlayer(asker);
        RichText.Show(Message!, Term("buddy/wants_to_join", ("name", $"<b>{RichText.Escape(asker.info.name)}</b>")));
    }

    protected override void OnCreated()
    {
        _yesButton.Click += (_, _) =>
        {
            if (GetOptions() is SlideInPanelBuddyRequestOptions own) MainSteps.Run(_ => BuddyList.AskAsync(own.asker)); // he has asked first: that makes them buddies
            Close();
        };
        _closeButton.Click += (_, _) => Close();
    }
}

using Avalonia.Controls;

namespace Quillmoor.TableExtras.Talk;

public sealed record PokerChatMessageOptions(string message) : BaseComponentOptions
{
    /// <summary>Whom the words are for, if they name somebody.</summary>
    public string? targetUserId { get; init; }
    /// <summary>Whether a player wrote them, so that the filter of the settings holds.</summary>
    public bool isCustomMessage { get; init; } = true;
    /// <summary>How long they stay, in seconds.</summary>
    public double duration { get; init; } = 7;
}

/// <summary>What a player at the table has just said. The next words take the place of the last.</summary>
public sealed class PokerChatMessageCtrl : BaseComponent<PokerChatMessageOptions>
{
    [Part] readonly TextBlock _message = null!;
    [Part] readonly Avatar _target = null!;

    int _shown;

    public bool isShown { get; private set; }

    /// <summary>Takes the words away now.</summary>
    public void OnClickChatMessage()
    {
        _shown++;
        if (!isShown) return;
        isShown = IsHitTestVisible = false;
        Run(() => PlayClip("Hide"));
    }

    protected override void OnCreated()
    {
        Opacity = 0;
        PointerPressed += (_, e) =>
        {
            e.Handled = true;
            OnClickChatMessage();
        };
    }

    protected override void _SetOptions(PokerChatMessageOptions options)
    {
        var text = options.isCustomMessage ? Util.FilterLanguage(options.message) : options.message;
        var target = options.targetUserId == User.instance.userId ? null : UserStore.instance.GetUser(options.targetUserId);
        _target.IsVisible = target is not null;
        if (target is not null) _target.ShowPlayer(target);
        _message.Classes.Set("headline", TableChat.IsLarge(text));
        RichText.Show(_message, TableChat.Mark(text, target?.info.name));
        SoundController.instance.Play("message_pop", SoundController.Emojis);

        if (!isShown) Run(() => PlayClip("Show"));
        isShown = IsHitTestVisible = true;
        var shown = ++_shown;
        Run(async () =>
        {
            await Wait(options.duration);
            if (shown == _shown) OnClickChatMessage();
        });
    }
}

/*
 * Fills in the reward's texts and picture, then drives the timing of the window around it.
 * _SetOptions sets all content and starts _Play, which runs three clips in turn and calls the
 * enclosing StatsCollectWindowCtrl between them. That window counts up the balance after the first
 * clip and closes after the last.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards;

/// <summary>The reward in the middle of its window. It leads through the whole show: it appears, is counted and goes.</summary>
public sealed class StatsCollectWindowEffectCtrl : WidgetItemCtrl<StatsCollectWindowEffectOptions>
{
    /// <summary>So many letters have room in large type.</summary>
    const int LongestFigure = 14;

    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly TextBlock _bonusTitle = null!;
    [Part] readonly TextBlock _bonusMessage = null!;
    /// <summary>
    /// This part and the three icon parts may be missing from a view, so each use checks for null.
    /// </summary>
    [Part] readonly PileArt? _pile = null;
    [Part] readonly ImageItemCtrl? _icon = null;
    [Part] readonly Image? _iconSprite = null;
    [Part] readonly Panel? _iconTemplateContainer = null;

    protected override void _SetOptions(StatsCollectWindowEffectOptions options)
    {
        _title.Text = options.title;
        RichText.Show(_message, options.message);
        // Markup is stripped before measuring, as it takes no room. "25,000" has 6 letters and
        // becomes a figure; a text with a line break becomes a headline, however short.
        var isFigure = RichText.Strip(options.message) is { Length: <= LongestFigure } text && !text.Contains('\n');
        _message.Classes.Set("figure", isFigure);
        _message.Classes.Set("headline", !isFigure);
        _message.Classes.Set(options.currency == "sc" ? "tokens" : "money", true);
        _bonusTitle.Text = options.bonusTitle;
        _bonusTitle.IsVisible = !string.IsNullOrEmpty(options.bonusTitle);
        RichText.Show(_bonusMessage, options.bonusMessage);
        _bonusMessage.IsVisible = !string.IsNullOrEmpty(options.bonusMessage);
        _pile?.HoldsTokens = options.currency == "sc";
        _ShowIcon(options);
        // Comes last so that the first clip starts with the content in place.
        Run(_Play);
    }

    void _ShowIcon(StatsCollectWindowEffectOptions options)
    {
        if (_icon is not null)
        {
            _icon.IsVisible = !string.IsNullOrEmpty(options.iconUrl);
            _icon.UseRoundedTexture = options.useRoundTexture;
            _icon.SetUrl(options.iconUrl);
        }
        _iconSprite?.Source = options.iconSprite;
        if (_iconTemplateContainer is not null && options.iconTemplate is not null)
            Util.CreateInstance(options.iconTemplate, _iconTemplateContainer);
    }

    async Task _Play()
    {
        SoundController.instance.Play("collect_reward2");
        await PlayClip("Appear");
        // Called between the clips so that the balance rises while "Count" plays. Outside such a
        // window Up gives null and only the clips run.
        Up<StatsCollectWindowCtrl>()?.OnFinishEffectShowAnimation();
        await PlayClip("Count");
        await PlayClip("Vanish");
        Up<StatsCollectWindowCtrl>()?.OnFinishEffect();
    }
}

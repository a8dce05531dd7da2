/*
 * Shows a player's outfits or tables as a row that turns around a middle tile. _SetOptions reads
 * the row into _things and finds the starting place; arrows, presses on tiles and changes of the
 * user then go through _Turn, which moves _index and refills the tiles.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

/// <summary>All outfits or all tables in a row: the player chooses what he has at his table, and finds what he can still get.</summary>
public sealed class InventoryChoiceWindowCtrl : ClosableWindowCtrl<InventoryWindowOptions>
{
    [Part] readonly Panel _choice = null!;
    [Part] readonly Button _nextButton = null!;
    [Part] readonly Button _prevButton = null!;

    int[] _things = [];
    int _index;

    bool _IsOwn => Options!.userId == User.instance.userId;

    /// <summary>
    /// With 5 tiles it is 2, so a press on place 3 turns by 1 and one on the middle by 0.
    /// </summary>
    int _Middle => _choice.Children.Count / 2;

    protected override void OnCreated()
    {
        base.OnCreated();
        _prevButton.Click += (_, _) => _Turn(-1);
        _nextButton.Click += (_, _) => _Turn(1);
        foreach (var (place, tile) in _choice.Children.OfType<InventoryItemBaseCtrl>().Index())
        {
            tile.Create();
            tile.PointerPressed += (_, _) => _Turn(place - _Middle);
        }
    }

    protected override void _SetOptions(InventoryWindowOptions options)
    {
        if (UserStore.instance.GetUser(options.userId) is not { info.deleted: false } user) return;
        _things = _IsOwn
            ? [.. InventoryController.instance.GetObtainable(options.Kind)]
            : [.. InventoryController.instance.GetInventoryListForUser(options.Kind, options.userId)];
        _index = Math.Max(0, Array.FindIndex(_things, thing => $"{thing}" == options.itemId));
        Follow(user.Changed, () => _Turn(0));
        _Turn(0);
    }

    /// <summary>The picked one stands in front, its neighbours beside it.</summary>
    void _Turn(int delta)
    {
        // The inner Math.Max is for an empty row: the upper bound would be -1, and Math.Clamp
        // throws when it is below the lower.
        _index = Math.Clamp(_index + delta, 0, Math.Max(0, _things.Length - 1));
        _prevButton.IsVisible = _index > 0;
        _nextButton.IsVisible = _index < _things.Length - 1;
        // Empty places hold -1 too, hence the extra check for -1 where selected is set.
        var shown = _IsOwn ? InventoryController.instance.GetSelected(Options!.Kind) : -1;
        foreach (var (place, tile) in _choice.Children.OfType<InventoryItemBaseCtrl>().Index())
        {
            // At _index 0 with 5 tiles, places 0 and 1 give -2 and -1 and stay empty, and place 2
            // gets the first thing.
            var index = _index + place - _Middle;
            var thing = index >= 0 && index < _things.Length ? _things[index] : -1;
            tile.SetOptions(new DataListItemOptions
            {
                item = new InventoryItemBaseOptions
                {
                    inventoryItemId = thing, userId = Options!.userId, selected = thing == shown && thing != -1,
                },
            });
        }
    }
}

using Avalonia.Controls;

namespace Quillmoor.Table.Talk;

public enum TablePurchaseType
{
    Emoticons,
    Gift,
    SuggestionEmoji,
}

/// <param name="listName">The list of the catalogue, such as "EMOTICONS".</param>
/// <param name="userId">Who gets what is chosen.</param>
/// <param name="tablePurchaseType">What the server is told that it is.</param>
/// <param name="callbackOnClick">Called once the server has answered, whatever it says.</param>
public sealed record TablePurchaseWidgetOptions(
    string listName, string userId, TablePurchaseType tablePurchaseType, Action? callbackOnClick) : BaseComponentOptions;

/// <summary>Emojis to send with one press.</summary>
public sealed class TablePurchaseWidgetCtrl : BaseComponent<TablePurchaseWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    /// <summary>Buys one with each press.</summary>
    public void BuyTablePurchaseItem(TableWare ware, string toUID)
    {
        if (Options is not { } options) return;
        Run(async () =>
        {
            var reply = await this.Call("tablepurchases/buy_item", new()
            {
                ["iid"] = $"{ware.Item.itemId}", ["touid"] = toUID, ["emoticons_name"] = _NameOf(options.tablePurchaseType),
            });
            if (!reply.IsDone && !reply.isCancelled) TablePurchaseErrors.Tell(reply);
            options.callbackOnClick?.Invoke();
        });
    }

    protected override void _SetOptions(TablePurchaseWidgetOptions options) => _list.RenderItems(new DataListOptions
    {
        itemsList = TableWare.ListOf(options.listName), componentTemplate = R.data.poker.TablePurchaseListItem,
    });

    static string _NameOf(TablePurchaseType type) => type switch
    {
        TablePurchaseType.Emoticons => "emoji",
        TablePurchaseType.Gift => "gift",
        _ => "suggestion_emoji",
    };
}

/// <summary>One of them, with its price when it has one.</summary>
public sealed class TablePurchaseListItemCtrl : DataListItemCtrl<TableWare>
{
    const double ItemSize = 42;

    [Part] readonly Button _button = null!;
    [Part] readonly TablePurchaseItemCtrl _picture = null!;
    [Part] readonly Control _priceContainer = null!;
    [Part] readonly TextBlock _price = null!;

    protected override void OnCreated() => _button.Click += (_, _) =>
    {
        if (Up<TablePurchaseWidgetCtrl>() is not { } list) return;
        if (list.GetOptions() is TablePurchaseWidgetOptions options) list.BuyTablePurchaseItem(Item!, options.userId);
    };

    protected override void _SetOptions(TableWare ware)
    {
        _picture.UpdateTransform(ware, ItemSize, isPlaying: ware.Frames > 1, isSmall: true);
        _priceContainer.IsVisible = ware.BasePrice > 0;
        _price.Text = Util.FormatTableChips(ware.BasePrice);
        ToolTip.SetTip(_button, ware.Name);
    }
}

/// <summary>Why the server has refused an emoji or a gift.</summary>
static class TablePurchaseErrors
{
    public static void Tell(IOResponse reply) => UIController.Flier(Term(reply.Error switch
    {
        "dbue" => "flier/not_enough_cash_to_purchase",
        "invrid" or "invsid" => "flier/invsid",
        "usrblk" or "nogft" or "invouid" or "inviid" or "niiid" => $"flier/{reply.Error}",
        _ => "common/unknown_error_text",
    }));
}

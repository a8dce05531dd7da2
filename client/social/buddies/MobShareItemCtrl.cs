using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobShareItemOptions : BaseComponentOptions
{
    public required UserBase user { get; init; }

    /// <summary>An invitation is on its way. It stays true when the list is drawn anew.</summary>
    public bool isShared { get; set; }
}

/// <summary>A buddy who can be invited to the private table that is open.</summary>
public sealed class MobShareItemCtrl : DataListItemCtrl<MobShareItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _shareButton = null!;

    public void OnClickShareButton() => Run(() => _Invite(Item!));

    protected override void OnCreated() => _shareButton.Click += (_, _) => OnClickShareButton();

    protected override void _SetOptions(MobShareItemOptions item)
    {
        // below his name: beside it the name would be cut
        _player.Show(item.user, item.isShared ? Term("privatetable/invited_text") : null);
    }

    async Task _Invite(MobShareItemOptions item)
    {
        if (await BuddyList.CallToTableAsync(this, item.user)) item.isShared = true;
        if (Item == item) _SetOptions(item);
    }
}

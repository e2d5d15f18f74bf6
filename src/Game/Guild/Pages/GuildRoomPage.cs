namespace Velmora.Game;

/// <summary>
/// A house of the guild's cove. Whoever has no guild is led to the cove, and the door shuts behind a guild that is gone.
/// </summary>
public abstract class GuildRoomPage : UIBasePage
{
    private protected static GuildItem? Guild => Player.GuildMgr.CurGuildItem;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (Guild is not null) return;
        Close();
        Pages.OpenWhenIdle(PAGE_ID_GUILD, null);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        Listen(this, EID_CLOSE_GUILD, e => { if (e.Code == 0) Close(); });
    }

    /// <summary>The first gift of a step, with its number.</summary>
    private protected static void Gift(Node? cell, ItemData[] gifts)
    {
        if (!cell.IsAlive()) return;
        cell.Active = gifts.Length > 0;
        if (gifts is [var first, ..]) ItemCell.Fill(cell, VirtualItem.Creator(first));
    }
}

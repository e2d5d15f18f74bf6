namespace Velmora.Game;

/// <summary>A portrait that players may wear.</summary>
[Scripted]
public sealed partial class PortraitItem(int id, string des, int openParam, int openRequire, string srcName, int itemId)
{
    internal const string Package = "ui/comm/playerlib", Usual = "hicon-9001", UsualSpecial = "icon-9001";

    public int ID => id;
    public string Des => des;
    /// <summary>The item that grants it; 0 for none.</summary>
    public int ItemId => itemId;
    internal string SrcName => srcName;
    internal string SpecialName => srcName.Replace("hicon", "icon");

    public bool IsUnLocked() => HeadProtraitOpenTable.IsOpen(openRequire, openParam, GameMgr.Player.Level, GameMgr.Player.VIPLv,
        GameMgr.Player.FellowInventory.GetAllFellow().Count);
    public Sprite? LoadSprite() => UIUtility.LoadSprite(Looks.Heroes, srcName) ?? UIUtility.LoadSprite(Looks.Heroes, Usual);
}

/// <summary>A frame around portraits.</summary>
[Scripted]
public sealed class FrameItem(int id, string des, int openArg, int openReq, string resource)
{
    public const int TypeFree = 0, TypeLevel = 1, TypeVip = 2;
    internal const string Usual = "FrameCircle00";

    public int ID => id;
    public string Des => des;
    internal string SrcName => resource;

    /// <summary>Heroes open portraits alone.</summary>
    public bool IsUnLocked() => HeadProtraitOpenTable.IsOpen(openReq, openArg, GameMgr.Player.Level, GameMgr.Player.VIPLv);
    public string UnLockDes => (openReq switch { TypeVip => "VIP{0}级解锁", TypeLevel => "{0}级解锁", _ => "" }).Fill(openArg);
    public Sprite? LoadSprite() => UIUtility.LoadSprite(PortraitItem.Package, resource);
}

/// <summary>All portraits, frames and guild icons of the game, from one table.</summary>
[Scripted]
public sealed partial class PortraitData
{
    public const int TypePortrait = 1, Typeframe = 2, TypeGuildIcon = 3;
    public const int TypeFree = 0, TypeLevel = 1, TypeVip = 2, TypeFellow = 3;

    static readonly FromTables<PortraitData> all = new(tables => new(tables));
    public static PortraitData Instance => all.Value;

    public List<PortraitItem> Portraits { get; }
    public List<FrameItem> Frames { get; }
    public List<GuildIconItem> GuildIcons { get; }

    PortraitData(DataTableMgr tables)
    {
        Portraits = Read(TypePortrait,
            (id, row) => new PortraitItem(id, row.Description ?? "", row.OpenArgument, row.OpenRequired, row.Resource ?? "", row.ItemId));
        Frames = Read(Typeframe,
            (id, row) => new FrameItem(id, row.Description ?? "", row.OpenArgument, row.OpenRequired, row.Resource ?? ""));
        GuildIcons = Read(TypeGuildIcon,
            (id, row) => new GuildIconItem(id, row.Description ?? "", row.OpenArgument, row.OpenRequired, row.Resource ?? ""));

        List<T> Read<T>(int kind, Func<int, HeadProtraitOpenTable.stHeadProtraitOpenItem, T> make) =>
            [.. (tables.GetHeadProtraitOpenTable(kind)?.Items ?? []).Select(entry => make(entry.Key, entry.Value))];
    }

    public List<GuildIconItem> GuildFreeIcons => GuildIcons.FindAll(icon => icon.OpenRequire == TypeFree);
    internal PortraitItem? Find(int id) => Portraits.Find(portrait => portrait.ID == id);
    public FrameItem? GetFrameItem(int id) => Frames.Find(frame => frame.ID == id);
    public GuildIconItem? GetGuildIconItem(int id) => GuildIcons.Find(icon => icon.ID == id);
    public int GetPortraitItemId(int portraitId) => Find(portraitId)?.ItemId ?? 0;
    /// <summary>The portrait that an item unlocks; 0 for none.</summary>
    public int GetPortraitIdByItemId(int itemId) => Portraits.Find(portrait => portrait.ItemId == itemId)?.ID ?? 0;

    public Sprite? LoadIcon(int id) =>
        Find(id) is { } portrait ? portrait.LoadSprite() : UIUtility.LoadSprite(Looks.Heroes, PortraitItem.Usual);
}

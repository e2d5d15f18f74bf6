namespace Velmora.Game;

/// <summary>What a patron level is told to bring, and its chest.</summary>
public sealed record VipGift(RoleVipLevelTable Row)
{
    const int whole = 10000;

    public static VipGift? Of(int level) => DataTableMgr.Instance.GetRoleVipLevelTable(level) is { } row ? new(row) : null;

    VipChargeTable? Offer => DataTableMgr.Instance.GetVipChargeTable(Id);
    public int Id => Row.ChestID;
    public int FullPrice => Offer?.Price ?? 0;
    /// <summary>The list may show a fraction; nobody pays it.</summary>
    public float ListedPrice => FullPrice * ((Offer?.Discount ?? whole) / (float)whole);
    public int Price => Offer?.ReducedPrice ?? 0;
    public VirtualItem[] Contents => new BoxData(Id).BoxContent ?? [];
    public bool IsBought => GameMgr.Player.PackageList.Contains(Id);
    public string[] Privileges => Row.Description is { Length: > 0 } text ? text.Split('&') : [];
}

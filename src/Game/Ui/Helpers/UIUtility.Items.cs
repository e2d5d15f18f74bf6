namespace Velmora.Game;

// Icons, frames, names and counts of items by the names that pages and scripts know. How things look is up to Looks.
partial class UIUtility
{
    static DataTableMgr Tables => DataTableMgr.Instance;

    /// <summary>At once, from packages that are open.</summary>
    public static Sprite? LoadSprite(string packageName, string? assetName) =>
        string.IsNullOrEmpty(assetName) ? null : ResMgr.Instance?.LoadSprite(packageName, assetName);

    public static void FillIcon(VirtualItem? item, Picture? imgIcon) { if (item is not null) Looks.Icon(imgIcon, item); }
    public static void FillIcon(int itemId, Picture? imgIcon) => Looks.Icon(imgIcon, itemId);
    public static void FillIcon(Node? parent, string? path, VirtualItem? vi) => FillIcon(vi, At<Picture>(parent, path));
    public static Sprite? LoadItemIconByIdType(int id, int type) =>
        Tables.GetItemTable(id) is { } row ? LoadSprite(Looks.IconPackage(id, type), row.Icon) : null;
    public static void FillPublicShipInfoIcon(Node? parent, string? path, VirtualItem? vi) =>
        Looks.Put(At<Picture>(parent, path), "ui/icon/ship", vi?.IconName.Replace("icon", "ship") ?? "");

    // Things that are shown so often that they have a sign of their own.
    static readonly Dictionary<int, string> signs = new()
    {
        [1] = "icon_gold", [2] = "icon_diamond", [3] = "icon_psycial", [4] = "icon_energy",
        [5] = "icon_friend", [6] = "icon_guild", [7] = "icon_exp",
        [9] = "icon_pvp", [25] = "icon_potential_point",
        [27] = "icon_aoyi_page", [28] = "icon_aoyi_book", [41] = "icon_ship", [42] = "icon_ship02", [43] = "icon_ship03",
        [45] = "icon_refreshshop", [51] = "icon_adventure",
        [53] = "icon_treasure_exchange", [54] = "icon_treasure_exchange2", [55] = "icon_herocoin", [56] = "icon_GuildFight",
        [57] = "icon_crossserver01", [58] = "icon_crossserver02",
        [59] = "voyage_icon_pt", [60] = "voyage_icon_gj", [120] = "icon_treasure_bless", [202] = "icon-0202_a", [334] = "icon-334-a",
        [335] = "icon-335-a", [336] = "icon-336-a",
        [801] = "icon_strength", [802] = "icon_Stone0", [803] = "icon_Stone1", [804] = "icon_Stone2", [10012] = "icon-4313_a",
        [80001] = "icon-80001_a", [80002] = "icon-80002_a",
        [80003] = "icon-80003_a", [520004] = "icon-520004_a", [530005] = "icon-4314_a", [530006] = "icon-4314_a", [530007] = "icon-4314_a",
    };

    public static void FillSpesialIcon(int item, Picture? imgIcon)
    {
        if (signs.TryGetValue(item, out var sign)) Looks.Put(imgIcon, Looks.Common, sign); else FillIcon(item, imgIcon);
    }

    public static void FillFrame(VirtualItem? item, Picture? imgFrame) => Looks.Frame(imgFrame, item);
    public static void FillFrame(EquipItemNew? item, Picture? imgFrame, bool isJudgeExclusive) => Looks.Frame(imgFrame, item);
    public static void FillFrame(int equipId, Picture? imgFrame, bool isJudgeExclusive)
    {
        if (Tables.GetEquipTable(equipId) is null) Looks.NoFrame(imgFrame); else FillFrameByID(equipId, imgFrame);
    }
    // Not made by the factory: the id of a hero has the frame of an item here.
    public static void FillFrameByID(int id, Picture? imgFrame) =>
        Looks.Frame(imgFrame, Tables.GetItemTable(id) is null ? null : new VirtualItem(id));
    public static Sprite? LoadItemFrameByIdType(int id, int type) =>
        Tables.GetItemTable(id) is not { } row ? null : LoadSprite(Looks.Frames, (EItemType)type switch
    {
        EItemType.FELLOW when !row.IsFragment => Looks.HeroFrameName(row.Quality),
        _ => Looks.FrameName(new(id, type, 1)),
    });
    public static void FillFrameByQuality(int quality, Picture? img) => Looks.Put(img, Looks.Frames, $"border_item_{quality}");
    public static void FillFragmentFrame(int quality, Picture? imgFrame) => Looks.PieceOfFrame(imgFrame, quality);
    public static void FillFragmentFrame(VirtualItem? item, Picture? imgFrame)
    {
        if (item is not null) Looks.PieceOfFrame(imgFrame, item.Quality);
    }
    public static void FillHeroFrameByID(int id, Picture? imgFrame)
    {
        if (Tables.GetItemTable(id) is { } row) Looks.Put(imgFrame, Looks.Frames, $"border_hero_{row.Quality}");
    }
    public static void FillNpcHeroFrameByID(int npcID, Picture? imgFrame)
    {
        if (Tables.GetNpcTable(npcID) is { } row) Looks.HeroFrame(imgFrame, row.Quality);
    }
    public static void FillEmptyFrame(Picture? frame) => Looks.NoFrame(frame);
    public static void FillEmpty(Picture? img) => Looks.Put(img, Looks.Frames, "frame-item");

    /// <summary>Only pieces of something are cut out.</summary>
    public static void FillMask(VirtualItem? item, Clip? mask)
    {
        if (item is null || !mask.IsAlive()) return;
        mask.Enabled = item.IsFragment;
        mask.Node.Get<Picture>()?.Enabled = item.IsFragment;
    }
    public static void FillMask(int itemID, Clip? mask) => FillMask(VirtualItem.Creator(itemID), mask);
    public static void FillMask(VirtualItem? item, Node? goMask) => FillMask(item, goMask.IfAlive()?.Get<Clip>());

    static void Write(Label? label, string text) { if (label.IsAlive()) label.Text = text; }

    public static string GetItemName(int id) => Tables.GetItemTable(id)?.Name ?? "";

    public static string ShowItemCount(int count) => count < 1000 ? $"{count}" : $"{count / 1000f:F1}K";

    /// <summary>Held and needed; red when it is not enough.</summary>
    public static void FillItemCostTextFormat(Label? textGo, int costNum, int localNum)
    {
        var (whole, thousands, unit) = (localNum / 10000, localNum % 10000 / 1000, KeywordsMgr.T("MSG_WAN"));
        var held = localNum < 10000 ? $"{localNum}" : localNum >= 100000 || thousands == 0 ? $"{whole}{unit}"
            // A language that counts in thousands writes the unit as "0k".
            : unit.StartsWith('0') ? $"{whole}{thousands}{unit[1..]}" : $"{whole}.{thousands}{unit}";
        Write(textGo, $"{Toned.Short(held, localNum < costNum)}/{costNum}");
    }
    public static void FillCurrencyText(Label? lblPrice, int currencyID, int price) =>
        Write(lblPrice, Player.GetItemCount(currencyID) < price ? FontColorInfo.Coloured($"{price}", FontColorInfo.Red) : $"{price}");

    public static bool IsCurrency(VirtualItem? item) => item is { Type: (int)EItemType.BASE };
    public static bool IsCurrency(int itemID) => IsCurrency(VirtualItem.Creator(itemID));
    public static void FillCurrency(VirtualItem? item, Picture? imgIcon, Label? lblNum)
    {
        if (IsCurrency(item)) FillCurrency(new ItemData(item!.ID, item.Type, item.Count), imgIcon, lblNum);
    }
    public static void FillCurrency(ItemData item, Picture? imgIcon, Label? lblNum)
    {
        Write(lblNum, Toned.Price(item.ID, item.Type, item.Count));
        FillCurrency(item.ID, imgIcon, lblNum);
    }
    public static void FillCurrency(int id, Picture? imgIcon, Label? lblNum)
    {
        if (signs.ContainsKey(id) || IsCurrency(id)) FillSpesialIcon(id, imgIcon);
        else Log.e("未识别的货币类型！ ID：{0}", id);
    }
}

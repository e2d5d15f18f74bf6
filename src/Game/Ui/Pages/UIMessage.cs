using System.Collections;

namespace Velmora.Game;

/// <summary>Small popups about items: what was won or lost, and what something is.</summary>
[Scripted]
public sealed partial class UIMessage : IDisposable
{
    const float toastStays = 1.3f, nextToast = 1, toastRead = 0.9f, textRead = 2, toastHeight = 56;

    [Owned(61)] public static partial UIMessage Instance { get; }
    static UIManager Pages => UIManager.Instance;

    // Everything hangs here, and ends with the session.
    readonly Node place = new("UIMessage", UIManager.Instance.PopupCanvas);
    public UIMessage() => place.NeedBox().Fill();
    public void Dispose() => place.IfAlive()?.Destroy();

    /// <summary>Shows an item with what was gained or, below 0, lost of it.</summary>
    public void MessagePopUp(VirtualItem? vi) { if (vi is not null) Toast(vi, vi.Count); }

    /// <summary>A second apart; heroes on a page of their own.</summary>
    public void MessagePopUp(VirtualItem[]? items)
    {
        if (items is { Length: > 0 }) Pages.Run(Tell([.. items.Select(item => (item, item.Count))]));
    }

    IEnumerator Tell((VirtualItem Item, int Count)[] gains)
    {
        foreach (var (item, count) in gains)
        {
            if (!HeroRules.IsHero(item.ID)) Toast(item, count); else yield return Introduce(item.ID);
            yield return Wait.Seconds(nextToast);
            if (!place.IsAlive) yield break;
        }
        if (!GameMgr.Player.IsShowStaminaOverflow) yield break;
        GameMgr.Player.IsShowStaminaOverflow = false;
        Pages.MessageDialog(KeywordsMgr.T("MSG_STAMINA_HAVE_OVERFLOW"), KeywordsMgr.T("BTN_OK"));
    }

    IEnumerator Introduce(int hero)
    {
        var (page, waits) = ((UIBasePage?)null, true);
        Pages.OpenWhenIdle(PID_FELLOW_GET, new() { ["overlap"] = true, ["fellowID"] = hero },
            opened: made => (page, waits) = (made, false));
        // A page that cannot open keeps nobody waiting.
        while (place.IsAlive && (waits || IsOpen(page))) yield return null;
    }
    internal static bool IsOpen(UIBasePage? page) => page is { IsDisposed: false } && (page.IsOpened || page.Opening is not null);

    // Those that are still being read; whatever comes meanwhile stands below them.
    readonly HashSet<int> rows = [];
    int TakeRow(float seconds)
    {
        var row = 0;
        while (!rows.Add(row)) row++;
        Pages.Later(seconds, () => rows.Remove(row));
        return row;
    }

    void Toast(VirtualItem item, int count)
    {
        var row = TakeRow(toastRead);
        Load.One("ui/commprefab", "PoptxtGet", place).For(place, toast =>
        {
            if (toast is null) { Log.oe("OnMsgPopUpInitiated::instance is null!"); return; }
            Pages.LiftPopups();
            var line = new Node("row", place);
            line.NeedBox().Fill();
            line.NeedBox().Place = new(0, -toastHeight * row - Pages.UnderNotices);
            toast.SetParent(line, keepWorld: false);
            Looks.Icon(toast.Find<Picture>("GrpOBJ/ImgMask/Image"), item);
            Looks.Frame(toast.Find<Picture>("GrpOBJ/ImgFrame"), item);
            UIUtility.FillMask(item, toast.Find("GrpOBJ/ImgMask"));
            UIUtility.FillText(toast, "LblGetNum", count < 0 ? $"{count}" : $"X {count}");
            UIUtility.FillText(toast, "LblGet", KeywordsMgr.T(count < 0 ? "MSG_LOSE" : "MSG_GET"));
            Pages.Later(toastStays, () => line.IfAlive()?.Destroy());
        });
    }

    /// <summary>First a text, then the item that it is about.</summary>
    public void MessagePopUp(string str, VirtualItem? vi, float waitTime)
    {
        Pages.MessagePopUp(str);
        // It may stand where items do.
        TakeRow(textRead);
        Pages.Later(waitTime, () => { if (place.IsAlive) MessagePopUp(vi); });
    }

    /// <summary>Tells that a hero who was there already has become pieces.</summary>
    public void ShowGetHeroToPeace(int id, int sortingOrder) =>
        Pages.OpenOverlapPage(PAGE_ID_GET_HERO_TO_PEACE, new() { ["HeroId"] = id, ["sortingOrder"] = sortingOrder });

    readonly Tip detail = new("PopupObjInfo"), strings = new("PopupStringList"), enemy = new("PublicFellowInfo");
    UIBasePage? page;

    /// <summary>Something is being explained; until it is gone nothing else is.</summary>
    public bool BShowing
    {
        get => detail.IsShown || strings.IsShown || IsOpen(page);
        set { if (!value) page = null; }
    }

    /// <returns>False when there was none.</returns>
    internal bool EndTips()
    {
        Tip[] shown = [.. new[] { detail, strings, enemy }.Where(tip => tip.IsShown)];
        foreach (var tip in shown) tip.Hide();
        return shown.Length > 0;
    }

    /// <summary>What an item is, beside the widget that shows it.</summary>
    /// <param name="scale">Where there is room on both sides: 1 for above, -1 for below.</param>
    public void ShowDetailInfo(VirtualItem? item, Node? anchor, float scale = 1) =>
        Explain(item, anchor, scale, "item", item?.InstanceId ?? 0);
    public void ShowDetailInfoByID(int itemID, Node? anchor, float scale = 1) =>
        Explain(VirtualItem.Creator(itemID), anchor, scale, "itemID", itemID);

    (Node? Widget, int Item) explained;

    /// <summary>
    /// Where any touch goes on, the things are in the way of whoever taps on: each is explained to him once, and the next touch on it is
    /// meant for the page.
    /// </summary>
    bool GoesOn(VirtualItem item, Node? widget)
    {
        var again = explained == (widget, item.ID);
        explained = (widget, item.ID);
        if (!again || widget?.Parent?.Above<Button>() is not { } page || !UIBasePage.IsWide(page)) return false;
        explained = default;
        page.Click();
        return true;
    }

    void Explain(VirtualItem? item, Node? anchor, float scale, string badgeBy, int badge)
    {
        if (item is null || BShowing || GoesOn(item, anchor)) return;
        var (id, param) = (EItemType)item.Type switch
        {
            EItemType.GEM or EItemType.GEM_FRAGMENT => (PAGE_ID_PUBLIC_GEM_INFO, new() { ["itemId"] = item.ID }),
            EItemType.FELLOW => (PAGE_ID_PUBLIC_FELLOW_INFO, Hero(item.ID)),
            EItemType.SOUL => (PAGE_ID_PUBLIC_FELLOW_INFO, Hero(item.ID - PlayerActorUtil.SoulOffset)),
            EItemType.EQUIP or EItemType.EQUIP_CONBINE_SCROLL => (PAGE_ID_PUBLIC_EQUIP_INFO, new() { ["itemId"] = item.ID }),
            EItemType.SHIP or EItemType.SHIP_UP_FRAGMENT => (PAGE_ID_PUBLIC_SHIP_INFO, new() { ["itemId"] = item.ID }),
            EItemType.BADGE_ITEM => (PAGE_ID_PUBLIC_BADGE_INFO, new JsonValue { [badgeBy] = badge }),
            _ => (0, new()),
        };
        if (id == PAGE_ID_PUBLIC_BADGE_INFO && badge < 1) return;
        // What has no page of its own is told here.
        if (Pages.IsRegistered(id)) { page = Pages.OpenOverlapPage(id, param); return; }
        detail.Show(place, panel =>
        {
            var frame = Frame(panel, "PopupObjInfo", HideDetailInfo);
            UIUtility.FillText(frame, "GrpTop/LblName", Quality.Coloured(item));
            UIUtility.FillText(frame, "GrpTop/LblUse", item.ItemShowTypeName);
            UIUtility.FillText(frame, "GrpBottom/ImgDescribe/LblDescribe",
                UIUtility.TransformTextColorTag(item.Description, item.Quality) ?? "");
            UIUtility.FillText(frame, "GrpWay/ImgWay/LblWay", item.DropWays);
            frame?.Find("GrpWay")?.Active = !string.IsNullOrEmpty(item.DropWays);
            PutBeside(frame, anchor, scale, aside: true);
        }, anchor);
        static JsonValue Hero(int id) => new() { ["ID"] = id, ["hideArrow"] = true, ["hideFindWay"] = true };
    }
    public void HideDetailInfo() => detail.Hide();

    /// <summary>Which activities multiply what is found now.</summary>
    public void ShowMultiGetInfo(Node? anchor, float scale) => ShowStringInfo(GameMgr.Player.GetMultiGetStringList(), anchor, scale);

    public void ShowStringInfo(string[]? stringDes, Node? anchor, float scale)
    {
        const int margin = 16;
        if (stringDes is null || BShowing) return;
        strings.Show(place, panel =>
        {
            var frame = Frame(panel, "Detail", HideStringInfo);
            if (frame?.Find("GrpBottom") is not { } list || list.Find("ImgDescribe") is not { } row) return;
            foreach (var old in list.Children) old.Active = false;
            var width = 0f;
            for (var i = 0; i < stringDes.Length; i++)
            {
                var line = list.Find("ImgDescribe" + i) ?? row.Copy(list);
                (line.Name, line.Active) = ("ImgDescribe" + i, true);
                UIUtility.FillText(line, "LblDescribe", stringDes[i]);
                width = MathF.Max(width, line.Find<Label>("LblDescribe")?.WantedWidth ?? 0);
            }
            frame.NeedBox().Size = new(margin * 2 + width, 24 + row.NeedBox().Height * stringDes.Length);
            PutBeside(frame, anchor, scale, aside: false);
        }, anchor);
    }
    public void HideStringInfo() => strings.Hide();

    /// <summary>Who an enemy of a stage is, by his row in "npc".</summary>
    public void ShowEnemyInfo(int npcId, Node? anchor, float scale, bool isBoss)
    {
        if (DataTableMgr.Instance.GetNpcTable(npcId) is not { NpcId: > 0 and var actorId } || enemy.IsShown) return;
        enemy.Show(place, panel =>
        {
            var frame = Frame(panel, "PublicFellowInfo", HideEnemyInfo);
            UIUtility.FillText(frame, "GrpTop/LblName", PlayerActorUtil.GetRoleName(actorId));
            UIUtility.FillText(frame, "GrpTop/Level", $"Lv.{PlayerActorUtil.GetNpcLevel(npcId)}");
            UIUtility.FillText(frame, "GrpBottom/ImgDescribe/LblDescribe", PlayerActorUtil.GetRoleDescription(actorId));
            Looks.Put(frame?.Find<Picture>("GrpTop/ImgFellow"), Looks.Heroes, $"icon-{actorId}");
            UIUtility.FillFrameByID(actorId, frame?.Find<Picture>("GrpTop/ImgFrame"));
            frame?.Find("GrpTop/Boss")?.Active = isBoss;
            PutBeside(frame, anchor, scale, aside: true, low: -0.6f);
        }, anchor);
    }
    public void HideEnemyInfo() => enemy.Hide();

    static Node? Frame(Node panel, string name, Action close)
    {
        panel.NeedBox().Fill();
        panel.MoveToLast();
        panel.Find<Button>(name + "/BtnClose")?.Clicked.Set(close);
        return panel.Find(name + "/GrpFrame");
    }

    // Without a widget it appears where the one before was.
    static void PutBeside(Node? frame, Node? anchor, float scale, bool aside, float low = -0.3f)
    {
        if (frame is null || !anchor.IsAlive()) return;
        var (at, size) = (anchor.Position, anchor.NeedBox().Size);
        var way = at.Y < low ? 1 : at.Y >= 0.5f ? -1 : scale;
        UIManager.PutBeside(frame, at,
            new(aside && Math.Abs(at.X) > 1.2f ? -Math.Sign(at.X) * (size.X / 2 + 60) : 0, way * (size.Y / 2 + 20)));
    }
}

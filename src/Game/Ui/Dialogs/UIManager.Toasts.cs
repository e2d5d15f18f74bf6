using System.Numerics;

namespace Velmora.Game;

partial class UIManager
{
    const int toasts = 10;
    readonly Node?[] mMsgTip = new Node?[toasts];
    readonly Queue<string> unseen = [];
    int mMsgIndex;
    Node? toast;

    /// <summary>Shows a short text over everything for a moment.</summary>
    public void MessagePopUp(string? message)
    {
        if (string.IsNullOrEmpty(message)) return;
        Refused.Say();
        if (toast.IsAlive()) { Toast(message); return; }
        unseen.Enqueue(message);
        // Asked for again by the next toast if it cannot be had now.
        Load.One("ui/commprefab", "PoptxtNotice", PopupCanvas).Into(unseen, made =>
        {
            if ((toast = made) is null) { Log.oe("OnMsgPopUpInitiated::instance is null!"); unseen.Clear(); return; }
            toast.Active = false;
            while (unseen.TryDequeue(out var text)) Toast(text);
        });
    }

    /// <summary>Takes away what is shown; it belongs to a session that has ended.</summary>
    public void CleanToasts()
    {
        unseen.Clear();
        foreach (var shown in mMsgTip) shown.IfAlive()?.Active = false;
    }

    // They take turns: the eleventh replaces the first.
    void Toast(string message)
    {
        var place = mMsgIndex++ % toasts;
        if (mMsgTip[place].IfAlive() is not { } slot)
        {
            slot = mMsgTip[place] = toast!.Copy(PopupCanvas, active: false);
            slot.Name = toast.Name + place;
        }
        slot.Active = false;
        slot.NeedBox().Place = ToastPlace();
        // Many words stand on labels too, where they have no full stop.
        slot.Find<Label>("LblContent")?.Text = char.IsAsciiLetterOrDigit(message[^1]) ? message + "." : message;
        slot.Get<Animator>()?.Trigger("play");
        slot.MoveToLast();
        LiftPopups();
        slot.Active = true;
        if (slot.Get<Animator>() is { } movement) movement.Run(Stay(movement, message.ReadingTime(usual) - usual));
    }

    /// <summary>The length of a toast's movement.</summary>
    const float usual = 2.1f;

    /// <summary>Halfway through it a long one waits for whoever reads slowly, until he presses on or the next one comes.</summary>
    System.Collections.IEnumerator Stay(Animator movement, float longer)
    {
        var next = mMsgIndex;
        movement.Rests = false;
        yield return Engine.Wait.Seconds(usual / 2);
        movement.Rests = true;
        yield return Engine.Wait.Until(() => World.Interface.Pointer.TapsOn || mMsgIndex != next, longer);
        movement.Rests = false;
    }

    /// <summary>
    /// Above what the player has just pressed, where he looks; news that come by themselves stand in the title bar, or below the
    /// operator's notices.
    /// </summary>
    Vector2 ToastPlace()
    {
        const float recently = 2, high = 58, widest = 460, gap = 8;
        Vector2 titles = new(16, 328 - UnderNotices);
        if (World.Input.Used is not ({ IsAlive: true, Node: { IsActive: true, Box: { } box } pressed }, var when)
            || World.Clock.Now - when > recently) return titles;
        Vector2 Corner(float x, float y) => PopupCanvas.ToLocal(Vector3.Transform(new(x, y, 0), pressed.WorldMatrix)) is var at
            ? new(at.X, at.Y) : default;
        var (rect, room) = (box.Rect, PopupCanvas.NeedBox().Size / 2);
        var (below, above) = (Corner(rect.X + rect.Width / 2, rect.Y), Corner(rect.X + rect.Width / 2, rect.Y + rect.Height));
        var y = above.Y + gap + high / 2;
        if (y + high / 2 > room.Y) y = below.Y - gap - high / 2;
        // Whoever touches anywhere has pressed a whole page, and where that was lie the buttons of the next.
        if (y - high / 2 < -room.Y) return titles;
        return new(Math.Clamp(above.X, widest / 2 - room.X, room.X - widest / 2), y);
    }

    int awaited;
    /// <summary>News such as a new level is being read, or about to be shown.</summary>
    internal bool HasNews => awaited > 0 || showNotifyFlag > 0;

    /// <summary>Opens a page that must not be lost as soon as nothing else opens.</summary>
    /// <param name="behind">Not before level-ups and new functions have been read.</param>
    /// <param name="opened">Gets the page, or null when there is none.</param>
    internal void OpenWhenIdle(int page, JsonValue? param, bool behind = false, Action<int>? answer = null,
        Action<UIBasePage?>? opened = null) => Run(Wait(page, param, behind, answer, opened));

    System.Collections.IEnumerator Wait(int page, JsonValue? param, bool behind, Action<int>? answer, Action<UIBasePage?>? opened)
    {
        var session = Session.Number;
        awaited++;
        try
        {
            while (opening is not null || IsNetworkWarningPopup || CurrentOpenPageId == page || behind && showNotifyFlag > 0)
            {
                yield return null;
                // It belongs to the session that ends.
                if (session != Session.Number || GameMgr.Instance is { IsRelogining: true }) yield break;
            }
        }
        finally { awaited--; }
        var shown = OpenPageWithRet(page, param);
        if (shown is UIDialogPage dialog) dialog.ButtonCallback = answer;
        opened?.Invoke(shown);
    }

    void Gained(int page, JsonValue param)
    {
        param["overlap"] = true;
        OpenWhenIdle(page, param, behind: true);
    }

    /// <summary>Shows what the server has given.</summary>
    public void MessagePopupItemInfos(ProtoItemInfo[]? items, int openType)
    {
        if (items is { Length: > 0 }) Gained(PAGE_ID_POPUPGET,
            new() { ["proto_items"] = ProtoItemInfo.SummaryArrayToJson(items), ["openType"] = openType });
    }

    public void MessageQuickBattlePopupItemInfos(ProtoItemInfo[]? items, int openType, JsonValue? recordJson, bool isWon)
    {
        var param = new JsonValue { ["openType"] = openType, ["isWon"] = isWon };
        if (items is { Length: > 0 }) param["proto_items"] = ProtoItemInfo.SummaryArrayToJson(items);
        if (recordJson is not null) param["recordJson"] = recordJson;
        Gained(PAGE_ID_QUICK_BATTLE_POPUPGET, param);
    }

    public void MessagePopupSkipBattleItemInfos(ProtoItemInfo[]? items, string des, int openType)
    {
        if (items is { Length: > 0 })
            Gained(PAGE_ID_SKIP_BATTLE_GET, new() { ["proto_items"] = ProtoItemInfo.SummaryArrayToJson(items), ["Des"] = des });
    }

    static JsonValue Boxes(IEnumerable<(int Id, int Type, int Count)> items, int openType)
    {
        var param = new JsonValue { ["openType"] = openType };
        foreach (var (i, item) in items.Index())
            (param["boxItemID" + i], param["boxItemType" + i], param["boxItemNumber" + i]) = (item.Id, item.Type, item.Count);
        return param;
    }

    /// <summary>Shows items. They were made for this and end here.</summary>
    public void MessagePopupGet(IEnumerable<VirtualItem> items)
    {
        var own = items.ToArray();
        Gained(PAGE_ID_POPUPGET, Boxes([.. own.Select(item => (item.ID, item.Type, item.Count))], 0));
        foreach (var item in own) item.Dispose();
    }
    public void MessagePopupGet(ItemData[] items) => MessagePopupGet(items.Select(VirtualItem.Creator));
}

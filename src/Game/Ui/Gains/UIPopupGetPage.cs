using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Shows what the player has gained, one thing after another and ten at a time. New heroes come on stage first, and those he had already
/// turn into soul stones before his eyes.
/// </summary>
[Page(PAGE_ID_POPUPGET, "ui/commprefab:PopupGet", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public class UIPopupGetPage : UIBasePage
{
    [Opened("openType")] readonly int kind = common;
    [Opened("fellowID")] readonly int fellowId;
    [Opened("proto_items")] readonly ProtoItemInfo[] records = [];
    // Scripts count them up instead.
    [Opened("boxItemID{i}")] readonly int[] ids = [];
    [Opened("boxItemType{i}")] readonly int[] types = [];
    [Opened("boxItemNumber{i}")] readonly int[] numbers = [];

    const int common = 0, task = 1, badge = 2, crystal = 3;
    const int atOnce = 10;

    /// <summary>One thing gained.</summary>
    /// <param name="Stars">Of a badge.</param>
    /// <param name="Badge">The very badge that the player holds now.</param>
    readonly record struct Gain(VirtualItem Item, int Stars = 0, BadgeItem? Badge = null)
    {
        public bool IsHero => Item.Type == (int)EItemType.FELLOW;
        // Of these there is no number, only the thing.
        public string Count => Item.ID is >= 901 and <= 907 ? "" : ShortNumber.Thousands(IsHero ? 1 : Item.Count);
    }

    [Widget("ImgOBJList/Mask")] readonly ScrollArea scroll = null!;
    [Widget("")] readonly Button btnClose = null!;
    [Widget("ImgOBJList/LblTap")] readonly Node lblTap = null!;
    Cells<Gain> cells = null!;
    Gain[] gains = [];
    int shown, hero;
    bool isDouble;
    Routine? reveal;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        (hero, shown) = (fellowId, 0);
        gains = records.Length > 0 ? [.. records.Select(Of)]
            : [.. ids.Select((id, i) => new Gain(VirtualItem.Creator(id, types[i], numbers[i])))];
        // Who comes alone has been seen once he has introduced himself.
        if (gains is [{ IsHero: true, Item.ID: var alone }]) hero = alone;
    }

    Gain Of(ProtoItemInfo record) => new(VirtualItem.Creator(record.item_id, record.item_type, record.item_num), record.BadgeStar,
        kind == badge ? BadgeManager.Instance.GetBadgeItemByInstanceID(record.UID) : null);

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<Gain>("ImgOBJList/Mask/List", gain => gain, Fill, "RewordItem");
    }

    protected override void FillContent()
    {
        base.FillContent();
        btnClose.Interactable = lblTap.Active = false;
        // The Great Freight says where it comes from, and on some days it is twice as much.
        var freight = Player.CrossServiceResourceMgr;
        FillText(Template, "ImgOBJList/GetFrom", freight.FreightGetRewardStr);
        (isDouble, freight.IsDouble, freight.FreightGetRewardStr) = (freight.IsDouble, false, "");
        Show();
        if (Template.Find("ImgOBJList/Glory") is { } glory) Reveal.Shine(this, glory);
        reveal = Run(ShowAll());
    }

    void Fill(Cell cell, Gain gain)
    {
        // Where other things have a number, a badge has its stars.
        ItemCell.Fill(cell.Node, gain.Item, kind == badge ? "" : gain.Count);
        cell.Show("LblName", kind != task);
        cell.Show("ImgDouble", isDouble);
        cell.Show("GrpStar", kind == badge);
        if (kind == badge) Looks.Stars(cell["GrpStar"], gain.Stars);
        // What comes alone has room beside it.
        if (gains.Length == 1) foreach (var text in (string[])["LblName", "Effect"]) cell[text]?.Box?.Width = 280;
        cell.Text("Effect", kind == crystal ? gain.Item.Description : gain.Badge?.DetailString ?? "");
        foreach (var glow in Reveal.Glows) cell.Show(glow, false);
    }

    protected bool IsEmpty => gains.Length == 0;
    /// <summary>Tells others that the player has seen it all.</summary>
    protected virtual int ClosedEvent => EID_GETREWARD_CLOSE;

    protected virtual IEnumerator ShowAll()
    {
        if (hero > 0)
        {
            yield return Reveal.Hero(hero);
            Player.FellowInventory.AllFellowToPeaceID.Remove(hero);
            Finish();
            yield break;
        }
        var page = gains.Skip(shown).Take(kind == common ? atOnce : int.MaxValue).ToArray();
        // What a thing does is told below it, and needs the room.
        Reveal.Spread(scroll.Node.Find("List"), kind is badge or crystal && page.Length > 1 ? atOnce : page.Length,
            kind == common && page.Length <= 2 ? 1.8f : 1.4f);
        yield return Reveal.All(this, cells, page, gain => gain.Item);
        shown += page.Length;
        scroll.Elastic = kind == task;
        if (kind == task) scroll.Position = default;
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
        yield return Wait.Seconds(1);
        reveal = null;
        btnClose.Interactable = lblTap.Active = true;
    }

    [Click("")]
    void OnBtnBack()
    {
        if (reveal is { Ended: false }) return;
        if (hero == 0 && shown < gains.Length)
        {
            btnClose.Interactable = lblTap.Active = false;
            reveal = Run(ShowAll());
            return;
        }
        Finish();
    }

    void Finish()
    {
        Player.TempInventory.Tell();
        Close();
        EventMgr.Raise(ClosedEvent, 0);
        if (!Player.IsShowStaminaOverflow) return;
        Player.IsShowStaminaOverflow = false;
        Pages.MessageDialog(KeywordsMgr.T("MSG_STAMINA_HAVE_OVERFLOW"), KeywordsMgr.T("BTN_OK"));
    }

    public override void Dispose()
    {
        foreach (var gain in gains) gain.Item.Dispose();
        gains = [];
        base.Dispose();
    }
}

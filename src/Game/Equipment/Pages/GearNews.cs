namespace Velmora.Game;

/// <summary>
/// Tells in a large picture what has become of a piece of equipment. A touch anywhere goes on, though not in the first moment.
/// </summary>
public abstract class GearNewsPage : UIBasePage
{
    [Widget("ImgOBJList/Title/Text")] readonly Label lblTitle = null!;
    [Widget("ImgOBJList/Light")] readonly Picture light = null!;
    [Widget("ImgOBJList/Image")] readonly Picture image = null!;
    [Widget("ImgOBJList/Name")] readonly Label lblName = null!;
    [Widget("ImgOBJList/Text")] readonly Label lblText = null!;

    [Widget("BtnClose")] readonly Button btnClose = null!;

    protected GearNewsPage() => FillsOnce = true;

    private protected void Tell(EquipItemNew piece, string title, string text, params ReadOnlySpan<string> effects)
    {
        lblTitle.Text = title;
        light.Sprite = Sprites.Find($"halo_{Math.Min(piece.Quality, 6)}");
        Looks.Put(image, "res/bigequips", piece.ImageName);
        lblName.Text = piece.FullName;
        lblText.Text = text;
        Show();
        foreach (var effect in effects) ShowEffect(effect, image.Node);
        btnClose.Enabled = false;
        Later(1, () => btnClose.Enabled = true);
    }
    private protected static string MadeFor(EquipItemNew piece) => piece.ExclusiveFellowID == 0 ? ""
        : KeywordsMgr.T("MSG_EQUIP_INFO_EXCLUSIVE") + PlayerActorUtil.GetRoleName(piece.ExclusiveFellowID);

    [Click("BtnClose")] private protected virtual void GoOn() => Close();
}

/// <summary>A piece that was just made.</summary>
[Page(PAGE_ID_EQUIP_GET, "ui/equipment:EquipmentCombineUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIEquipGetPage : GearNewsPage
{
    [Opened("equipId")] readonly int equipId;

    protected override void FillContent()
    {
        base.FillContent();
        var piece = new EquipItemNew(equipId, 1);
        Tell(piece, KeywordsMgr.T("MSG_EQUIP_MADE"), MadeFor(piece), "fx_TreasureWakeUp_2_prefab", "UI_MakeTreasureUI_prefab");
    }
    private protected override void GoOn()
    {
        base.GoOn();
        EventMgr.Raise(EID_EQUIP_GET_CLOSE, 0);
    }
}

/// <summary>A piece that was drawn.</summary>
[Page(PAGE_ID_EQUIP_GET_SCROLL, "ui/equipment:EquipmentCombineUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIEquipGetScrollPage : GearNewsPage
{
    [Opened("equipID")] readonly int equipId;

    protected override void FillContent()
    {
        base.FillContent();
        EventMgr.Raise(EID_FELLOW_GET_SCROLL_OPEN, 0);
        var piece = new EquipItemNew(equipId, 1);
        Tell(piece, KeywordsMgr.T("MSG_EQUIP_DRAWN"), MadeFor(piece), "EFX_getheroscroll_prefab", "EFX_getheroscroll_1_prefab");
    }
    private protected override void GoOn()
    {
        EventMgr.Raise(EID_FELLOW_GET_SCROLL_CLOSE, 0);
        base.GoOn();
    }
}

/// <summary>Refining has opened a hidden attribute.</summary>
[Page(PAGE_ID_EQUIP_REFINE_UNLOCK, "ui/equipment:EquipmentCombineUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIEquipRefineUnlockPage : GearNewsPage
{
    [Opened("equipID")] readonly EquipItemNew piece = null!;
    [Opened("level")] readonly int level;
    [Opened("kind")] readonly int kind;
    [Opened("addValue")] readonly float added;

    protected override void FillContent()
    {
        base.FillContent();
        var opened = KeywordsMgr.T("MSG_EQUIP_REFINE_ACTIVE_NEW_ATTRIBUTE").Fill(level);
        var change = Change(piece, kind, added);
        Tell(piece, KeywordsMgr.T("MSG_EQUIP_REFINE_SUCCESS"), $"{opened}\n{change}", "EFX_TreasureWakeUpSuccess 1_1_prefab");
    }

    static string Change(EquipItemNew piece, int attribute, float gain)
    {
        var now = piece.GetCurAttrVal(attribute);
        string Plain(float value) => Stat.Amount(attribute, value).TrimStart('+');
        return $"{EquipAttributeDate.GetAttrName(attribute)}: {Plain(now - gain)}  →  {Plain(now)}  "
            + FontColorInfo.Coloured(Stat.Amount(attribute, gain), ColorInfo.green);
    }
}

using System.Collections;

namespace Velmora.Game;

/// <summary>Six parts lie round a gem. Those that are missing can be had from somebody; all six make it whole.</summary>
[Page(PAGE_ID_SNATCH_FRAGMENT, "ui/treasure:GetTreasureUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISnatchFragmentPage : UIBasePage
{
    [Opened("id")] readonly int openedId;
    [Opened("framementId")] readonly int fragment;
    [Opened("findItemID")] readonly int wanted;
    [Opened("frombattle")] readonly bool frombattle;

    Cells<int> gems = null!;
    /// <summary>The one for which he has come, also without any part of it.</summary>
    int sought;
    int mCurGemID;
    bool mbFromBattle, mbPlayAnim;

    static GemData Store => Player.GemMgr;
    GemItem? Gem => mCurGemID > 0 ? new(mCurGemID, 0, 0) : null;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mCurGemID = fragment != 0 ? Store.GetGemByGemFragmentID(fragment) : openedId != 0 ? openedId : wanted;
        sought = DataTableMgr.Instance.GetTreasureFragmentArrayTable(mCurGemID) is null ? 0 : mCurGemID;
        mbFromBattle = frombattle;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        gems = Cells<int>("ImgFrame/ScrollRectContent", id => id, (cell, id) =>
        {
            ItemCell.Fill(cell["ImgEquipment"], VirtualItem.Creator(id, (int)EItemType.GEM, 1), "", () => Choose(id));
            cell.Show("ImgEquipment/ImgLight", cell.Chosen);
            cell.Mark(ERD_TREASURE_LIST_COMBINE, id);
            cell.Tap(() => Choose(id));
        });
        for (var place = 0; place < FragmentItem.Places; place++)
        {
            var at = place;
            if (Template.Find<Button>($"ImgEquipment/ImgNoHave{place}") is { } missing) SetButtonEventListener(missing, () => Seek(at));
        }
        // What comes together is presented first.
        SetButtonEventListener(backBtn, () => { if (!mbPlayAnim) Close(); });
        Listen(this, EID_GEM_CONBINE_FRAGMENT, e => { if (e.Code == 0 && !mbPlayAnim) Run(Combine(mCurGemID)); });
        Refills(FillAll, EID_GEM_FRAGMENT_GOT, EID_UI_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        if (!Store.HasGotFragmentInfo) Ask(Store.RequestFragmentInfo);
        FillAll();
        Show();
        gems.ScrollTo(mCurGemID);
        if (mbFromBattle && !Player.SnatchMgr.HasGotFragment) Pages.OpenWhenIdle(PAGE_ID_SNATCH, null);
        mbFromBattle = false;
    }

    // Parts may have come while another page lay over this one.
    void Choose(int id)
    {
        if (mbPlayAnim) return;
        mCurGemID = id;
        FillAll();
    }

    void FillAll()
    {
        if (mbPlayAnim) return;
        int[] known = [.. Store.FragmentGem.Union(sought == 0 ? [] : [sought])];
        if (!known.Contains(mCurGemID)) mCurGemID = known.FirstOrDefault();
        foreach (var part in new[] { "ImgFrame", "Cloth", "ImgEquipment", "ImgGBInfo", "ImgFrameRight" })
            Template.Find(part)?.Active = mCurGemID > 0;
        Template.Find("GrpNo")?.Active = mCurGemID == 0;
        gems.Show(known, mCurGemID);
        // Also when the last gem has just been made.
        var whole = Store.CanCompoundFragment(mCurGemID);
        foreach (var part in new[] { "ImgEquipment/BtnGo", "Whole" }) Template.Find(part)?.Active = whole;
        foreach (var note in new[] { "ImgEquipment/Note", "ImgEquipment/LblNo", "Hint" }) Template.Find(note)?.Active = !whole;
        if (Gem is not { } gem) return;
        FillText(Template, "ImgGBInfo/GrpInfo/GrpName/Text", Quality.Coloured(gem));
        const string gives = "ImgFrameRight/GrpLevelMax/GrpProperty/GridContent/";
        foreach (var (place, type, value) in new[] { (0, gem.MainAttrType, gem.MainAttr), (1, gem.FightAttrType, gem.FightAttr) })
        {
            FillText(Template, $"{gives}Property{place}/LblProperty0", PlayerActorUtil.GetAttrName(type));
            FillText(Template, $"{gives}Property{place}/LblProperty0/LblNow", PlayerActorUtil.GetAttrValueDes(type, value, 0));
        }
        Looks.Icon(Template.Find<Picture>("ImgEquipment/ImgGem"), gem);
        FillParts();
    }

    void FillParts()
    {
        var held = Store.GetFragment(mCurGemID) ?? [];
        for (var place = 0; place < FragmentItem.Places; place++)
        {
            var part = held.Find(one => one.Pos == place + 1);
            Template.Find($"ImgEquipment/ImgNoHave{place}")?.Active = part is null;
            if (Template.Find($"ImgEquipment/ImgEquipment{place}") is not { } cell) continue;
            cell.Active = part is not null;
            if (part is null) continue;
            Looks.Icon(cell.Find<Picture>("ImgHave"), part);
            Looks.Frame(cell.Find<Picture>("ImgFrame"), part);
            FillText(cell, "ImgHave/ImgAmount/LblAmount", part.Count);
        }
        FillText(Template, "ImgEquipment/LblNo", KeywordsMgr.T("GEM_PARTS_MISSING").Fill(FragmentItem.Places - held.Count));
    }

    void Seek(int place)
    {
        if (mbPlayAnim || DataTableMgr.Instance.GetTreasureFragmentArrayTable(mCurGemID)?.Fragments.ElementAtOrDefault(
            place) is not (> 0 and var part)) return;
        Player.SnatchMgr.CurFragment = part;
        Pages.OpenPage(PAGE_ID_SNATCH);
    }

    [Click("ImgEquipment/BtnGo")]
    void OnClickCombine()
    {
        if (mbPlayAnim) return;
        if (Store.CanCompoundFragment(mCurGemID)) AskAndWait(() => Store.RequestCompoundFragment(mCurGemID));
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_FRAGMENT_NOTENOUGH"));
    }

    IEnumerator Combine(int gem)
    {
        mbPlayAnim = true;
        for (var place = 0; place < FragmentItem.Places; place++) Template.Find($"ImgEquipment/ImgEquipment{place}")?.Active = false;
        Template.Find("ImgEquipment/BtnGo")?.Active = false;
        Template.Find<Animator>("ImgEquipment")?.Trigger("Show");
        ShowEffect("FX_GetTrasureUI_prefab", Template.Find("ImgEquipment")!);
        yield return Wait.Seconds(1);
        (mbPlayAnim, sought) = (false, 0);
        FillAll();
        Pages.OpenPage(PAGE_ID_GET_GEM, new() { ["id"] = gem, ["overlap"] = true });
    }
}

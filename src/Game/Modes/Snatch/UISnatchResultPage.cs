using System.Collections;

namespace Velmora.Game;

/// <summary>What a look or a fight has brought: the part, or only pocket fluff. A touch closes it once everything lies there.</summary>
[Page(PAGE_ID_SEARCH_REWARD, "ui/treasure:TreasureRewardUIPage", Enter.Fade)]
public sealed class UISnatchResultPage : UIBattleEndPage
{
    [Opened("notfrombattle")] readonly bool notfrombattle;

    const float step = 0.1f, pause = 0.5f;
    const int inARow = 5, low = 330, high = 440;

    Cells<VirtualItem> upper = null!, lower = null!;
    bool mbFrombattle;

    private protected override bool? IsWon => mbFrombattle ? true : null;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mbFrombattle = !notfrombattle;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        (upper, lower) = (Row("GrpYesUp"), Row("GrpYesDown"));
        if (Template.Get<Button>() is { } all) SetButtonEventListener(all, OnClickClose);
    }

    Cells<VirtualItem> Row(string path) => Cells<VirtualItem>("ImgFrame/" + path, item => item, (cell, item) =>
    {
        Looks.Icon(cell.Node.Find<Picture>("ImgIco"), item);
        Looks.Frame(cell.Node.Find<Picture>("ImgFrame"), item);
        cell.Text("LblNumber", item.Count > 1 ? ShortNumber.Thousands(item.Count) : "");
    });

    protected override void FillContent()
    {
        base.FillContent();
        var snatch = Player.SnatchMgr;
        var tries = KeywordsMgr.T("MSG_GEM_SNATCH_N").Fill(snatch.RealSnatchTime);
        foreach (var part in new[] { "GrpTreasureGet", "GrpNo" }) Template.Find("ImgFrame/" + part)?.Active = false;
        Looks.Put(Template.Find<Picture>("ImgFrame/ImgTitle"), "res/atlas_cultivate",
            !snatch.HasGotFragment ? "treasure_text_none" : mbFrombattle ? "treasure_text_lueduoget" : "treasure_text_get", null);
        var found = VirtualItem.Creator(snatch.CurFragment, (int)EItemType.GEM_FRAGMENT, 1);
        Looks.Icon(Template.Find<Picture>("ImgFrame/GrpTreasureGet/List/item/ImgIco"), found);
        Looks.Frame(Template.Find<Picture>("ImgFrame/GrpTreasureGet/List/item/ImgFrame"), found);
        FillText(Template, "ImgFrame/GrpTreasureGet/LbNum", found.Name);
        FillText(Template, "ImgFrame/GrpTreasureGet/LblTimes", mbFrombattle ? Progress(snatch.CurFragment) : tries);
        FillText(Template, "ImgFrame/GrpNo/LbNum",
            mbFrombattle ? KeywordsMgr.T("MSG_GEM_NO_FRAGMENT") : KeywordsMgr.T("GEM_NONE_IN").Fill(snatch.RealSnatchTime));
        Template.Find("ImgFrame")!.NeedBox().Height = snatch.Rewards.Length > inARow ? high : low;
        upper.Clear();
        lower.Clear();
        Show();
        ShowEffect("fx_TreasureWakeUp_2_prefab", Template.Find("ImgFrame")!);
        Run(Present(snatch.Rewards, snatch.HasGotFragment));
    }

    /// <summary>How far the gem is with this part.</summary>
    static string Progress(int part)
    {
        var gem = Player.GemMgr.GetGemByGemFragmentID(part);
        var held = Player.GemMgr.GetFragment(gem)?.Count ?? 0;
        return held >= FragmentItem.Places ? KeywordsMgr.T("GEM_PARTS_WHOLE")
            : KeywordsMgr.T("GEM_PARTS_HELD").Fill(held, FragmentItem.Places);
    }

    IEnumerator Present(VirtualItem[] gains, bool found)
    {
        Template.Get<Button>()?.Enabled = false;
        // More than fit into one row are shared between two.
        var above = gains.Length > inARow ? gains.Length / 2 : 0;
        for (var count = 1; count <= gains.Length; count++)
        {
            if (count <= above) upper.Show(gains[..count]); else lower.Show(gains[above..count]);
            yield return Wait.Seconds(step);
        }
        Template.Find("ImgFrame/GrpTreasureGet")?.Active = found;
        if (found && Template.Find("ImgFrame/GrpTreasureGet/List/item") is { } part)
        {
            ShowEffect("fx_hero_zhanshi_prefab", part, 1);
            EffectUtility.Instance.ShowEffectByVirtualItem(part,
                VirtualItem.Creator(Player.SnatchMgr.CurFragment, (int)EItemType.GEM_FRAGMENT, 1), EffectCfg,
                Reveal.BattleGlows, SortingOrder, true);
        }
        Template.Find("ImgFrame/GrpNo")?.Active = !found;
        yield return Wait.Seconds(pause);
        Template.Get<Button>()?.Enabled = true;
    }

    void OnClickClose()
    {
        if (mbFrombattle) Leave(); else Close();
    }
}

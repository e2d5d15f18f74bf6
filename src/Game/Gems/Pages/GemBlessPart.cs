namespace Velmora.Game;

/// <summary>A blessing: nobody knows beforehand which float it fills, or whether. The player keeps what he likes.</summary>
[Template("ui/treasure:TreasureWishUIPage")]
sealed class GemBlessPart(UIGemDetailInfo page) : UIBasePanel(page)
{
    const int water = 120, mostAtOnce = 10;
    const string atlas = "res/atlas_cultivate";

    [Widget("GrpBall{i}", Count = 2)] readonly Node[] balls = [];
    [Widget("BtnGo")] readonly Button btnGo = null!;
    [Widget("BtnGoTen")] readonly Button btnGoTen = null!;

    GemItem Gem => page.Gem;
    UIGemDetailInfo.DeltaAttr? was;
    (int Main, int Fight) kept;
    int Times => Math.Min(Gem.GetEnableMaxBlessCnt(1, false) is > 0 and var most ? most : mostAtOnce, mostAtOnce);

    protected override void Initialize()
    {
        Listen(this, EID_GEM_BLESS, e => { if (e.Code == 0) OnBlessed(); });
        Listen(this, EID_GEM_SAVE_BLESS, e => { if (e.Code == 0) OnBlessSaved(); });
    }

    protected override void Fill()
    {
        page.FillText(Body, "ImgHave/LblCost", Player.Inventory.GetItemQuantity(water));
        FillBall(balls[0], Gem.MainAttrType, Gem.BlessMainAttr, Gem.MaxBlessMainAttr, Gem.DeltaUpMainAttr);
        FillBall(balls[1], Gem.FightAttrType, Gem.BlessFightAttr, Gem.MaxBlessFightAttr, Gem.DeltaUpFightAttr);

        var price = GemItem.GetBlessMaterial(Gem.Level);
        FillCost("GrpCost/ImgCoin", price.Find(item => item.Type == (int)EItemType.BASE));
        FillCost("GrpCost/ImgDiamond", price.FindLast(item => item.Type != (int)EItemType.BASE));

        var waits = Gem.NeedSave;
        page.FillText(btnGo.Node, "Text", KeywordsMgr.T(waits ? "BTN_CANCEL" : "MSG_GEM_DETAIL_BLESS"));
        page.FillText(btnGoTen.Node, "Text",
            waits ? KeywordsMgr.T("MSG_GEM_DETAIL_SAVE") : KeywordsMgr.T("MSG_GEM_DETAIL_BLESS_N").Fill(Times));
        btnGo.Node.Get<Picture>()?.Grey = waits && Better;
        // Why it is grey.
        (Body!.Find("LblBetter")!.Active, Body.Find("LblChance")!.Active) = (waits && Better, !(waits && Better));
        page.FillText(Body, "LblBetter", KeywordsMgr.T("MSG_GEM_SAVE_TIPS"));
        Looks.Put(btnGoTen.Node.Get<Picture>(), "res/atlas_newcommon", waits ? "btn_normal" : "btn_yellow", null);
    }
    bool Better => Gem is { DeltaUpMainAttr: > 0, DeltaUpFightAttr: > 0 };

    void FillBall(Node ball, int attribute, int blessed, int limit, int change)
    {
        // As the other pages tell it: shares in per cent.
        string Told(int value) => PlayerActorUtil.GetAttrValueDes(attribute, GemItem.Counted(attribute, value), 0);
        page.FillText(ball, "Text", $"{Told(blessed)}/{Told(limit)}");
        page.FillText(ball, "GrpProperty/LbLProperty", PlayerActorUtil.GetAttrName(attribute));
        page.FillText(ball, "GrpProperty/LblAmount", !Gem.NeedSave ? "" : change < 0 ? $"<color={ColorInfo.red}>{Told(change)}</color>"
            : $"<color={ColorInfo.green}>+{Told(change)}</color>");
        LiquidBall.Fill(ball, (float)blessed / limit);
        var colour = attribute switch { 1 => 1, 2 => 3, 3 => 2, _ => 4 };
        Looks.Put(ball.Find<Picture>("Image/ImgBG"), atlas, $"Treasure_BallNo{colour}");
        Looks.Put(ball.Find<Picture>("Mask/Image"), atlas, $"Treasure_Ball{colour}");
        Looks.Put(ball.Find<Picture>("ImgLevel"), atlas, $"Treasure_Level{colour}");
    }

    void FillCost(string path, VirtualItem? cost)
    {
        Body!.Find(path)?.Active = cost is not null;
        if (cost is not null)
            page.FillText(Body, path + "/LblAmount", "X" + Toned.Price(cost.ID, cost.Type, cost.Count));
    }

    [Click("ImgHave/BtnWay")] void OnShowWay() => UITipsMgr.Instance.ShowFindPathDlg(water, true);
    [Click("ImgHave/ImgCoin")] void OnShowWater() => UIMessage.Instance.ShowDetailInfoByID(water, Body!.Find("ImgHave/ImgCoin"));

    [Click("GrpCost/ImgDiamond/Image")]
    void OnShowCost() => UIMessage.Instance.ShowDetailInfoByID(water, Body!.Find("GrpCost/ImgDiamond/Image"));

    [Click("BtnGo")] void OnClickBless() { if (Gem.NeedSave) Drop(); else Bless(1); }

    /// <summary>What was not kept is gone, unless it is better in every way.</summary>
    void Drop()
    {
        if (Better) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_GEM_SAVE_TIPS"));
        else
        {
            (Gem.NeedSave, Gem.DeltaUpMainAttr, Gem.DeltaUpFightAttr) = (false, 0, 0);
            Fill();
            Rest();
        }
    }

    void Bless(int times)
    {
        if (Gem.IsBlessAttrMax) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_GEM_BLESS_MAX"));
        else if (Gem.CanBless(times)) page.Ask(() => Gem.RequastBless(times));
    }

    [Click("BtnGoTen")]
    void OnClickBlessTen()
    {
        if (!Gem.NeedSave) { Bless(Math.Max(Math.Min(Gem.GetEnableMaxBlessCnt(1, false), mostAtOnce), 1)); return; }
        (was, kept) = (UIGemDetailInfo.DeltaAttr.Of(Gem), (Gem.DeltaUpMainAttr, Gem.DeltaUpFightAttr));
        page.Ask(Gem.RequestSaveBless);
    }

    // The buttons mean something else now, and a second press was still meant for the first.
    void Rest() => Body!.Need<Group>().Rest(0.5);

    void OnBlessed()
    {
        Refresh();
        Rest();
    }

    void OnBlessSaved()
    {
        page.FillGemInfo();
        Rest();
        if (was?.Gem != Gem) return;
        Splash(balls[0], kept.Main);
        Splash(balls[1], kept.Fight);
        page.ShowAttrChange(was, btnGoTen.Node, woke: false);
    }

    void Splash(Node ball, int change)
    {
        if (change == 0) return;
        page.ShowEffect("fx_TreasureWishUIPage_light_prefab", ball, 1);
        page.ShowEffect(change > 0 ? "fx_TreasureWishUIPage_purple_perfab" : "fx_TreasureWishUIPage_purple_down_perfab",
            ball.Find("Mask"), 1);
    }
}

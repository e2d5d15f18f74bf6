namespace Velmora.Game;

/// <summary>Potential: five balls that sea hearts fill, one round at a time or five.</summary>
[Template("ui/fellow:PotentialPart")]
sealed class PotentialPart(UIFellowAttrPage page) : HeroPart(page)
{
    const int single = 1, fivefold = 2, heart = (int)EItemID.SEA_HEART, nobody = 99;
    static readonly string[] colours = ["green", "red", "blue", "red", "blue"];
    static List<int> Shown => EnumInfo.PlayerActor12AttrInfo.NextAttr2List;

    [Widget("GrpProperty/GrpBall{i}", Count = 5)] readonly Node[] balls = [];

    /// <summary>Rounds of one kind; another level or kind begins anew.</summary>
    sealed record Rounds(PlayerActor Hero, int Level, int Kind)
    {
        public int Times;
    }
    Rounds? rounds;
    Batch<Rounds> batch = null!;
    int StamulateLevel = RolePotentialData.ActiveLevelMin;

    protected override void Initialize()
    {
        batch = new(1, Send, EID_FELLOW_POTENTIAL_ACTIVE, (refused, _) => { if (rounds == refused) rounds = null; }) { Prompt = true };
        Page.Raises(Body!.Find("GrpStimulate/BtnStimulate"), () => Stimulate(single, 1));
        Page.Raises(Body.Find("GrpStimulate/BtnStimulate5"), () => Stimulate(fivefold, 5));
        Listen(this, EID_FELLOW_POTENTIAL_ACTIVE, OnPotentialEvt);
    }

    public override bool Settle() => batch?.Flush() == true;

    protected override void Fill()
    {
        if (Hero.PotentialData is not { } potential) return;
        foreach (var (i, id) in Shown.Index())
        {
            var (value, cap) = (potential.GetAttr(id), potential.GetMaxAttr(id));
            balls[i].Find<Picture>("Mask/Liquid")?.Sprite = Sprites.Find($"liquid_{colours[i]}");
            LiquidBall.Fill(balls[i], cap == 0 ? 0 : (float)value / cap);
            Page.FillText(balls[i], "Text", $"{value}/{cap}");
        }
        UIUtility.FillSpesialIcon(heart, Body!.Find<Picture>("GrpStimulate/GrpStone/ImgStone"));
        Text("GrpStimulate/GrpStone/LblAmount", Player.Inventory.GetItemQuantity(heart));
        var five = DataTableMgr.Instance.GetRoleVipLevelTable(Player.VIPLv) is { AutoEnchant: not 0 };
        Show("GrpStimulate/BtnStimulate5", five);
        Show("GrpStimulate/BtnStimulate5Lock", !five);
        FillCost();
    }

    void FillCost()
    {
        for (var level = 0; level < RolePotentialData.ActiveLevelMax; level++)
            Show($"GrpStimulate/Level{level}/Nike", level + 1 == StamulateLevel);
        foreach (var (i, id) in Shown.Index())
        {
            var (value, cap) = (Hero.PotentialData!.GetAttr(id), Hero.PotentialData.GetMaxAttr(id));
            var gain = Math.Min(PotentialRules.Step(cap, StamulateLevel), cap - value);
            Page.FillText(balls[i], "LblName", PlayerActorUtil.GetAttrName(id) + (gain > 0 ? " " + Toned.Change(gain) : ""));
        }
        if (RolePotentialData.GetStamulateNeed(Hero.RoleMark, StamulateLevel) is not { Count: > 0 } costs) return;
        Price("GrpStimulate/Cost/ImgStone", costs[0]);
        Price("GrpStimulate/Cost/ImgDiamond", costs.ElementAtOrDefault(1));
    }

    [Click("GrpStimulate/Level{i}", Count = RolePotentialData.ActiveLevelMax)]
    void OnClickPotentialLevel(int level)
    {
        StamulateLevel = level + 1;
        FillCost();
    }

    bool Stimulate(int kind, int times)
    {
        if (Page.mbDoingAnim) return true;
        var wish = new Rounds(Hero, StamulateLevel, kind);
        if (rounds is null || (rounds.Hero, rounds.Level, rounds.Kind) != (wish.Hero, wish.Level, wish.Kind)) rounds = wish;
        // What still waits has to be paid too.
        if (!Hero.PotentialData!.CanStamulate(Hero.RoleMark, StamulateLevel, rounds.Times + times)) return false;
        rounds.Times += times;
        batch.Add(rounds, count: times);
        return true;
    }

    int Send(Rounds sent, int[] counts)
    {
        if (sent.Hero == Hero) Page.Remember();
        var answer = Page.Ask(() => sent.Hero.PotentialData!.RequestAddPotential(sent.Level, counts[0], sent.Kind));
        if (answer == RPCCallRecord.Sent && rounds == sent) rounds = null;
        return answer;
    }

    void OnPotentialEvt(CoreEvent e)
    {
        if (e.Code != 0) return;
        Refresh();
        if (!IsShown || Page.before?.Hero != Hero) return;
        foreach (var (i, id) in Shown.Index())
        {
            if (Page.before.GetDeltaAttr(id) > 0) Page.ShowEffect($"fx_PotentialPart_levelup_{colours[i]}_prefab", balls[i], 0.6f);
            if (Hero.PotentialData!.GetCrit(id) != 0) Page.ReActiveGoForTime(balls[i].Find("Up"), 1);
        }
        // Once, however many have risen.
        if (Shown.Exists(id => Page.before.GetDeltaAttr(id) > 0)) MusicMgr.Instance?.PlayUISound("Audio_level");
        Page.ShowAttrChange();
        Page.FillGrpInfo();
    }

    [Click("GrpStimulate/GrpStone/BtnWay")] void OnShowWay() => UITipsMgr.Instance.ShowFindPathDlg(heart, 0, true);

    [Click("GrpStimulate/BtnStimulate5Lock")]
    void OnClickStimulateLock() => UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_UNLOCK_BY_VIP_LEVEL").Fill(
        DataTableMgr.Instance.Rows<RoleVipLevelTable>().Where(row => row.AutoEnchant != 0).Select(row => row.id).Append(nobody).Min()));
}

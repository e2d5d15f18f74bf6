using System.Collections;

namespace Velmora.Game;

/// <summary>
/// A battle is won: stars, what the heroes have learned, then one reward after the other. It uses up the player's
/// <see cref="BattleResultData"/>, so it can be shown once. A touch anywhere leads back.
/// </summary>
[Page(PAGE_ID_BATTLEVICTORYPAGE, "ui/battle:BattleEndVictoryPage", Enter.Fade, IsTop = true)]
public sealed class UIBattleVictoryPage : UIBattleEndPage
{
    const int freight = SceneTypes.SCENE_TYPE_FREIGHT;
    /// <summary>A level fills in so many steps, however long it is.</summary>
    const int steps = 50;

    [Widget("")] readonly Button btnLeave = null!;
    [Widget("BtnBack")] readonly Button btnBack = null!;
    [Widget("BtnNext")] readonly Button btnNext = null!;
    [Widget("BtnData")] readonly Button btnData = null!;
    [Widget("GrpContent/GrpItem")] readonly Node grpItem = null!;
    [Widget("Leader")] readonly Node leader = null!;
    [Widget("GrpCall")] readonly Node call = null!;
    [Widget("GrpContent/GrpItem/MultiGet")] readonly Picture imgMultiGet = null!;
    [Widget("GrpContent/GrpReward")] readonly Node grpReward = null!;
    [Widget("GrpContent/GrpNumber")] readonly Node grpNumber = null!;

    readonly record struct Gain(VirtualItem Item, bool Gala);

    BattleResultData result = null!;
    Cells<ResultFellowItem> heroes = null!;
    Cells<Gain> rewards = null!;
    Gain[] gains = [];
    /// <summary>Robbed on a day on which cargo is worth twice as much.</summary>
    bool isDouble;

    protected override void InitializePage()
    {
        base.InitializePage();
        heroes = Cells<ResultFellowItem>("GrpContent/GridFellowPanel", hero => hero.Id, FillHero);
        Listen(this, EID_BATTLE_START_TOWER, e => { if (e.Code == 0) Close(); });
        rewards = Cells<Gain>("GrpContent/GrpItem/Mask/GridItemPanel", gain => gain.Item, FillReward);
    }

    protected override void FillContent()
    {
        base.FillContent();
        result = Player.BattleResult;
        (isDouble, Player.CrossServiceResourceMgr.IsDouble) = (Player.CrossServiceResourceMgr.IsDouble, false);
        for (var i = 0; i < 3; i++) Template.Find($"GrpStar/Star{i}")?.Active = i < result.Star;
        Template.Find("GrpStar/Lost")?.Active = result.Star > 0;
        heroes.Clear();
        rewards.Clear();
        FillNumbers();
        btnNext.Node.Active = Player.TowerMgr is { IsTowerMode: true, Current.Level: < Steps.Landings };
        if (btnNext.Node.Active) Looks.Put(btnBack.Node.Get<Picture>(), "res/atlas_newcommon", "btn_normal");
        grpItem.Active = grpReward.Active = grpNumber.Active = false;
        // What the bag holds already is only shown here, so nobody has to wait for it without rewards.
        SetExit(result.IsEmpty);
        Show();
        Run(Present(Leader.Show(this, leader, won: true)));
    }

    /// <summary>The skills stood where the buttons are, and fingers are still busy with them.</summary>
    void SetExit(bool open) =>
        btnLeave.Interactable = btnBack.Interactable = btnNext.Interactable = btnData.Interactable = open;

    void FillNumbers()
    {
        var goods = Player.SceneMgr.CurSceneItem?.Type != freight;
        FillText(grpNumber, "ImgLV/LblLV", $"{result.CurrentLevel}");
        grpNumber.Find("ImgShip")?.Active = result.DeltaShipFame > 0;
        FillText(grpNumber, "ImgShip/LblShip", $"+{result.DeltaShipFame}");
        FillText(grpNumber, "ImgLV/LblEXP", goods && result.DeltaExp > 0 ? $"Exp: +{result.DeltaExp}" : "");
        grpReward.Find("ImgMoney")?.Active = grpReward.Find("Line")!.Active = goods && result.DeltaGolds > 0;
        FillText(grpReward, "ImgMoney/LblMoney", $"+{result.DeltaGolds}");
    }

    IEnumerator Present(int cheering)
    {
        try
        {
            yield return Wait.Seconds(0.7f);
            heroes.Show(result.FellowExps);
            // Where nobody learns anything, the place speaks for itself.
            if (result.FellowExps.Count == 0 && Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
            {
                FillText(Template, "GrpContent/GrpStage/Name", stage.Name);
                var words = Player.SceneMgr.CurSceneItem.Type == SceneTypes.SCENE_TYPE_ARENA && Climbed() is { } climbed
                    ? climbed : stage.Describe;
                FillText(Template, "GrpContent/GrpStage/Text", words);
                if (words == "") Template.Find("GrpContent/GrpStage/Name")!.NeedBox().Fill();
                Template.Find("GrpContent/GrpStage")?.Active = true;
            }
            if (cheering != 0)
            {
                HeroCall.Voice(cheering, CallMoment.Victory);
                HeroCall.Caption(call, cheering, CallMoment.Victory);
            }
            result.FellowExps.Clear();
            if (result.IsEmpty) yield break;
            yield return Wait.Seconds(1);
            var times = Player.SceneMgr.CurSceneItem?.CurrentDungeon is { WasFirstWin: true } ? 0 : Player.CheckMultiGetState(0, false);
            Looks.Multiple(imgMultiGet, times);
            grpItem.Active = grpReward.Active = grpNumber.Active = true;
            gains = [.. result.Rewards.Values.Select(item => new Gain(item, false)),
                .. result.GalaDropRewards.Values.Select(item => new Gain(item, true))];
            // From now on the items are this page's.
            result.Rewards.Clear();
            result.GalaDropRewards.Clear();
            yield return Reveal.All(this, rewards, gains, gain => gain.Item, between: 0.2f);
            yield return Wait.Seconds(Reveal.Seen);
        }
        finally { if (!IsDisposed) SetExit(true); }
    }

    /// <summary>What a fight in a loft was about.</summary>
    static string? Climbed() => Player.LoftMgr.Climb is var (from, to) && to < from
        ? KeywordsMgr.T("LOFT_CLIMBED").Fill(from, to) : null;

    void FillReward(Cell cell, Gain gain)
    {
        ItemCell.Fill(cell.Node, gain.Item);
        cell.Show("GalaIcon", gain.Gala);
        cell.Show("ImgDouble", isDouble);
        Looks.BadgeStars(cell["GrpStar"], gain.Item);
        foreach (var glow in Reveal.Glows) cell.Show(glow, false);
    }

    void FillHero(Cell cell, ResultFellowItem before)
    {
        if (Player.FellowInventory.GetFellow(before.Id) is not { } hero) { cell.Node.Active = false; return; }
        HeroCard.Fill(cell["GrpFellow"], hero);
        cell.Show("ImgLevelUp", false);
        Run(Grow(cell, hero, before));
    }

    IEnumerator Grow(Cell cell, PlayerActor hero, ResultFellowItem before)
    {
        var (bar, level, exp, gained) = (cell.Node.Find<Slider>("SliderExp"), before.PreLevel, (float)before.PreExp, 0f);
        Tell(0);
        yield return Wait.Seconds(0.1f);
        while (level < hero.Level || exp < hero.Exp)
        {
            float need = hero.GetMaxExp(level);
            // A level that no table knows cannot be filled.
            if (need <= 0) { level = hero.Level; break; }
            exp += need / steps;
            gained += need / steps;
            if (exp >= hero.Exp && level == hero.Level) (gained, exp) = (gained - (exp - hero.Exp), hero.Exp);
            else if (exp >= need && level < hero.Level)
            {
                (gained, exp, level) = (gained - (exp - need), 0, level + 1);
                cell.Show("ImgLevelUp", true);
                ShowEffect("fx_victory_level_prefab", cell["GrpFellow"]);
            }
            Tell(exp / need);
            yield return Wait.Seconds(0.01f);
        }
        Tell(Tales.Filled(hero));

        void Tell(float share)
        {
            bar?.Value = share;
            cell.Text("GrpFellow/Level", level);
            cell.Text("LblExp", gained > 0 ? $"Exp: +{MathF.Round(gained)}" : "");
        }
    }

    [Click("")] void OnClickClose() => Leave();
    [Click("BtnBack")] void OnClickBack() => Leave();
    /// <summary>Up the Steps without walking down first. Whoever can't is led back.</summary>
    [Click("BtnNext")] void OnClickBtnNextTowerLevel() { if (!Player.TowerMgr.StartNextBattle()) Leave(); }
    [Click("BtnData")] void OnClickData() => ShowStatistics();

    public override void Dispose()
    {
        foreach (var gain in gains) gain.Item.Dispose();
        gains = [];
        base.Dispose();
    }
}

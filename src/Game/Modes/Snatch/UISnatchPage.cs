namespace Velmora.Game;

/// <summary>Five captains who have the missing part, and the chance to look about oneself.</summary>
[Page(PAGE_ID_SNATCH, "ui/treasure:RobTreasureUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UISnatchPage : UIBasePage
{
    const int energy = (int)EItemID.ENEGY, once = 1, often = 10;
    const string bar = "AnimeMidRect/GrpDown/";

    [Widget("GrpEnemyInfo")] readonly Node details = null!;
    [Widget(bar + "SliderFellowStone")] readonly Slider? star = null;

    /// <summary>The part is found: nothing is left to do here.</summary>
    bool NeedClose;

    static SnatchData Snatch => Player.SnatchMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        details.Active = false;
        for (var place = 0; place < 5; place++)
        {
            var at = place;
            if (Card(place) is not { } card) continue;
            card.Active = false;
            if (card.Find("ImgMask/ImgSkill") is { } face) ItemCell.Tap(face, () => ShowDetails(at));
            if (card.Find<Button>("BtnGo") is { } go) SetButtonEventListener(go, () => Fight(at));
        }
        if (Template.Find("AnimeMidRect/GrpUp/take/Image") is { } oil)
            ItemCell.Tap(oil, () => UIMessage.Instance.ShowDetailInfoByID(energy, oil));
        Listen(this, EID_GEM_SNATCH_GOT_ENEMY, e => { if (e.Code == 0) FillEnemies(); });
        Refills(FillEnemies);
        // Whoever is refused may have looked at those of yesterday.
        Listen(this, EID_GEM_START_SNATCH, e => { if (e.IsRefused) Snatch.RequestEnemyData(); });
        Listen(this, EID_SERVER_TIME_NOTIFY, _ => Ask(Snatch.RequestEnemyData), When.Shown);
        Listen(this, EID_GEM_END_SNATCH, e =>
        {
            if (e.Code != 0) return;
            NeedClose |= Snatch.HasGotFragment;
            FillEnemies();
            Pages.OpenPage(PAGE_ID_SEARCH_REWARD, new() { ["notfrombattle"] = true, ["overlap"] = true });
        });
    }

    Node? Card(int place) => Template.Find($"AnimeMidRect/GrpMid/GridContent/GrpFellow{place}");

    protected override void FillContent()
    {
        base.FillContent();
        Ask(Snatch.RequestEnemyData);
        Show();
    }

    public override void Show()
    {
        base.Show();
        if (NeedClose) Close();
    }

    // Green is what helps the one who comes for the part.
    static string Odds(EnemyData enemy) => enemy.Rate
        ? $"<color={ColorInfo.green}>{KeywordsMgr.T("MSG_GEM_HIGH_RATE")}</color>"
        : $"<color={ColorInfo.red}>{KeywordsMgr.T("MSG_GEM_LOW_RATE")}</color>";

    void FillEnemies()
    {
        FillText(Template, "AnimeMidRect/GrpUp/take/LblCost", Toned.Price(SnatchData.Cost, Player.Energy));
        for (var place = 0; place < 5; place++)
        {
            if (Card(place) is not { } card) continue;
            card.Active = Snatch.GetEnemyByIndex(place) is not null;
            if (Snatch.GetEnemyByIndex(place) is not { } enemy) continue;
            UIUtility.FillPlayerIcon(enemy, card.Find<Picture>("ImgMask/ImgSkill"));
            FillText(card, "LblName", PlayerText.Defuse(enemy.Name));
            FillText(card, "LblKind", Odds(enemy));
            FillText(card, "ImgBGFight/GrpAmount/Text", enemy.FightForce);
        }
        star.IfAlive()?.Value = (float)Snatch.LuckyStar / SnatchData.MaxLuckyStar;
        FillText(Template, bar + "LblNumberFellowStone", $"{Snatch.LuckyStar}/{SnatchData.MaxLuckyStar}");
    }

    void ShowDetails(int place)
    {
        if (Snatch.GetEnemyByIndex(place) is not { } enemy) return;
        details.Active = true;
        FillText(details, "ImgFrame/LblName", PlayerText.Defuse(enemy.Name));
        FillText(details, "ImgFrame/GrpFight/LblAmount", enemy.FightForce);
        FillText(details, "ImgFrame/LblKind", Odds(enemy));
        for (var at = 0; at < 5; at++)
        {
            if (details.Find($"ImgFrame/GridContent/BtnFellow{at}") is not { } cell) continue;
            cell.Active = at < enemy.Heros.Length;
            if (!cell.Active) continue;
            var hero = enemy.Heros[at];
            Looks.Icon(cell.Find<Picture>("Hero0/ImgHero"), hero);
            Looks.Frame(cell.Find<Picture>("Hero0/ImgFrame"), hero);
            FillText(cell, "Hero0/ImgLevelBg/LblNumberLevel", hero.Level);
            cell.Find("Hero0/LblCaptain")?.Active = hero.IsCaptain;
            Looks.Stars(cell.Find("Hero0/GrpFellowStar"), hero.Star);
        }
    }
    [Click("GrpEnemyInfo/BtnClose")] void OnClickCloseInfo() => details.Active = false;

    static bool Pays(int tries)
    {
        if (Player.Energy >= SnatchData.Cost * tries) return true;
        UITipsMgr.Instance.OfferOil(SnatchData.Cost * tries);
        return false;
    }

    // The gate keeps a second search back until the first has ended.
    void Search(int tries) { if (Pays(tries)) AskAndWait(() => Snatch.RequestSearch(Snatch.CurFragment, tries)); }
    [Click("AnimeMidRect/GrpUp/BtnOne")] void OnClickOne() => Search(once);
    [Click("AnimeMidRect/GrpUp/BtnTen")] void OnClickTen() => Search(often);

    void Fight(int place)
    {
        if (!Pays(once)) return;
        if (Snatch.GetEnemyByIndex(place) is { HasHero: true }) Snatch.StartBattle(place, Snatch.CurFragment);
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_GEM_SNATCH_NO_HERO_INFO"));
    }
}

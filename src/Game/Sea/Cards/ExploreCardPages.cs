/*
 * Shows the three pages of the card board: a card that is turned, the repair of the ship and the
 * crew before a fight. They read the board from Player.Explore or the values they were opened
 * with, and leave changes to requests or to the battle start. The card page runs in two steps,
 * turning and then closing, while the other two check their conditions on the click and stay open
 * if one fails.
 */
namespace Velmora.Game;

/// <summary>A card of the sea. It is turned first; then one goes on.</summary>
[Page(PAGE_ID_EXPLORE_CARD, "ui/explore:ExploreCardUIPage", Enter.Fade, Leave.Fade,
    IsTop = true, IsShow3DBackground = false, FillsOnce = true)]
public sealed class UIExploreCardPage : UIBasePage
{
    [Opened("gains")] readonly ProtoItemInfo[] Gains = [];
    [Opened("type")] readonly int Type;

    const int stories = 3;
    /// <summary>
    /// False until the first tap on the card, OK or back. It decides whether OK turns the card or
    /// closes the page.
    /// </summary>
    bool turned;

    /// <summary>
    /// Picks the picture for a kind of card. Chance, empty and unknown kinds share the wave, so a
    /// new kind shows as a wave until it gets a line here.
    /// </summary>
    internal static void Sign(Picture? sign, int type)
    {
        var (package, sprite) = type switch
        {
            ExploreData.Type_Naval_Ship => ("res/atlas_shipments", "shipments_icon_ink"),
            ExploreData.Type_Pirate_Ship => ("res/atlas_shipments", "shipments_icon_moon"),
            ExploreData.Type_Special_Event => ("symbols", "scroll"),
            ExploreData.Type_Chest => ("symbols", "chest"),
            ExploreData.Type_Bomb => ("symbols", "bomb"),
            ExploreData.Type_Boss => ("symbols", "crown"),
            ExploreData.Type_Start => ("symbols", "anchor"),
            _ => ("symbols", "wave"),
        };
        Looks.Put(sign, package, sprite);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Template.Find("Card/Face")?.Active = false;
        Show();
    }

    [Click("Card")]
    void OnClickCard()
    {
        if (turned) return;
        turned = true;
        Sign(Template.Find<Picture>("Card/Face/Sign"), Type);
        Template.Find("Card/Face")?.Active = true;
        // A chance that was none has stories of its own.
        var kind = Type == ExploreData.Type_Random_Event && Gains.Length == 0 ? ExploreData.Type_Null : Type;
        // Picks one of three texts by the current card's number: card 7 gives 7 % 3 = 1, so the
        // key ends in 2. The board must already stand on the turned card, as RequestTurn sees to
        // by taking the board before it calls back.
        FillText(Template, "GrpReward/Hint", KeywordsMgr.T($"CARDS_SAYS_{kind}_{1 + Player.Explore.CurExploreItem.ID % stories}"));
    }

    [Click("GrpReward/BtnOK")]
    void OnClickOK()
    {
        if (!turned) { OnClickCard(); return; }
        Close();
        new Gains(RewardFrom.Unknown, Gains).Toast();
    }
    /// <summary>
    /// Going back counts as OK, so the first press turns the card and only the next one leaves.
    /// </summary>
    protected internal override void GoBack() => OnClickOK();
}

/// <summary>The ship on the board of cards can be mended, so many times and for glints.</summary>
[Page(PAGE_ID_EXPLORE_REPAIR, "ui/explore:ExploreRepairUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIExploreRepairPage : UIBasePage
{
    static ExploreData Board => Player.Explore;
    /// <summary>
    /// Kept from the last fill, so the click is checked against the price that the player sees.
    /// </summary>
    int price;

    protected override void FillContent()
    {
        base.FillContent();
        price = Board.Price;
        var (left, none) = ($"{Board.CurRepairCount}/{Board.TotalRepairCount}", Board.CurRepairCount < 1);
        FillText(Template, "Cost/LblNum", Toned.Price(price, Player.Credit));
        FillText(Template, "LeftTime/Amount", Toned.Short(left, none));
        // Grey is only a look: the button still takes clicks and then says that no repair is left.
        Looks.Put(Template.Find<Picture>("BtnRepair/Image"), "res/atlas_newcommon", none ? "btn_grey" : "btn_yellow", null);
        Show();
    }

    [Click("BtnRepair")]
    void OnClickRepair()
    {
        // The count comes before the price, so nobody is offered glints for a repair that can't be
        // had. The page closes only when the request ends with code 0.
        if (Board.CurRepairCount < 1) Pages.MessagePopUp(KeywordsMgr.T("MSG_EXPLORE_NO_REPAIR_TIME"));
        else if (Player.Credit < price) UITipsMgr.Instance.OfferGlints();
        else Ask(() => Board.RequestRepair(() => Close()));
    }
}

/// <summary>Who goes over the rail, before a fight on the board of cards.</summary>
[Page(PAGE_ID_EXPLORE_TEAM, "ui/explore:ExploreTeamUIPage", Enter.Fade, Leave.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIExploreTeamPage : UIBasePage
{
    [Opened("fightType")] readonly int fightType;

    const string frame = "GrpFrame/";
    const int scene = ExploreData.Scene, stage = ExploreData.Stage, places = 5;

    protected override void InitializePage()
    {
        base.InitializePage();
        // A change of fellow, team or captain elsewhere redraws the places while this page lives.
        foreach (var news in new[] { EID_FTEAM_FELLOWSWITCH, EID_FTEAM_TEAMSWITCH, EID_FTEAM_SETCAPTAIN })
            Listen(this, news, _ => Refill(this, FillTeam));
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Only the navy and the pirates have a ribbon text of their own; for other fights the
        // template's text stays.
        if (fightType switch { ExploreData.Type_Naval_Ship => "NAVAL", ExploreData.Type_Pirate_Ship => "PIRATE",
            _ => null } is { } kind)
            FillText(Template, frame + "Ribbon/Text", KeywordsMgr.T($"MSG_EXPLORE_BATTLE_{kind}_SHIP"));
        FillTeam();
        Show();
    }

    void FillTeam()
    {
        // Takes the active team, or else the first one. With neither, the team is null and all
        // five places show as empty.
        var team = (Player.FightTeamData.CurrentActiveTeamPrefab ?? Player.FightTeamData.FightTeamPrefabs.FirstOrDefault())?.TeamActors;
        for (var place = 0; place < places; place++)
        {
            var (hero, cell) = (team?.ElementAtOrDefault(place)?.Actor, Template.Find($"{frame}GrpTeam/GridContent/BtnFellow{place}"));
            cell?.Find("ImgNo")?.Active = hero is null;
            cell?.Find("Hero0")?.Active = hero is not null;
            // The hero's picture is already hidden for an empty place, so nothing is left to fill.
            if (hero is null || cell?.Find("Hero0") is not { } card) continue;
            UIUtility.FillIcon(hero, card.Find<Picture>("ImgHero"));
            UIUtility.FillFrame(hero, card.Find<Picture>("ImgFrame"));
            card.Find("ImgCaptain")?.Active = hero.IsCaptain;
            FillText(card, "ImgLevelBg/LblNumberLevel", hero.Level);
            Looks.Stars(card.Find("GrpFellowStar"), hero.Star);
        }
    }

    [Click(frame + "BtnChange")] void OnClickChange() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM, new() { ["hideAll"] = true });
    [Click(frame + "BtnGo")]
    void OnClickBattle()
    {
        if (!Crews.Muster()) return;
        // The stage is checked by its number after it is made; if that differs, the player gets a
        // message and the page stays open.
        if (new DungeonItem(scene, stage, true) is not { Id: stage } fight)
        {
            Pages.MessagePopUp(KeywordsMgr.T("MSG_DUNGEONCHOOSE_LOCKED"));
            return;
        }
        Close();
        // The scene must carry this stage, because RequestEndFight reads it from there and updates
        // no battle result without it.
        Player.BattleStartEndMgr.StartBattle(() => Player.SceneMgr.CurSceneItem = new(scene) { CurrentDungeon = fight });
    }
}

using System.Collections;

namespace Velmora.Game;

/// <summary>Four seas, some of them open today. A second touch on the chosen one sails there.</summary>
[Page(PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD, "ui/expedition:ExpeditionChooseBattlefieldUIPage", Enter.Fade, IsTop = true,
    IsShow3DBackground = false)]
public sealed class UIExpeditionChooseBattlefieldPage : UIBasePage
{
    const string seas = "GrpBattlefield/Battlefield", bottom = "GrpBottomBar/";
    const int pennantShop = 2;
    static readonly Colour shut = new(1, 1, 1, 100 / 255f), open = new(1, 1, 1);

    Cells<ItemData> drops = null!;

    static ExpeditionData Expedition => Player.ExpeditionMgr;

    protected override void InitializePage()
    {
        base.InitializePage();
        drops = Cells<ItemData>(bottom + "GrpDrop/List", item => item.ID,
            (cell, item) => ItemCell.Fill(cell.Node, VirtualItem.Creator(item)), "Item");
        Refills(FillAll, EID_UI_REFRESH);
        Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
        {
            FindSea();
            ComeForward();
        });
        foreach (var sea in Expedition.Battlefields)
            if (Template.Find<Button>(seas + sea.Index) is { } card) SetButtonEventListener(card, () => OnClickChooseBattlefield(sea));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, bottom + "BtnGo/Text", KeywordsMgr.T("EXPEDITION_GO"));
        FillText(Template, bottom + "Text", KeywordsMgr.T("EXPEDITION_MAYBE_DROP"));
        FindSea();
        Show();
        ComeForward();
        // Who waits there depends on it.
        Player.RequestUpdateFightPower();
        // A voyage of another day may wait to go on.
        Expedition.WhenFree(() => { if (!IsDisposed) Ask(() => Expedition.Learn(FillAll)); });
    }

    /// <summary>The chosen one may have closed with the day. With none open somebody may still look around.</summary>
    void FindSea()
    {
        if (Expedition.CurrentBattleField is not { IsOpen: true })
            Expedition.CurrentBattleField = Array.Find(Expedition.Battlefields, sea => sea.IsOpen)
                ?? Expedition.Battlefields.FirstOrDefault();
        FillAll();
    }

    void FillAll()
    {
        foreach (var sea in Expedition.Battlefields) Fill(sea);
        if (Expedition.CurrentBattleField is not { } chosen) return;
        Template.Find(seas + chosen.Index)?.MoveToLast();
        FillText(Template, bottom + "Name", chosen.Name);
        drops.Show(chosen.ShowReward);
    }

    void Fill(ExpeditionSceneItem sea)
    {
        if (Template.Find(seas + sea.Index) is not { } card) return;
        var chosen = sea == Expedition.CurrentBattleField && sea.IsOpen;
        FillText(card, "GrpTitle/Text", sea.Name);
        FillText(card, "BgImg/OpenTime", sea switch
        {
            { IsWonForToday: true } => KeywordsMgr.T("EXPEDITION_SEA_WON"),
            { IsUnderWay: true } => KeywordsMgr.T("EXPEDITION_SEA_UNDER_WAY")
                .Fill(sea.DungeonItems.Count(fight => fight.State == ExpeditionDungeonItem.Won), sea.DungeonItems.Length),
            _ => SeaWorlds.OpenOn(sea.WeekTimes),
        });
        FillText(card, "BgImg/IncreasedDamage", sea.DamageDes);
        card.Find<Picture>("ImageDown")?.Colour = sea.IsOpen ? open : shut;
        card.Find("ImageDown")?.Active = !chosen;
        card.Find("ImageOn")?.Active = chosen;
    }

    void OnClickChooseBattlefield(ExpeditionSceneItem sea)
    {
        var before = Expedition.CurrentBattleField;
        if (sea == before) { OnClickGoBattleField(); return; }
        Expedition.CurrentBattleField = sea;
        FillAll();
        if (before is { IsOpen: true }) Run(StepBack(before));
        ComeForward();
    }

    void ComeForward()
    {
        if (Expedition.CurrentBattleField is { IsOpen: true } sea)
            Template.Find<Animator>($"{seas}{sea.Index}/ImageOn")?.Play("Battlefield_down");
    }

    IEnumerator StepBack(ExpeditionSceneItem sea)
    {
        const float takes = 0.15f;
        if (Template.Find($"{seas}{sea.Index}/ImageOn") is not { } place) yield break;
        place.Active = true;
        place.Get<Animator>()?.Play("Battlefield_up");
        yield return Wait.Seconds(takes);
        // He may have come back to it.
        Fill(sea);
    }

    [Click(bottom + "BtnGo")]
    void OnClickGoBattleField()
    {
        if (Expedition.CurrentBattleField is not { } sea) return;
        if (!sea.IsOpen) { Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_BATTLEFIELD_NO_OPEN")); return; }
        if (TimeSync.LocalDateTime.Hour == DayRules.Begins - 1)
        {
            Pages.MessagePopUp(KeywordsMgr.T("EXPEDITION_BATTLEFIELD_IS_RESET_TIME").Fill(DayRules.Begins));
            return;
        }
        Ask(() => Expedition.Enter(sea.SceneID, () => { if (IsOpened) SeaWorlds.Switch("SwitchExpMap", sea.Index); }));
    }

    [Click(bottom + "BtnTeam")] void OnClickTeam() => Pages.OpenPage(PAGE_ID_DUNGEON_SELECT_TEAM);
    [Click(bottom + "BtnShop")] void OnClickShop() => Pages.OpenPage(PAGE_ID_SHOP, new() { ["shopType"] = pennantShop });
    [Click(bottom + "BtnRank")] void OnClickRank() => Pages.OpenOverlapPage(PAGE_ID_SAILING_RANK);
}

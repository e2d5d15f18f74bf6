/*
 * Shows luggage as a floating button and as a panel with its contents and chance. Only the first
 * entry of Data.Luggage is handled at a time. The clicks send requests, and the listeners set up
 * in PrepareLuggage act on the answers: an opened box shows the panel, a changed one refills it,
 * and a taken reward hides it and goes on to Gained.
 */
namespace Velmora.Game;

// What washes up where the crew has swept. The first touch drags it ashore; it waits there until it is opened.
partial class UITheWorldOfAdventurePage
{
    const string panel = "Luggage/Panel/";

    [Widget("BtnLuggage")] readonly Node afloat = null!;
    [Widget("Luggage")] readonly Node luggage = null!;
    Cells<VirtualItem> inside = null!;

    /// <summary>
    /// Read anew at each use, so it follows the list; null when nothing is there.
    /// </summary>
    static AdventureRandomBoxInfo? Found => Data.Luggage.FirstOrDefault();

    void PrepareLuggage()
    {
        inside = Cells<VirtualItem>(panel + "Inside/List", item => item, (cell, item) => ItemCell.Fill(cell.Node, item));
        Refills(FillLuggage, EID_THE_WORLD_OF_ADVENTURE_GET_TREASURE_LIST, EID_THE_WORLD_OF_ADVENTURE_BUY_BOX_SCOOP);
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_OPEN_TREASURE_BOX, e =>
        {
            // Set before FillLuggage, which leaves a hidden panel unfilled. Any code but 0 hides
            // the panel.
            luggage.Active = e.Code == 0;
            FillLuggage();
        });
        Listen(this, EID_THE_WORLD_OF_ADVENTURE_GET_TREASURE_REWARD, e =>
        {
            if (e.Code != 0) return;
            luggage.Active = false;
            // Success can still bring nothing; a missing or empty list gets its own message.
            if (Data.GetRewardByRewardType(EnumInfo.DungeonRewardType.SceneBoxDrop) is not { Count: > 0 })
                Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_LUGGAGE_EMPTY"));
            Gained(e.Code, EnumInfo.DungeonRewardType.SceneBoxDrop, UIAdventurePopGetPage.OfLuggage);
        });
    }

    /// <summary>Whoever looks at one island has other things to do.</summary>
    void FillAfloat() => afloat.Active = near < 0 && Found is not null;

    void FillLuggage()
    {
        FillAfloat();
        if (!luggage.Active || Found is not { } found) return;
        FillText(Template, panel + "LblWhere",
            KeywordsMgr.T("ADVENTURE_LUGGAGE_WHERE").Fill(Data.GetAdventureSceneItemById(found.SceneId)?.SceneItem.Name ?? ""));
        FillText(Template, panel + "LblChance", KeywordsMgr.T("ADVENTURE_LUGGAGE_CHANCE").Fill(found.GetBoxProbability));
        FillText(Template, panel + "BtnDig/Price/LblNumber", Toned.Price(LuggageRules.Price, Player.Credit));
        // Once the chance reaches LuggageRules.Certain, digging is no longer offered.
        Template.Find(panel + "BtnDig")?.Active = found.GetBoxProbability < LuggageRules.Certain;
        inside.Show(found.BoxItemList);
    }

    [Click("BtnLuggage")]
    void OnClickLuggage()
    {
        if (Found is { } found) Ask(() => Data.RequestOpenAdventureTreasureBox(found.SceneId, found.DungeonId));
    }

    [Click(panel + "BtnDig")]
    void OnClickDig()
    {
        if (Player.Credit < LuggageRules.Price) UITipsMgr.Instance.OfferGlints();
        else if (Found is { } found) Ask(() => Data.RequestBuyBoxScoop(found.SceneId, found.DungeonId));
    }

    [Click(panel + "BtnOpen")]
    void OnClickOpenLuggage()
    {
        if (Found is not { } found) return;
        // The request wants positions, and here it gets all of them: three items give 0, 1 and 2.
        int[] everything = [.. Enumerable.Range(0, found.BoxItemList.Count)];
        AskAndWait(() => { Data.RequestGetAdventureTreasureReward(found.SceneId, found.DungeonId, everything); return true; });
    }

    [Click(panel + "BtnClose")] void OnClickLeaveLuggage() => luggage.Active = false;
}

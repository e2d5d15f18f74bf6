/*
 * Two popups about rankings. UIAdventureRankPage lists the leading players: FillContent asks for
 * the list once the shared data object is free and fills the player's own lines at once, and the
 * rank-list event later runs Fill, which draws the rows from that object.
 * UIPopupRankRewardListPage sends no request: it draws the reward tiers handed to it as "items"
 * into the rows its layout offers.
 */
namespace Velmora.Game;

/// <summary>Who has come farthest on the islands.</summary>
[Page(PAGE_ID_ADVENTURE_RANK, "ui/adventure:AdventureRankUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIAdventureRankPage : UIBasePage
{
    const int most = 50;
    const string group = "ImgFrame/GrpFightRank/";

    Cells<AdventurePlayerRankInfo> ranks = null!;
    static TheWorldOfAdventureData Data => Player.TheWorldOfAdventureData;

    protected override void InitializePage()
    {
        base.InitializePage();
        ranks = Cells<AdventurePlayerRankInfo>(group + "Mask", captain => captain, (cell, captain) =>
        {
            // cell.Index counts from 0 and places from 1, so the first row is place 1.
            Places.Ground(cell.Node.Find<Picture>("GrpRank"), cell.Index + 1);
            Places.Fill(cell["GrpRank"], cell.Index + 1, last: Places.Medals);
            UIUtility.FillPlayerIcon(captain.HeadIcon, cell.Node.Find<Picture>("GrpRank/Head"));
            cell.Text("GrpRank/Name", PlayerText.Defuse(captain.NickName));
            cell.Text("GrpRank/Best", $"{captain.SceneName}, {captain.DungeonName}");
            cell.Tap(() => FightRankDataMgr.Instance.RequestFightRankDetail(captain.UserId, PAGE_ID_USER_SUMMARY));
        });
        Refills(Fill, EID_THE_WORLD_OF_ADVENTURE_GET_ADVENTURE_RANK_LIST);
    }

    protected override void FillContent()
    {
        base.FillContent();
        Data.WhenFree(() => Ask(() => Data.RequestGetAdventureRankList(0, most)));
        FillOwn();
        Show();
    }

    void Fill()
    {
        ranks.Show(Data.AdventureRankInfoList);
        FillOwn();
    }

    void FillOwn()
    {
        var none = KeywordsMgr.T("ADVENTURE_SHOW_SELF_NOT_RANK");
        // A rank of 0 or below counts as unranked and gets the text instead of a number.
        FillText(Template, group + "Rank", Data.CurrentSelfRank > 0 ? $"{Data.CurrentSelfRank}" : none);
        // Needs both the island and the stage; if either is missing, the unranked text stands here
        // too.
        FillText(Template, group + "Fight", Data.GetCurrentProgressSceneItem() is { } island
            && Data.GetCurrentProgressDungeonItem() is { } stage ? $"{island.SceneItem.Name}, {stage.DungeonItem.Name}" : none);
    }
}

/// <summary>What the first places of a list get.</summary>
[Page(PAGE_ID_ADVENTURE_BOSS_RANK_REWARD, "ui/commprefab:PopupRankRewardList", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UIPopupRankRewardListPage : UIBasePage
{
    [Opened("items")] readonly JsonValue? items;
    [Opened("title")] readonly string openedTitle = "";

    /// <summary>
    /// One entry for each Rank node of the layout; index 0 belongs to Rank1.
    /// </summary>
    readonly List<Cells<VirtualItem>> tiers = [];

    protected override void InitializePage()
    {
        base.InitializePage();
        // The layout decides how many tiers there are. Counting stops at the first missing number,
        // so Rank1, Rank2 and Rank4 would give two tiers.
        for (var tier = 1; Template.Find($"GrpFrame/List/Rank{tier}") is not null; tier++)
            tiers.Add(Cells<VirtualItem>($"GrpFrame/List/Rank{tier}/Rewards", item => item, (cell, item) =>
            {
                Looks.Icon(cell.Node.Find<Picture>("Image"), item);
                Looks.Frame(cell.Node.Find<Picture>("ImageFrame"), item);
                cell.Text("Amount", ShortNumber.Thousands(item.Count));
                cell.Tap(() => UIMessage.Instance.ShowDetailInfoByID(item.ID, cell.Node));
            }));
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillText(Template, "GrpFrame/LblTitle",
            openedTitle is { Length: > 0 } title ? title : KeywordsMgr.T("ADVENTURE_SHOW_RANK_REWARD"));
        // Without "items" the list is empty and the loop hides each row.
        var told = items?.Elements() ?? [];
        foreach (var (place, tier) in tiers.Index())
        {
            // With two tiers told, Rank1 and Rank2 show and the rows from Rank3 on are hidden.
            Template.Find($"GrpFrame/List/Rank{place + 1}")?.Active = place < told.Count;
            if (place < told.Count)
                tier.Show(RewardProcess.TransformProtoItemInfoArrayToVirtualItemList(ProtoItemInfo.ParseArray(told[place])));
        }
        Show();
    }
}

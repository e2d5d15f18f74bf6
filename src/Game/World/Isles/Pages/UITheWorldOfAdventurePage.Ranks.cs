/*
 * Adds rankings to the islands page: champions on the tiles of the chart, and a panel of the
 * quickest three with a prize box for the boss of the island in view. UpdateBossRank notes the
 * boss in ranked and loads the panel if there is none, then AskForRanks requests and draws the
 * list. Answers may come after the player has moved on, so they are checked against IsDisposed and
 * ranked before they draw anything.
 */
using System.Globalization;

namespace Velmora.Game;

// The quickest stand beside the bosses whom they beat.
partial class UITheWorldOfAdventurePage
{
    /// <summary>
    /// A stage's id divided by 100 gives the id of its island, so 305 belongs to island 3. minute
    /// is in milliseconds.
    /// </summary>
    const int rows = 3, stagesOfAnIsland = 100, minute = 60_000;

    readonly Gate champions = new(opensOnLoss: true), ranks = new(opensOnLoss: true), prizes = new(opensOnLoss: true);
    Node? bossRank;
    /// <summary>
    /// The boss whose ranking is wanted now, or null. A late answer for another boss is recognised
    /// by it.
    /// </summary>
    DungeonItem? ranked;

    void FillChampions() => champions.Send<ProtoGetAdventureRankNumOne>("get_adventure_rank_num_one", JsonValue.List(), reply =>
    {
        if (IsDisposed) return;
        // Islands and tiles share their index; an island beyond the last tile is passed over. If
        // several champions are told for one island, the last one counts.
        foreach (var (place, island) in islands.Index())
            if (reply.champion_list.LastOrDefault(champion => champion.dungeon_id / stagesOfAnIsland == island.SceneItem.Id) is { } first
                && place < tiles.Length) FillMapChampion(tiles[place], first);
    });

    static void FillMapChampion(Node tile, ProtoGetAdventureRankNumOne_champion_list champion)
    {
        if (tile.Find("AdventureChampion") is not { } sign) return;
        // A champion without a name or a head leaves the sign hidden.
        sign.Active = champion.nickname.Length > 0 && champion.head_id != 0;
        sign.Find<Label>("Champion/LblName")?.Text = PlayerText.Defuse(champion.nickname);
        if (sign.Find("Champion/ImageHead") is not { } face) return;
        UIUtility.FillPlayerIcon(champion.head_id, face.Get<Picture>());
        ItemCell.Tap(face, () => FightRankDataMgr.Instance.RequestFightRankDetail(champion.cid, PAGE_ID_USER_SUMMARY));
    }

    void HideBossRank()
    {
        // With this cleared, an answer still on its way is dropped and cannot bring the panel
        // back.
        ranked = null;
        bossRank.IfAlive()?.Active = false;
        Template.Find("BtnBox")?.Active = false;
    }

    void UpdateBossRank(DungeonItem boss)
    {
        ranked = boss;
        if (!bossRank.IsAlive()) Load.One(package, "BossRank", under: Template).Into(this, panel =>
        {
            bossRank = panel;
            // Hidden until an answer shows that there is something to list. AskForRanks then reads
            // ranked afresh, so a boss chosen during the loading is the one asked about.
            panel?.Active = false;
            AskForRanks();
        });
        else AskForRanks();
    }

    /// <summary>An answer for another boss than the one who is looked at is followed by the right question.</summary>
    void AskForRanks()
    {
        if (ranked is not { } boss) return;
        ranks.WhenOpen(() => ranks.Send<ProtoGetAdventureRankList>("get_adventure_dungeon_rank_list", [boss.Id], reply =>
        {
            // boss was fixed when the question was put; if ranked has changed since, the answer is
            // dropped.
            if (IsDisposed || ranked != boss || bossRank.IfAlive() is not { } panel) return;
            // Comes before the panel is decided on, so the box shows even if the ranking is empty.
            SetBossBox(boss, reply.status);
            panel.Active = reply.rankItems.Length > 0;
            FillText(panel, "BG/Title", KeywordsMgr.T("MSG_ADVENTURE_RANK_TITLE").Fill(boss.Name));
            // Rows without an entry are hidden, and entries after the third are not drawn.
            for (var place = 0; place < rows; place++)
            {
                if (panel.Find($"BG/RankItem{place + 1}") is not { } row) continue;
                row.Active = place < reply.rankItems.Length;
                if (!row.Active) continue;
                FillText(row, "LblName", PlayerText.Defuse(reply.rankItems[place].nickname));
                FillText(row, "LblTime", TimeText(reply.rankItems[place].time));
            }
        }));
    }

    /// <summary>Such as 45.3 s or 2 m 5.4 s. Rounded first, so that nobody needs 60.0 seconds of a minute.</summary>
    internal static string TimeText(int milliseconds)
    {
        // In tenths of a second, halves rounded up: 45,250 ms become 453 tenths, shown as 45.3.
        var tenths = (int)Math.Round(milliseconds / 100.0, MidpointRounding.AwayFromZero);
        // A minute has 600 tenths: 125,400 ms are 1254 tenths, which gives 2 minutes and leaves 54
        // tenths, shown as 5.4.
        var (minutes, seconds) = (tenths > minute / 100 ? tenths / (minute / 100) : 0, tenths);
        seconds -= minutes * (minute / 100);
        // The invariant culture keeps the decimal point the same in each system language.
        var text = (seconds / 10.0).ToString("0.0", CultureInfo.InvariantCulture);
        return minutes > 0 ? KeywordsMgr.T("ADVENTURE_TIME_MINUTES").Fill(minutes, text)
            : KeywordsMgr.T("ADVENTURE_TIME_SECONDS").Fill(text);
    }

    /// <param name="status">Above 0 a prize waits, below 0 it was taken.</param>
    void SetBossBox(DungeonItem boss, int status)
    {
        if (Template.Find("BtnBox") is not { } box) return;
        box.Active = true;
        foreach (var (picture, on) in new[] { ("ImgBox0", status == 0), ("ImgBox1", status > 0), ("ImgBox2", status < 0) })
            box.Find(picture)?.Active = on;
        ItemCell.Tap(box, () =>
        {
            if (status == 0) ShowPrizes(boss);
            else if (status < 0) Pages.MessagePopUp(KeywordsMgr.T("ADVENTURE_NOTICE_HAD_OPEONING_SCENE_BOX"));
            else Ask(() => prizes.Send<ProtoSimpleGetItem>("receive_adventure_rank_reward", [boss.Id], reply =>
            {
                // Done before the page is checked, because the items count for the player even if
                // he has closed it.
                RewardProcess.ProcessReward(RewardFrom.Unknown, reply.items);
                // Marks the prize as taken without another question, and the new call gives the
                // box its new tap. A failed request asks for the ranks again instead, which brings
                // the server's status.
                if (!IsDisposed && ranked == boss) SetBossBox(boss, -1);
            }, ended: code => { if (code != 0 && !IsDisposed) AskForRanks(); }));
        });
    }

    static void ShowPrizes(DungeonItem boss)
    {
        var para = new JsonValue { ["title"] = KeywordsMgr.T("MSG_ADVENTURE_RANK_REWARD_TITLE").Fill(boss.Name) };
        // One list of items for each tier, the form UIPopupRankRewardListPage reads. Without a
        // table row the page opens with a title and no tiers.
        if (DataTableMgr.Instance.GetAdventureRankRewardTable(boss.Id) is { } row)
            para["items"] = JsonValue.ListOf(row.Items.Select(
                tier => ProtoItemInfo.SummaryArrayToJson([.. tier.Select(item => new ProtoItemInfo(item.ID, item.Type, item.Count))])));
        Pages.OpenOverlapPage(PAGE_ID_ADVENTURE_BOSS_RANK_REWARD, para);
    }
}

using System.Collections;

namespace Velmora.Game;

// Who did how much, and how the last fight has ended.
partial class UIUnionDungeonPage
{
    const int best = 3;

    Cells<HarmRankItem> everybody = null!, foremost = null!;

    Cells<HarmRankItem> Ranks(string group) => Cells<HarmRankItem>(popups + group + "/Mask", rank => rank.Rank, (cell, rank) =>
    {
        UIUtility.FillPortrait(rank.IconId, cell.Node.Find<Picture>("ImgMask/Image"));
        UIUtility.FillPortraitFrame(rank.FramId, cell.Node.Find<Picture>("ImgFrame"));
        cell.Text("Name", PlayerText.Defuse(rank.Nick));
        cell.Text("Lv", rank.Level);
        cell.Text("LblDamage/Damage", rank.Harm);
    });

    /// <param name="title">Of everything, or of a room that still stands or is won.</param>
    void FillRankList(string title, int room)
    {
        FillText(mHarmRanking, "ImgHeader/Text", KeywordsMgr.T(title).Fill(room));
        FillText(mHarmRanking, "LblInstructions", KeywordsMgr.T(room == 0
            ? "MSG_GUILD_INSTANCE_HARM_RANK_ALL_TITLE" : "MSG_GUILD_INSTANCE_HARM_RANK_DUNGEON_TITLE"));
        everybody.Show(Hall?.HarmRank ?? []);
        mHarmRanking.Find("LblNothing")?.Active = Hall is not { HarmRank.Count: > 0 };
        Popup(mHarmRanking);
    }

    IEnumerator ShowEnd()
    {
        // Nobody sees or hears it before the loading screen has gone.
        yield return OnTop();
        if (Guild is not { } guild || Hall is not { } hall) yield break;
        var place = guild.CurrentDungeonID - GuildDungeonItem.StageId(mInstanceID, 1);
        mEnd.Find("ImgResultVictory")?.Active = guild.CurrentWon;
        mEnd.Find("ImgResultFailure")?.Active = !guild.CurrentWon;
        var result = mEnd.Find(guild.CurrentWon ? "ImgResultVictory" : "ImgResultFailure")!;
        if (guild.CurrentWon)
        {
            var box = DataTableMgr.Instance.GetSceneTable(guild.CurrentSceneID)?.Items[guild.CurrentDungeonID]?.MonsterBox ?? 0;
            var inside = box == 0 ? "" : KeywordsMgr.T("MSG_GUILD_INSTANCE_BOSS_DEAD_TITLE")
                + string.Join("  ", (new BoxData(box).BoxContent ?? []).Select(item => $"{item.Name} X{item.Count}"));
            FillText(result, "LblResult", inside.Length > 0 ? inside : KeywordsMgr.T("MSG_GUILD_HALL_ROOM_WON"));
        }
        else Life(result.Find("Progress"), guild.EndBattleScale, hall.GuildDungeonInfo.ElementAtOrDefault(place)?.TotalBlood ?? 0);
        var title = guild.CurrentWon ? "MSG_GUILD_INSTANCE_HARM_RANK_DUNGEON_END" : "MSG_GUILD_INSTANCE_HARM_RANK_DUNGEON";
        SetButtonEventListener(result.Find<Button>("BtnHarmRanking"), () => FillRankList(title, place + 1));
        SetButtonEventListener(result.Find<Button>("BtnContinue"), HidePopup);
        FillText(mEnd, "ImgHarmBG/Harm", guild.Harm);
        foremost.Show(hall.HarmRank.Take(best));
        Popup(mEnd);
        if (guild.CurrentWon) UIBattleEndPage.Jingle(true);
    }
}

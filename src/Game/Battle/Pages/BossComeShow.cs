/*
 * Presents a boss on a page of its own before the fight. OnStartingFight looks for him and loads
 * the page's template; once that is there, Show fills the page and hands a timed course to the
 * battle view, which returns a loan. IsShowBossIntro watches first the load and then the loan, so
 * it stays true without a gap from the search's success to the end of the show.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>
/// An enemy boss introduces himself until he is beaten: who he is, and what to beware of. A touch leads on after a while, and soon for
/// whoever tries again.
/// </summary>
public static class BossComeShow
{
    const float show_time = 15, click_enable_delay = 5, again = 0.8f;

    /// <summary>Whom each player has met since the game began.</summary>
    static readonly HashSet<(long Player, int Boss)> met = [];

    /// <summary>
    /// The page is filled before the course makes it visible. The time given is one second longer
    /// than the course can last, and the closing action removes the page if it still exists.
    /// </summary>
    public static ScreenLoan Show(BattleView view, Fighter boss, Template template)
    {
        var page = BattleView.Place(template);
        Fill(page, boss);
        return view.Perform($"the boss {boss.Id}", Borrowed.Fight | Borrowed.Panels | Borrowed.Picture, show_time + 1, Course(),
            () => page.IfAlive()?.Destroy());

        IEnumerator Course()
        {
            page.Active = true;
            var touched = false;
            // Add returns true just for the first meeting of this player and boss. Then touches
            // are ignored for 5 seconds and at most 10 more follow; at a later meeting it is 0.8
            // and 14.2.
            var blind = met.Add((GameMgr.Player.ID, boss.Id)) ? click_enable_delay : again;
            yield return Wait.RealSeconds(blind);
            // Listening starts after the blind time, so an earlier touch isn't remembered.
            page.Find<Button>("ImgBackground")?.Clicked.Add(() => touched = true);
            for (var left = show_time - blind; left > 0 && !touched; left -= World.Current.Clock.RealDelta) yield return null;
        }
    }

    static void Fill(Node page, Fighter boss)
    {
        var (left, right, actor) = (page.Find("GrpAnim/GrpLeft")!, page.Find("GrpAnim/GrpRightU")!, boss.Hero);
        var row = DataTableMgr.Instance.GetRoleTable(boss.Id);
        // A missing row is logged, but the page is shown all the same, with empty text in its
        // place.
        if (row is null) Log.E("role tbl item {0} not found! ", boss.Id);
        UIUtility.FillFellowMark(boss.Id, left.Find<Picture>("ABS"));
        Write(left, "Name", actor.Name);
        UIUtility.FillFellowMainCamp(actor, left.Find<Picture>("FellowKind"));
        UIUtility.FillFellowMainCampText(actor, left.Find<Label>("FellowKind/LblKind"));
        Write(left, "LblTip", KeywordsMgr.T($"BOSS_{boss.Id}_LINE", row?.Description ?? ""));
        Write(page, "GrpAnim/GrpRightd/LblTip", row?.SpecialDesc ?? "");
        // An enabled ultimate skill goes first, otherwise the advance skill is shown. With
        // neither, the right half is hidden.
        var skill = actor.UltraSkill is { IsEnabled: true } ultimate ? ultimate : actor.AdvanceSkill;
        right.Active = skill is not null;
        if (skill is not null)
        {
            UIUtility.FillSkill(skill, right.Find<Picture>("Skill/ImgMask/ImgSkill"));
            Write(right, "Name", skill.SkillName);
            Write(right, "LblTip", KeywordsMgr.T($"BOSS_{boss.Id}_WARNING", skill.SkillDataInfo.skillDesc));
        }
        // Inactive nodes are searched too, since Course switches the page on later. The template
        // must hold a LivePortrait, for First throws without one.
        if (boss.Ctrl?.CopyModel() is { } model) page.Below<LivePortrait>(inactive: true).First().Show(model, "Showidle", 0, before: 0);
    }
    static void Write(Node below, string path, string text) => below.Find<Label>(path)?.Text = text;
}

partial class UIBattleScreen
{
    Load<Template>? bossPage;
    ScreenLoan? bossShow;

    /// <summary>The fight begins when he is done.</summary>
    public bool IsShowBossIntro => bossPage is { Done: false } || bossShow is { IsOver: false };

    /// <summary>The first one whom the stage names, where the player hasn't won yet.</summary>
    void OnStartingFight()
    {
        if (Battle is not { HasPassed: false } battle || battle.FighterMgr.RightGroup.Find(
            fighter => fighter is { IsAlive: true, NpcId: > 0 } && battle.IsContainIntroBoss(fighter)) is not { } boss) return;
        // Host and battle are checked again because they may be gone when the load ends. Without a
        // template no show begins, and the finished load alone lets IsShowBossIntro turn false.
        bossPage = Load.Asset<Template>("ui/battle", "BossComeUIPage").For(this, template =>
        {
            if (template is not null && Host is { Battle: not null } host) bossShow = BossComeShow.Show(host, boss, template);
        });
    }
}

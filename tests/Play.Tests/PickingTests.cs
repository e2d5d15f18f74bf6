using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class PickingTests() : Playing(level: 30)
{
    const string page = "DungeonStartPagePVP/", heroes = page + "GrpHeroList/GrpAutoArray/ScrollRectContent/HeroContent/";

    [Fact]
    public void OnlyTheGrownGoThroughTheIronDoor()
    {
        BeginAs("Iris");
        var crew = Player.FellowInventory.GetAllFellow();
        foreach (var hero in crew) hero.Level = 24;
        crew[^1].Level = 25;
        // Behind the other doors they have been already.
        Player.TeamMgr.SetTeamByType(SceneData.SCENE_TYPE_CHALLENGE, [.. crew.TakeLast(5).Select(hero => hero.ID)], 0);
        (int Offered, int Picked) Choice(int door)
        {
            UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CHALLENGE, new() { ["floor"] = door });
            Play(Hand.Tap("BtnChallenge"), Hand.See(page + "GrpEnemyHero"));
            var faces = crew.Index().Count(hero => Hand.Find(heroes + $"Hero{hero.Index}/Face") is { IsActive: true });
            var picked = Enumerable.Range(0, 5).Count(slot =>
                Hand.Find(page + $"GrpHeroListBattle/ImgHero{slot}/Hero0") is { IsActive: true });
            Play(Hand.Tap(page + "BtnBack"), Hand.Tap("TopMenu/BtnBack"));
            return (faces, picked);
        }
        Assert.Equal(((1, 1), (crew.Count, 5)), (Choice(0), Choice(1)));
        Assert.Empty(Failures);
    }

    /// <summary>Whoever is picked for a room behind the doors fights there, and nobody else.</summary>
    [Fact]
    public void ThosePickedForARoomFightThere()
    {
        BeginAs("Wynn");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CHALLENGE);
        Play(Until(() => Player.SceneMgr.ChallengeMgr.CurDungeonID != 0));
        var room = Player.SceneMgr.ChallengeMgr.CurDungeonID;
        Play(Hand.Tap($"ChallengeUIPage/ImgFrame/Mask/List/Item{room}/BtnChallenge"),
            Hand.See(page + "GrpEnemyHero/GrpEnemy/EnemyHero0/GrpSettingHero"));
        // Another row begins with its strongest, however far down he has looked.
        var offered = Hand.Find(page + "GrpHeroList/GrpAutoArray/ScrollRectContent")!.Get<ScrollArea>()!;
        offered.Offset = offered.Hidden;
        Assert.True(offered.Offset.Y > 1);
        Play(Hand.Tap(page + "GrpTap/Tab1"));
        Assert.Equal(0, offered.Offset.Y, 0.1f);
        Play(Hand.Tap(page + "GrpTap/Tab0"));
        // Whoever leads does so again when he comes back.
        int Leading() => Enumerable.Range(0, 5).First(slot =>
            Hand.Find(page + $"GrpHeroListBattle/ImgHero{slot}/Hero0/ImgCaptain") is { IsActive: true });
        var (slot, leader) = (Leading(), TranscriptTool.GetCurrentTeam().Select(Player.FellowInventory.GetFellow)
            .OfType<PlayerActor>().OrderBy(hero => hero.PositionValue).Last(hero => hero.MayLead));
        var place = Player.FellowInventory.GetAllFellow().IndexOf(leader);
        Play(Hand.Tap(page + "GrpHeroListBattle/BtnCaptain"));
        var bright = Enumerable.Range(0, 5).First(slot =>
            Hand.Find(page + $"GrpHeroListBattle/ImgHero{slot}/Hero0/ImgHighLight") is { IsActive: true });
        Play(Hand.Tap(page + $"GrpHeroListBattle/ImgHero{bright}/Hero0"));
        Assert.Equal((bright, false), (Leading(), bright == slot));
        Play(Hand.Tap(page + $"GrpHeroListBattle/ImgHero{bright}/Hero0"), Hand.Tap(heroes + $"Hero{place}/Face"));
        Assert.Equal(bright, Leading());

        // The two in front stay aboard, and somebody from the hold comes along.
        var sails = TranscriptTool.GetCurrentTeam();
        Play(Hand.Tap(page + "GrpHeroListBattle/ImgHero4/Hero0"), Hand.Tap(page + "GrpHeroListBattle/ImgHero4/Hero0"),
            Hand.Tap(heroes + "Hero6/Face"));
        Play(Hand.Tap(page + "GrpHeroListBattle/BtnBattleBegain"),
            Until(() => BattleShareData.IsInBattle && BattleSystemNew.Instance?.Battle is not null));
        var picked = Player.TeamMgr.GetTeamByType(SceneData.SCENE_TYPE_CHALLENGE).Where(id => id != 0).ToArray();
        Assert.Equal(4, picked.Length);
        Assert.Single(picked.Except(sails));
        Assert.Equal(picked.Order(),
            BattleSystemNew.Instance!.Battle!.StartInfo.GetLeftStartFighters().Select(fighter => fighter.actor!.ID).Order());
        Assert.Empty(Failures);
    }

    /// <summary>Whoever has left the line-up has left his gear there.</summary>
    [Fact]
    public void ThoseWhoSailAreProposedUntilOthersArePicked()
    {
        BeginAs("Wynn");
        var teams = Player.FightTeamData;
        int[] Proposed()
        {
            UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CHALLENGE);
            Play(Until(() => Player.SceneMgr.ChallengeMgr.CurDungeonID != 0));
            Play(Hand.Tap($"ChallengeUIPage/ImgFrame/Mask/List/Item{Player.SceneMgr.ChallengeMgr.CurDungeonID}/BtnChallenge"),
                Hand.Tap(page + "GrpHeroListBattle/BtnBattleBegain"), Hand.Fighting());
            int[] fighters = [.. BattleSystemNew.Instance!.Battle!.StartInfo.GetLeftStartFighters().Select(fighter => fighter.actor!.ID)];
            Play(Hand.Tap("GrpLeft/ImgPause"), Hand.Tap("GrpButton/BtnQuit"), Hand.See("MainCityUIScreen/Dock"));
            return fighters;
        }
        var before = Proposed();
        var (comes, leaves) = (Player.FellowInventory.GetAllFellow().First(hero => !hero.PrepareFight),
            teams.CurrentActiveTeamPrefab!.Actors.First(hero => !hero.IsCaptain));
        teams.SwitchTeamMember(comes.ID, leaves.ID);
        Play(Until(() => teams.IsMember(comes.ID) && !teams.Requesting));
        Assert.Equal(before.Except([leaves.ID]).Append(comes.ID).Order(), Proposed().Order());
        Assert.Empty(Failures);
    }
}

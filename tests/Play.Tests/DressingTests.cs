using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DressingTests() : Playing(level: 30)
{
    static IEnumerator Thinking(string tap)
    {
        yield return Wait.Seconds(2);
        yield return Hand.Tap(tap);
    }

    static bool Held(string gem) => Hand.Find(gem) is not null && Hand.Find(gem + "/BtnWay") is null;

    /// <summary>Far from the server each piece takes its time, and nobody waits for the last.</summary>
    [Fact]
    public void WhoeverGoesOnAtOnceIsDressedAllTheSame()
    {
        BeginAs("Nimble");
        var (teams, hero) = (Player.FightTeamData, Player.FightTeamData.CurrentActiveTeamPrefab!.TeamActors[0]!.Actor!);
        var worn = hero.EquipmentNew!;
        foreach (var piece in worn.CurEquipItem.OfType<EquipItemNew>().ToArray())
        {
            teams.SwitchActorEquipment(hero.ID, 0, piece.EquipID);
            Play(Until(() => !piece.IsEquipped));
        }
        Play(Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GrpMiddle/BtnReplace"));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => worn.CurEquipItem.All(piece => piece is not null)));
        Assert.Empty(Failures);
    }

    /// <summary>Finer gear is new, and may be weaker than what it replaces.</summary>
    [Fact]
    public void NobodyIsMadeWeakerUnasked()
    {
        BeginAs("Nimble");
        const int finer = 7059;
        WhileAway(kept =>
        {
            var piece = kept["equipment"][0].Copy();
            (piece[0], piece[1], piece[2], piece[3]) = (9999, finer, 0, 1);
            kept["equipment"].Add(piece);
        });
        var hero = Player.FightTeamData.CurrentActiveTeamPrefab!.TeamActors[0]!.Actor!;
        var power = hero.CompareCombatPower;
        Play(Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.Tap("GrpMiddle/BtnReplace"), Hand.Tap("GrpFrame/BtnCancel"));
        Assert.Equal(power, hero.CompareCombatPower);
        Play(Hand.Tap("GrpMiddle/BtnReplace"), Hand.Tap("GrpFrame/BtnOK"),
            Until(() => hero.EquipmentNew!.CurEquipItem.Any(piece => piece?.ID == finer)));
        Assert.True(hero.CompareCombatPower < power);
        // What has changed with it can be read.
        const string told = "GrpMiddle/GrpPropertyChange";
        Play(Until(() => Hand.Find(told) is not null));
        var (words, came) = (string.Concat(Hand.Find(told)!.Below<Label>().Select(label => label.Shown)), World.Clock.Now);
        Play(Until(() => Hand.Find(told) is null));
        Assert.True(words.Length > 40 && World.Clock.Now - came > words.Length / 12 - 0.5, $"{words}: {World.Clock.Now - came} s");
        Assert.Empty(Failures);
    }

    /// <summary>
    /// Somebody who needs two seconds for each decision brings a new hero into the
    /// line-up and dresses him from head to foot, in less than a minute.
    /// </summary>
    [Fact]
    public void ANewHeroIsDressedInLessThanAMinute()
    {
        BeginAs("Nimble");
        Play(Until(() => BadgeManager.Instance.BadgeItems.Count > 0));
        var (teams, leaves) = (Player.FightTeamData, Player.FightTeamData.CurrentActiveTeamPrefab!.TeamActors[2]!.Actor!);
        // Nothing is left behind in the place.
        foreach (var piece in leaves.EquipmentNew!.CurEquipItem.OfType<EquipItemNew>().ToArray())
        {
            teams.SwitchActorEquipment(leaves.ID, 0, piece.EquipID);
            Play(Until(() => !piece.IsEquipped));
        }
        if (leaves.Gem is { } gem)
        {
            teams.SwitchActorGem(leaves.ID, 0, gem.GemID);
            Play(Until(() => leaves.Gem is null));
        }

        var began = World.Clock.Now;
        Play(Thinking("Dock/GrpButton/BtnTeam"), Thinking("GridContent/BtnFellow2"), Thinking("GrpBottom/BtnChange"),
            Thinking("FellowChangeUIPage/ImgFrame/Mask/List/actor0"), Until(() => !teams.IsMember(leaves.ID)));
        var hero = teams.CurrentActiveTeamPrefab!.TeamActors[2]!.Actor!;
        var bare = hero.CompareCombatPower;
        Play(Thinking("GrpMiddle/BtnReplace"), Until(() => hero.EquipmentNew!.CurEquipItem.All(piece => piece is not null)));
        // He is told what all of it together brings.
        Play(Thinking("MasterUpUIPage/BtnClose"), Thinking("GrpMiddle/Treasure"));
        // One that he would like best may still have to be found.
        var gems = Enumerable.Range(0, 9).Select(place => $"VerticalContent/treasure{place}");
        Play(Until(() => gems.Any(Held)));
        Play(Thinking(gems.First(Held)), Until(() => hero.Gem is not null));
        Play(Thinking("GrpMiddle/Badge"), Hand.See("BadgeUIPage/ImgFrame/ScrollRectContent/List/GrpPortrait0/GrpBadge"));
        var free = Enumerable.Range(0, 12).Select(place => $"BadgeUIPage/ImgFrame/ScrollRectContent/List/GrpPortrait{place}/GrpBadge")
            .First(badge => Hand.Find(badge + "/ImgBG/LblUser") is null);
        Play(Thinking(free), Until(() => hero.BadgeItem is not null));
        var worn = hero.EquipmentNew!.CurEquipItem.Sum(piece => piece!.EquipLevel);
        // There is nothing better now, and the page goes on.
        Play(Thinking("GrpMiddle/BtnReplace"));
        var (price, gulls) = (Hand.Find("GrpMiddle/BtnUp/Column/Price/LblNumber")!.Get<Label>()!.Text, Player.Gold);
        Play(Thinking("GrpMiddle/BtnUp"), Until(() => hero.EquipmentNew.CurEquipItem.Sum(piece => piece!.EquipLevel) > worn));
        Assert.Equal(price, ShortNumber.Money(gulls - Player.Gold));
        Assert.True(World.Clock.Now - began < 60, $"It took {World.Clock.Now - began:0} s");
        Assert.True(hero.CompareCombatPower > bare);
        Assert.Empty(Failures);
    }
}

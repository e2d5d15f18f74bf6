using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class LoanTests : TestGame
{
    public LoanTests() => RandomBattles.Prepare();

    /// <summary>How a moment ends, and whether it goes on until then.</summary>
    public static TheoryData<string> Ends =>
        ["by itself", "it fails", "somebody ends it", "its time is over", "he falls", "the battle ends"];

    [Theory, MemberData(nameof(Ends))]
    public void HoweverAMomentEndsTheFightGetsEverythingBack(string end)
    {
        using var log = new Said();
        var view = new Node("Battle").Add<BattleView>();
        view.Begin(RandomBattles.FiveAgainstFive(1), 1);
        Frames(2);
        var battle = view.Battle!;
        var hero = battle.FighterMgr.AllFighters[0];
        var (ended, released, steps) = (0, 0, battle.FrameCount);
        var moment = view.Perform("a moment", Borrowed.Fight | Borrowed.Picture, 0.5f, Course(), () => ended++, hero);
        // Another one begins later and lasts longer.
        var other = view.Loans.Lend("another", Borrowed.Fight, 100);
        Frames(3);
        Assert.Equal((true, steps), (battle.IsPaused, battle.FrameCount));
        switch (end)
        {
            case "somebody ends it": moment.End(); break;
            case "its time is over": Frames(20); break;
            case "he falls": ((IBattleListener)view).OnDie(hero); break;
            case "the battle ends": view.End(); break;
        }
        Frames(2);
        Assert.Equal((true, 1, 1), (moment.IsOver, ended, released));
        Assert.Equal(end != "the battle ends", battle.IsPaused);
        other.End();
        Frames(2);
        Assert.False(battle.IsPaused || view.Loans.Has((Borrowed)~0));
        Assert.Equal((1, 1), (ended, released));

        IEnumerator Course()
        {
            try
            {
                yield return null;
                yield return null;
                if (end == "it fails") throw new InvalidOperationException("as planned");
                while (end != "by itself") yield return null;
            }
            finally { released++; }
        }
    }

    /// <summary>A lesson in the middle of an ultimate, or the slow motion of another's blow.</summary>
    [Fact]
    public void AMomentIsntCutShortWhileAnotherStopsTheTime()
    {
        var view = new Node("Battle").Add<BattleView>();
        view.Begin(RandomBattles.FiveAgainstFive(1), 1);
        var moment = view.Loans.Lend("a moment", Borrowed.Fight, 0.5f);
        ScaleTimeInfo.Instance.Start(0, 0.2f, 0, 0, canInterrupt: false);
        var lesson = view.Loans.Lend("a lesson", Borrowed.Time, 100);
        Frames(40);
        Assert.False(moment.IsOver || ScaleTimeInfo.Instance.Enable);
        lesson.End();
        Frames(40);
        Assert.True(moment.IsOver);
    }
}

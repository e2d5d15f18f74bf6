using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>Rude letters, as the server sees them.</summary>
public sealed class BroadsideTests
{
    const int refused = 22, tooSoon = 131, noneLeft = 132, cannons = 3, crews = 4;
    static readonly JsonValue won = JsonValue.List(1, 1, 1, 1, 1), lost = JsonValue.List(0, 0, 0, 0, 0);

    static JsonValue Told(Sailor who) => who.Call("get_user_ship_activity", [-1])[1][0];
    static int Ask(Sailor who, string what, params JsonValue[] args) => who.Call("ship_activity_" + what, JsonValue.List(args)).Int(0);

    [Fact]
    public void NobodyWinsADuelInTwoSeconds()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var letters = Told(mira)[6].Select(id => id.Int()).ToArray();
        Assert.Equal((0, refused), (Ask(mira, "begin", letters[0]), Ask(mira, "begin", letters[1])));      // one at a time
        Assert.Equal(tooSoon, Ask(mira, "over", letters[0], won));

        // The line breaks in the middle of it. Nothing is lost: it can be taken up again.
        harbour.Come("mira");
        mira = harbour["mira"];
        Assert.Equal((letters[0], 1, cannons), (Told(mira).Int(0), Told(mira).Int(1), Told(mira).Int(3)));
        harbour.Ahead += TimeSpan.FromSeconds(BroadsideRules.LeastDuel + 5);
        // the second call opens the free chest
        Assert.Equal((0, 0), (Ask(mira, "over", letters[0], won), Ask(mira, "over", letters[0], won)));
        Assert.Contains(Told(mira)[7], id => id.Int() == letters[0]);
        Assert.Equal(refused, Ask(mira, "begin", letters[0]));                                             // it has been answered
    }

    [Fact]
    public void LettersAreForHerLevelAndTheirChestsHoldWhatIsShownOnThem()
    {
        const int level = 30;
        using var harbour = Harbour.Grown(level, "mira");
        var letters = Told(harbour["mira"])[6].Select(id => harbour.Look(server => server.Design.Tables.GetShipActivityTable(id.Int())!));
        Assert.All(letters, letter =>
        {
            Assert.InRange(level, letter.LimitLevelRange[0], letter.LimitLevelRange[1]);
            var found = Enumerable.Range(0, 100).Select(luck => BroadsideRules.Found(letter, luck / 100.0).ID);
            Assert.Equal(letter.ShowChestGifts.Order(), found.Distinct().Order());
        });
    }

    [Fact]
    public void CannonsThatAreTooWeakHaveSunkNobody()
    {
        const int beaten = 7;
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var letter = Told(mira)[6].Int(0);
        Assert.Equal(0, Ask(mira, "begin", letter));
        // As the referee has found out.
        harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["letters of war"]["most"] = 9000);
        harbour.Ahead += TimeSpan.FromMinutes(2);
        Assert.Equal((refused, beaten), (Ask(mira, "over", letter, won), Told(mira).Int(3)));
    }

    [Fact]
    public void CrewsMeetOnlyAfterAWholeDuelAndWithPeopleOnBothSides()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var letter = Told(mira)[6].Int(0);
        Assert.Equal(0, Ask(mira, "begin", letter));
        JsonValue Progress(int ours, int theirs, int hero = 9001) => JsonValue.List(JsonValue.List(hero), JsonValue.List(ours),
            JsonValue.List(theirs, 0, 0, 0, 0), JsonValue.List(), JsonValue.List());
        harbour.Ahead += TimeSpan.FromSeconds(BroadsideRules.LeastUndecided - 10);
        Assert.Equal(tooSoon, Ask(mira, "update_step_up", letter, crews, Progress(5000, 5000)));
        harbour.Ahead += TimeSpan.FromSeconds(20);
        foreach (var wrong in new[] { Progress(5000, 0), Progress(0, 5000), Progress(20000, 100), Progress(5000, 5000, hero: 9059) })
            Assert.Equal(refused, Ask(mira, "update_step_up", letter, crews, wrong));
        // Nobody fights five times over.
        Assert.NotEqual(0, Ask(mira, "update_step_up", letter, crews,
            [[9001, 9001, 9001], [5000, 5000, 5000], [5000, 0, 0, 0, 0], JsonValue.List(), JsonValue.List()]));
        Assert.Equal((0, crews), (Ask(mira, "update_step_up", letter, crews, Progress(5000, 5000)), Told(mira).Int(3)));
        Assert.Equal((0, 6 + 1), (Ask(mira, "over", letter, lost), Told(mira).Int(3)));
    }

    [Fact]
    public void ThreeADayAndNoneOfYesterdays()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var letters = Told(mira)[6].Select(id => id.Int()).ToArray();
        foreach (var letter in letters) Assert.Equal((0, 0), (Ask(mira, "begin", letter), Ask(mira, "over", letter, lost)));
        Assert.Equal(noneLeft, Ask(mira, "begin", letters[0]));
        harbour.Ahead += TimeSpan.FromDays(1);
        var today = Told(mira)[6].Select(id => id.Int()).ToArray();
        foreach (var letter in letters.Except(today)) Assert.Equal(refused, Ask(mira, "begin", letter));
        Assert.Equal(0, Ask(mira, "begin", today[0]));
    }
}

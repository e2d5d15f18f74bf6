using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class LoftTests
{
    const int refused = 22, nobody = 21, moved = 480;

    [Fact]
    public void WhoeverWinsChangesPlacesAndTheOtherHearsOfIt()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        JsonValue Info(string who) => harbour[who].Call("loft_info", [0])[1];
        Assert.Equal((1000, 999), (Info("mira").Int(0), Info("corvin").Int(0)));

        // Somebody real is always among those above.
        harbour["mira"].Call("loft_others", [0]);
        var rival = Info("mira")[6].First(rung => rung.Long(1) == harbour.Ids["corvin"]);
        Assert.Equal(moved, harbour["mira"].Call("loft_fight", [0, 999, -999]).Int(0));
        Assert.Equal(nobody, harbour["mira"].Call("loft_fight", [0, 1, -1]).Int(0));
        var token = harbour["mira"].Call("loft_fight", [0, rival.Int(0), rival.Long(1)])[1].Text(0);
        Assert.Equal(refused, harbour["mira"].Call("loft_end", [0, 999, "out of the air", 1]).Int(0));
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(999, harbour["mira"].Call("loft_end", [0, 999, token, 1])[1].Int(0));
        Assert.Equal((1000, 999, 4), (Info("corvin").Int(0), Info("mira").Int(0), Info("mira").Int(2)));
        Assert.Contains(harbour["corvin"].Pushes, push => push.StartsWith("loft_moved"));
        Assert.Equal("[0,1,999,1000]", JsonValue.ListOf(harbour["corvin"].Call("loft_log", [0])[1][0].Skip(1).Take(4).Select(part => part.Copy())).ToString());

        // One fight opens one chest; a pelican comes for each evening.
        Assert.Equal((0, refused, refused), (harbour["mira"].Call("loft_chest", [0, 0]).Int(0), harbour["mira"].Call("loft_chest", [0, 0]).Int(0), harbour["mira"].Call("loft_chest", [0, 1]).Int(0)));
        int Letters() => harbour["mira"].Call("email_list")[1].Count(letter => letter.Int(2) == 2);
        Assert.Equal(0, Letters());
        harbour.Ahead += TimeSpan.FromDays(2);
        Info("mira");
        Assert.Equal(2, Letters());
    }
}

using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BadgeListTests : Crew
{
    public BadgeListTests() =>
        Player.FellowInventory.SyncFellowList(JsonValue.ListOf(new[] { Mira, Bo }
            .Select(id => JsonValue.List(id, 0, 5, 2, 0, 1, JsonValue.List(1, 0, 0, 1), JsonValue.List(), JsonValue.List()))));

    static JsonValue Badge(int instance, int hero, int level) => JsonValue.List(instance, 0, 41002, hero, 0, level, 0);

    /// <summary>The list, and what each of the two wears.</summary>
    string Told() => string.Join(' ', BadgeManager.Instance.BadgeItems.Select(badge => $"{badge.InstanceId}/{badge.Level}"))
        + " | " + string.Join(' ', new[] { Mira, Bo }.Select(id => Player.FellowInventory.GetFellow(id)!.BadgeItem?.InstanceId ?? 0));

    [Fact]
    public void AListOfBadgesReplacesTheOldOneAndItsWearers()
    {
        var badges = BadgeManager.Instance;
        badges.UpdateBadgeItems(JsonValue.List(0, JsonValue.List(Badge(1, Mira, 4), Badge(2, 0, 1), Badge(0, Bo, 1))));
        Assert.Equal("1/4 2/1 | 1 0", Told());
        badges.UpdateBadgeItems(JsonValue.List(3));
        Assert.Equal("1/4 2/1 | 1 0", Told());
        badges.UpdateBadgeItems(JsonValue.List(0, JsonValue.List(Badge(2, Bo, 2))));
        Assert.Equal("2/2 | 0 2", Told());
        badges.AddBadgeItem(new ProtoBadge { instanceid = 5, id = 41002, level = 3, fellowid = Mira });
        Assert.Equal("2/2 5/3 | 5 2", Told());
    }
}

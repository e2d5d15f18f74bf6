using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BadgeAnswerTests : TestServer
{
    [Fact]
    public void TheListIsAskedForUntilItIsKnownAndWheneverItIsInDoubt()
    {
        Login();
        var (badges, answer, asked, heard) = (BadgeManager.Instance, "[3]", 0, new List<int>());
        Server.Methods["badge_list"] = (_, _) => { asked++; return JsonText.Read(answer); };
        Server.Methods["badge_level_up"] = (_, _) => JsonText.Read("[0, 5]");
        Listening.Listen(this, GameEventIDs.EID_BADGE_LIST, e => heard.Add(e.Code));

        badges.RequestBadgeList(false);
        Until(() => heard.Count == 1);
        answer = "[0, [[28, 41002, 1, 7, 0, 1, 0, 0]]]";
        badges.RequestBadgeList(false);
        Until(() => heard.Count == 2);
        Assert.Equal(7, Assert.Single(badges.BadgeItems).InstanceId);

        // Known now; but who has strengthened one and can't read what became of it looks again.
        badges.RequestBadgeList(false);
        badges.RequestBadgeLevelUp(7, 8);
        Until(() => heard.Count == 3);
        Assert.Equal(("3 0 0", 3), (string.Join(' ', heard), asked));
    }
}

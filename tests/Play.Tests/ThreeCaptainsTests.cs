using System.Collections;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Three games, each as its player sees it, and one server.</summary>
public sealed class ThreeCaptainsTests() : Playing(level: 40)
{
    const string page = "FriendUIPage/", frame = page + "ImgFrame/", search = "SearchFriendUIPage/GrpFrame/";

    static IEnumerator Wave(string name)
    {
        yield return Hand.Tap(frame + "FriendList/BtnAdd");
        yield return Hand.Write(search + "ImgNameBG/Name", name);
        yield return Hand.Tap(search + "BtnOK");
        yield return Until(() => Hand.Find("SearchFriendUIPage") is null);
    }

    /// <summary>Somebody waves at him, as the dot tells.</summary>
    static IEnumerator SeesAWave() => Until(() => RedPointMgr.Lit(ERedPointIDs.ERD_FRIEND_TAB, 2));

    [Fact]
    public void FriendsAreHeardOfThoughALineIsCut()
    {
        BeginAs("Anna");
        Companion berta = Join("Berta"), carl = Join("Carl");

        // Nobody touches anything in Berta's game, and she hears of him who has waved meanwhile.
        berta.CutLine();
        Play(carl.Does(() => [Hand.Tap("GrpEvent/BtnFriends"), Wave("berta"), Wave("Anna")]), SeesAWave(), berta.Does(() => [SeesAWave()]));
        Assert.Empty(Failures);
    }
}

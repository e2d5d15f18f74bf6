/*
 * Sends requests of Shipyard, GemBox and Shop to a test server and checks their gates, which
 * refuse a request while an earlier one is open. The constructor writes the events it listens to
 * into heard as "type:code", sets the server's answers and logs in. A request returns 0 if it was
 * sent and another number if not; its outcome comes later as an event, which Heard waits for. The
 * last tests check the waiting signs of a page and the reading of typed replies.
 */
using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class RequestTests : TestServer
{
    readonly List<string> heard = [];
    readonly Shipyard yard = new();
    readonly GemBox box = new();
    readonly Shop shop = new();

    public RequestTests()
    {
        Journal.Output = _ => { };
        foreach (var type in new[] { EID_SHIP_LIST_INFO, EID_SHIP_LEVEL_UP, EID_SHIP_INFO_REFRESH, EID_GEM_GOT_BOX_INFO, EID_GEM_OPEN_BOX,
            EID_SHOP_LIST_INFO, EID_BUY_SPECIAL_ITEM })
            Listening.Listen(this, type, e => heard.Add($"{type}:{e.Code}"));
        // Kind 1 gets a whole reply, any other one that breaks off after its first list.
        Server.Methods["treasure_lottery"] =
            (_, args) => args.Int(0) == 1 ? [0, [[[17, 501, 3]], [0, 1_790_000_000_000], 90, 5]] : [0, [[]]];
        Server.Methods["buy_shop_goods"] = (_, args) => args.Int(2) > 5 ? 31 : [0, [[], []]];
        Login();
    }

    /// <summary>
    /// The two extra frames let surplus events arrive, so that an event too many spoils the text.
    /// </summary>
    string Heard(int count)
    {
        Until(() => heard.Count >= count);
        Frames(2);
        var text = string.Join(" ", heard);
        heard.Clear();
        return text;
    }

    [Fact]
    public void ARequestIsAppliedToWhatItWasAbout()
    {
        // The second request meets a closed gate and returns 1 without being sent, so only one
        // event follows.
        Assert.Equal((0, 1), (yard.RequestShipList(), yard.RequestShipList()));
        Assert.Equal("330:0", Heard(1));
        Assert.Equal("Gull 2 True 3/2, Heron 1 False ", string.Join(", ", yard.Ships.Select(ship =>
            $"{ship.Name} {ship.Level} {ship.IsAction} {string.Join("", ship.Parts.Select(part => $"{part.Level}/{part.Quality}"))}")));
        var gull = yard.Ships[0];
        Assert.Equal(0, yard.RequestShipLevelUp(gull));
        // Swaps the two ships while the level-up is on its way. The answer must reach the Gull
        // itself and not the first place in the list.
        yard.SyncShipList([[[8, 1008, "Heron", 0, 4, []], [7, 1007, "Gull", 1, 2, []]]]);
        Assert.Equal("332:0", Heard(1));
        Assert.Equal((4, 3), (yard.Ships[0].Level, yard.Ships[1].Level));
        // The sync updates the ship object already held instead of making a new one.
        Assert.Same(gull, yard.Ships[1]);
        // The list is not requested again so soon: the call returns 4, yet listeners still hear a
        // success.
        Assert.Equal((4, "330:0"), (yard.RequestShipList(), Heard(1)));
    }

    [Fact]
    public void EveryOutcomeOpensTheGateAndIsHeard()
    {
        box.RequestOpenBox(1);
        // From the reply: 0 free openings, 90 credits, and 501 as the item.
        Assert.Equal(("168:0", 0, 90, 501), (Heard(1), box.FreeCount, box.Credits, box.Items[0]));
        // Half a reply changes nothing.
        box.RequestOpenBox(10);
        Assert.Equal(($"168:{Gate.Unreadable}", 90), (Heard(1), box.Credits));
        shop.RequestSellItem(1, 3, 9);
        Assert.Equal("301:31", Heard(1));
        shop.RequestBuySpecialItem(5, 1);
        // Repeats until the gate lets the sale through.
        Until(() => shop.RequestSellItem(1, 3, 2) == 0);
        Assert.Equal(("301:0", 2), (Heard(1), shop.Bought[3]));
        // A new login drops what is unanswered.
        shop.RequestSellItem(1, 3, 2);
        // Closed before the answer is read. The gate must open with Dropped, and the two items are
        // not counted, so Bought stays at 2.
        Client.Close();
        Login();
        Assert.Equal($"301:{Gate.Dropped}", Heard(1));
        Assert.Equal(2, shop.Bought[3]);
    }

    /// <summary>
    /// The event is raised by hand while the real connection stays up. The gate of
    /// RequestShipActive opens, that of the level-up stays shut, and its answer still arrives.
    /// </summary>
    [Fact]
    public void ALostConnectionOpensOnlyTheGatesThatSaySo()
    {
        yard.RequestShipActive(7);
        yard.RequestShipLevelUp(new Ship { ID = 7 });
        EventMgr.Raise(EID_CONNECTION_EVENT, 3);
        Assert.Equal((0, 1), (yard.RequestShipActive(8), yard.RequestShipLevelUp(new Ship { ID = 7 })));
        Assert.Contains("332:0", Heard(3));
    }

    [Fact]
    public void APageWaitsForWhatItHasSentAndNothingElse()
    {
        var view = new Spinners();
        Client.View = view;
        var page = new Asking();
        page.Ask(() => shop.RequestSellItem(1, 3, 1));
        // The gate refuses this one, so it opens no second sign and leaves nothing to wait for.
        page.Ask(() => shop.RequestSellItem(1, 3, 1));
        Assert.Equal((true, 1), (page.Waiting, view.Open.Count));
        Heard(1);
        Assert.Equal((false, 0), (page.Waiting, view.Open.Count));
        page.Ask(() => shop.RequestSellItem(1, 3, 1));
        // Leaving the page removes its sign but not the request: the answer is still applied,
        // which makes two items bought in all.
        page.Dispose();
        Assert.Empty(view.Open);
        Heard(1);
        Assert.Equal(2, shop.Bought[3]);
        // Nor does anybody have to stay on a page to see that he waits.
        page.Ask(() => Asking.Aloud(() => shop.RequestSellItem(1, 3, 1)));
        // A request made through Aloud keeps its sign after the page is gone, until the answer
        // comes.
        page.Dispose();
        Assert.Single(view.Open);
        Heard(1);
        Assert.Empty(view.Open);
    }

    /// <summary>
    /// Stands in for the screen and keeps the numbers of the open signs. Each new sign gets the
    /// next number, from 1 on, so closing one leaves the others open.
    /// </summary>
    sealed class Spinners : INetworkView
    {
        public readonly HashSet<int> Open = [];
        int last;
        public bool NetConnectAnim { set { } }
        public bool IsNetworkWarningPopup { get; set; }
        public int PopupAnimLoading() { Open.Add(++last); return last; }
        public void CleanAnimLoading(int id) => Open.Remove(id);
        public void CleanAllAnimLoading() => Open.Clear();
        public void Warn(string message, string button, string? other, Action<int> pressed) { }
        public void Unwarn() { }
    }

    /// <summary>
    /// A failure such as [5] holds a code alone and is passed on. The third reply lacks the last of
    /// its eleven fields, so the callback gets null rather than a half-filled object.
    /// </summary>
    [Theory]
    [InlineData("""[5]""", 5, ""), InlineData("""[0,[9,1,2,"Ann",500,800,30,0,"",[[9001,10,2,3]],4]]""", 0,
        "Ann 1"), InlineData("""[0,[9,1,2,"Ann",500,800,30,0,"",[]]]""", null, "")]
    public void ATypedReplyIsWholeOrNone(string reply, int? code, string name)
    {
        Server.Methods["get_digest_of_some_user"] = (_, _) => JsonText.Read(reply);
        var answers = new List<ProtoUserSummary?>();
        ProtocolProxy.Request<ProtoUserSummary>("get_digest_of_some_user", 9, answers.Add, popupWaiting: true);
        Until(() => answers.Count > 0);
        Assert.Equal(code, answers[0]?.Result);
        if (name.Length > 0) Assert.Equal(name, $"{answers[0]!.nick_name} {answers[0]!.team_fellow_info_li.Length}");
    }
}

using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ChatTests : Playing
{
    const string page = "PublicChatUIPage/", area = page + "GrpFrame/GrpRange/GrpChatArea/";

    static string Said(string row) => Hand.Find(area + "GrpWindow/Mask/List/" + row)?.Find<Label>("Bubble/LblContent")?.Text ?? "nothing";

    [Fact]
    public void TheHarbourAndSingleCaptainsAreHeard()
    {
        BeginAs("Tansy");
        // The harbour listens to nobody who has only just come, and nothing tells him otherwise.
        for (var told = 0; StoryTeller.Instance.NextHint(Hand.Find("MainCityUIScreen")!) is (var hint, { } widget); told++)
        {
            Assert.True(told < 30 && widget.Name != "BtnChat");
            StoryTeller.Instance.Keep(hint);
        }
        Play(Hand.Tap("Dock/BtnChat"), Hand.Write(area + "ImgInput", "Anybody <b>here</b>? /heart"), Hand.Tap(area + "BtnSend"));
        Assert.Empty(ChatDataMgr.Instance.WorldChatList);
        Assert.Contains("from level 8", Hand.Find(area + "GrpWindow/NoGuild")?.Get<Label>()?.Text);
        Player.Level = 8;
        Play(Hand.Tap(area + "BtnSend"), Until(() => Said("SelfItem") != "nothing"));
        Assert.Equal("Anybody ＜b＞here＜/b＞? <quad name=ui/comm/skin:chat_heart size=40 width=1 />", Said("SelfItem"));
        // The city's button tells the latest.
        Assert.StartsWith("Tansy:\nAnybody",
            UIManager.Instance.UIRoot.Below<Label>(inactive: true).Single(label => label.Node.Name == "LblChat").Text);

        // Somebody whispers.
        ChatDataMgr.Take(JsonValue.List(10199999, 9003, 101, "Corvin", 0, 3, "psst"));
        EventMgr.Raise(GameEventIDs.EID_MAIN_BROADMSG, "Fog tonight.");
        bool Tells() => Hand.Find(area + "GrpWindow/Notice/LblNotice") is { IsActive: true };
        Assert.True(Tells());
        Play(Hand.Tap(page + "GrpFrame/GrpTap/2"), Until(() => Said("Item") == "psst"));
        Assert.False(RedPointMgr.Lit(ERedPointIDs.EID_CHAT_TOP));
        // News waits until the two have talked.
        Assert.False(Tells());
        Play(Hand.Tap(page + "GrpFrame/GrpTap/0"), Until(Tells), Hand.Tap(page + "GrpFrame/GrpTap/2"),
            Until(() => Said("Item") == "psst"));
        // He has gone, and that is told.
        Play(Hand.Write(area + "ImgInput", "Who is there?"), Hand.Tap(area + "BtnSend"), Until(() => Said("SelfItem") == "Who is there?"));
        EventMgr.Raise(GameEventIDs.EID_ADD_FORBIDDEN_PLAYER, 10199999);
        ChatDataMgr.Take(JsonValue.List(10199999, 9003, 101, "Corvin", 0, 3, "psst again"));
        Assert.Empty(ChatDataMgr.Instance.WhisperMembers);
        // News runs through a few times, and then it is over.
        Play(Hand.Tap(page + "GrpFrame/GrpTap/0"), Until(Tells), Until(() => !Tells()));
        Assert.Empty(Failures);
    }

    /// <summary>They have no door to their friends in the harbour yet.</summary>
    [Fact]
    public void NewcomersFindWhoeverWavesAtThem()
    {
        BeginAs("Tansy");
        using var carl = Meet("carl");
        Assert.Equal(0, carl.Call("friends_ask", [Player.ID]).Int(0));
        static bool Lit() => RedPointMgr.Lit(ERedPointIDs.EID_CHAT_TOP);
        Play(Until(Lit));
        // Once they have that door, it tells them.
        var level = Player.Level;
        Player.Level = 13;
        Assert.False(Lit());
        Player.Level = level;
        Play(Hand.Tap("Dock/BtnChat"), Hand.Tap("GrpFrame/BtnFriends"), Hand.Tap("FriendUIPage/TabAll/Tab2"),
            Hand.Tap("FriendAsk/HaveAsk/BtnYesAll"), Until(() => !Lit()));
        Assert.Empty(Failures);
    }

    [Fact]
    public void OlderLinesComeWhenThePlayerReadsBack()
    {
        const int said = 70;
        BeginAs("Tansy");
        for (var i = 0; i < said; i++) ChatDataMgr.Take(JsonValue.List(10199999, 9003, 101, "Corvin", 0, 1, $"line {i}"));
        Play(Hand.Tap("Dock/BtnChat"), Until(() => Said("Item") != "nothing"), Pause(0.5f));
        var scroll = Hand.Find(area + "GrpWindow/Mask")!.Get<ScrollArea>()!;
        Node[] Lines() => [.. scroll.Node.Find("List")!.Children.Where(line => line.Active)];
        string First() => Lines().Select(line => line.Find<Label>("Bubble/LblContent")?.Text).First(text => text is not null)!;
        int Number() => int.Parse(First().Split(' ')[^1]);
        Assert.InRange(Lines().Length, 10, 30);
        Assert.Equal(0, scroll.Position.Y);
        var first = First();
        scroll.Position = new(0, 1);
        Play(Until(() => First() != first && scroll.Position.Y < 1));
        // What was read before is still in sight.
        Assert.InRange(scroll.Position.Y, 0.2, 0.8);
        // Nor do new lines take it away, however many have come.
        var number = Number();
        for (var i = 0; i < said; i++) ChatDataMgr.Take(JsonValue.List(10199999, 9003, 101, "Corvin", 0, 1, $"line {said + i}"));
        Play(Pause(0.2f));
        scroll.Position = new(0, 1);
        Play(Pause(0.2f));
        Assert.InRange(Number(), 0, number - 1);
        while (First() != "line 0")
        {
            scroll.Position = new(0, 1);
            Play(Pause(0.2f));
        }
        Assert.Empty(Failures);
    }

    static System.Collections.IEnumerator Pause(float seconds) { yield return Wait.Seconds(seconds); }
}

/*
 * Checks OfflineRPC, which answers calls and raises pushes from a JSON script instead of a server.
 * The constructor loads the script for each case, and Frames moves time on, because scripted
 * answers and pushes come only with a later frame.
 */
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class OfflineTests : TestGame
{
    readonly OfflineRPC rpc = new();

    /// <summary>
    /// The first entry has no name and must not disturb the rest. The buy entry with arguments
    /// stands before the one without.
    /// </summary>
    public OfflineTests() => rpc.Read("""
        {"remoteMethods": [{"retCode": 5}, {"name": "buy", "args": [1], "responseData": "one"}, {"name": "buy", "responseData": "any"}, {"name": "sell", "retCode": -1, "args": [1]},
          {"name": "echo", "retCode": 100000}, {"name": "fail", "retCode": 7, "responseData": 1}],
         "pushMethods": [{"name": "a"}, {"name": "b", "responseData": 2}, {"name": "c"}]}
        """);

    /// <summary>
    /// Sell lists [1] with code -1: argument 1 gets 0, any other gets -1. Code 100000 sends the
    /// arguments back, and a code such as 7 drops the responseData.
    /// </summary>
    [Theory]
    [InlineData("buy", 1, """[0,"one"]"""), InlineData("buy", 2, """[0,"any"]"""), InlineData("sell", 1,
        "[0,null]"), InlineData("sell", 2, "[-1,null]")]
    [InlineData("echo", 3, "[0,[3]]"), InlineData("fail", 1, "[7,null]"), InlineData("unknown", 1, "[0,[]]")]
    public void CallsAreAnsweredFromTheFile(string method, int argument, string expected)
    {
        var answer = "";
        rpc.Call(method, [argument], reply => answer = reply.ToString());
        // A method the script doesn't name is answered within the call itself, the others not
        // before a frame has passed.
        Assert.Equal(method == "unknown" ? expected : "", answer);
        Frames(2);
        Assert.Equal(expected, answer);
    }

    [Fact]
    public void PushesComeOneAFrame()
    {
        var heard = "";
        rpc.AddPushMethod("b", data => heard += data);
        // The first handler for a name stays; this second one is never heard.
        rpc.AddPushMethod("b", _ => heard += "second handler");
        rpc.PushMethod();
        Assert.Equal("", heard);
        Frames(3);
        Assert.Equal("2", heard);
    }
}

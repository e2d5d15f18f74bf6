using System.Diagnostics;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class FloodTests : TestServer
{
    /// <summary>Each of their calls takes a while, they call without a pause, and never read an answer.</summary>
    [Fact]
    public void WhoeverFloodsTheServerMakesNobodyElseWait()
    {
        const int work = 5, flooders = 4, calls = 15, patience = 500;
        Journal.Output = _ => { };
        Server.Methods["work"] = (_, args) => { Thread.Sleep(work); return [0, new string('x', args.Int())]; };
        Server.Methods["buy"] = (_, _) => 0;
        Login();
        var strangers = Enumerable.Range(0, flooders).Select(_ => new Stranger(Server.Port)).ToArray();
        // Long answers fill the line of two of them; short ones never do.
        foreach (var (which, stranger) in strangers.Index())
            for (var i = 0; i < 1000; i++) stranger.Call("work", which < 2 ? 50_000 : 5);

        var waited = Enumerable.Range(0, calls).Select(_ =>
        {
            var (began, answered) = (Stopwatch.GetTimestamp(), false);
            Client.Call("buy", null, _ => answered = true);
            Until(() => answered);
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }).Order().ToArray();
        foreach (var stranger in strangers) stranger.Dispose();
        Assert.InRange(waited[calls / 2], 0, patience);
    }
}

using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class LogTests() : TestGame(new()
{
    Http = new Server(), Settings = new() { ["logAddress"] = "http://log/api/game_log", ["logKey"] = "0123456789abcdef" },
})
{
    sealed class Server : IHttp
    {
        public readonly List<string> Asked = [];
        public Download Get(string address, Action<ReadOnlyMemory<byte>, long>? receiver = null)
        {
            Asked.Add(address);
            var answer = new Download(address);
            answer.End();
            return answer;
        }
    }

    [Fact]
    public void ErrorsAreReportedOnceAndNotTooOften()
    {
        var sent = ((Server)World.Platform.Http).Asked;
        LogUtils.EnableLog();
        try
        {
            void Fail(string text, int framesLater) { Frames(framesLater); Journal.Write(Severity.Exception, text, " at sea"); }
            Fail("too early", 30);
            Fail("mast & sail", 180);
            Fail("too soon", 60);
            Fail("mast & sail", 180);
            Frames(180);
            Log.e("a line of our own");
            Journal.Warn("only a warning");
            Assert.Contains("content=mast+%26+sail+at+sea&", Assert.Single(sent));
            EventMgr.Instance.AddEventListener(7, _ => throw new InvalidOperationException("torn sail"));
            EventMgr.Raise(7);
            Assert.Contains("torn+sail", sent[^1]);
            Assert.DoesNotContain("0123456789abcdef", sent[^1]);
            Assert.Matches("&sign=[0-9a-f]{28}&extend=0$", sent[^1]);
        }
        finally { LogUtils.DisableLog(); }
    }
}

using Velmora.Engine;
using Velmora.Game;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class ConversationTests : TestServer
{
    /// <summary>Whatever is cut: each call is carried out once, and each reply and push is heard once and in order.</summary>
    [Fact]
    public void NothingIsLostOrDoubledWhenTheLineIsCut()
    {
        const int calls = 10_000;
        BodyMode[] modes = [BodyMode.Plain, BodyMode.Des, BodyMode.Xor];
        Journal.Output = _ => { };
        using var relay = new Relay(Server.Port);
        var random = new Random(5);
        List<int> carriedOut = [], answered = [], heard = [];
        var pushed = 0;
        Server.Methods["buy"] = (session, args) =>
        {
            carriedOut.Add(args.Int(0));
            session.Mode = args.Int(0) % 2500 == 0 ? BodyMode.Rsa : modes[args.Int(0) % 3];
            if (args.Int(0) % 4 == 0) session.Push("news", [pushed++, args[1]]);
            return [0, args[0], args[1]];
        };
        Client.AddRemoteMethod("news", data => heard.Add(data.Int(0)));
        OnLoss = _ => { if (Client.Status == VelmoraClientStatus.BROKEN) Client.ReConnect(); };
        Login(relay.Port);

        int sent = 0, cuts = 0, nextCut = 300;
        Until(() =>
        {
            for (var burst = random.Next(0, 40); burst > 0 && sent < Math.Min(calls, answered.Count + 200); burst--)
            {
                var args = JsonValue.List(sent++, new string('x', random.Next(0, 300)));
                void Answer(JsonValue reply) => answered.Add(reply.Int(1));
                if (sent % 400 == 0) Client.CallForObj("buy", args, Answer);
                else if (sent % 2 == 0) Client.DesCall("buy", args, Answer);
                else Client.XorCall("buy", args, Answer);
            }
            if (answered.Count > nextCut && answered.Count < calls)
            {
                relay.Cut();
                cuts++;
                nextCut = answered.Count + random.Next(100, 900);
            }
            return answered.Count >= calls && heard.Count >= pushed;
        });
        Frames(5);
        Assert.True(cuts > 5, $"only {cuts} cuts");
        Assert.Equal(Enumerable.Range(0, calls), carriedOut);
        Assert.Equal(Enumerable.Range(0, calls), answered);
        Assert.Equal(Enumerable.Range(0, pushed), heard);
    }
}

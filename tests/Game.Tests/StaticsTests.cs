using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class StaticsTests
{
    sealed class Game : TestGame;

    [Fact]
    public void EveryTypeBegins() => Assert.Empty(Statics.Failures);

    /// <summary>
    /// One of each kind: made on first use, held for good, set, collected, listening, of the server and of the platform layer.
    /// </summary>
    [Fact]
    public void ANewGameFindsNothingOfTheLast()
    {
        object?[]? usual = null;
        for (var game = 0; game < 2; game++)
        {
            using var _ = new Game();
            var heard = 0;
            Listening.Listen(TimeScaleManager.Instance, 7, _ => heard++);
            EventMgr.Raise(7);
            object?[] found =
            [
                GameSettings.Instance.SoundMute, TimeScaleManager.Instance.SpeedRate, ChannelsConfig.PARTNER_ID,
                FighterAnimatorHash.HashToNameMap.Count, heard, ServerTime.Ahead, Kit.Current, Journal.Output,
            ];
            Assert.Equal(usual ??= found, found);
            GameSettings.Instance.SoundMute = true;
            TimeScaleManager.Instance.SpeedRate = 3;
            ChannelsConfig.PARTNER_ID = "7";
            FighterAnimatorHash.HashToNameMap[7] = "Sneeze";
            ServerTime.Ahead = TimeSpan.FromDays(7);
            (Kit.Current, Journal.Output) = (new(), _ => { });
        }
    }
}

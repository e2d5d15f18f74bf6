using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>The platform service fails when the player has already seen the login screen.</summary>
public sealed class TroubleTests : Playing
{
    Relay line = null!;
    protected override int Platform(int port) => (line = new(port)).Port;

    static string Problem => Hand.Find("GrpAccount/LblProblem")?.Get<Label>()?.Text ?? "";
    static string Dialog => UIManager.Instance.GetMostTopDlg() is { IsShow: true } shown ? shown.PageBody!.Below<Label>().First(label => label.Node.Name == "LblContent").Text ?? "" : "";

    [Theory]
    [InlineData("gone"), InlineData("silent"), InlineData("nonsense")]
    public void ThePlayerIsToldAndGetsOnLater(string trouble)
    {
        Play(Hand.Write("GrpAccount/InpName", "mira"), Hand.Write("GrpAccount/InpPassword", "red sails"));
        line.Answers = trouble switch
        {
            "gone" => _ => throw new SocketException(),
            "silent" => _ => [],
            _ => words => [.. words.Select(_ => (byte)0x7F)],
        };
        Play(Hand.Tap("GrpAccount/BtnCreate"), Until(() => Problem.Length > 0 || Dialog.Length > 0));
        Assert.Equal(trouble == "silent" ? "The harbour does not answer. Try again." : "The connection has ended. Log in again to go on.", Problem + Dialog);

        line.Answers = words => words;
        Play(trouble == "silent" ? Hand.Tap("GrpAccount/BtnLogin") : Hand.Tap("GrpFrame/BtnOK"));
        Play(Hand.Tap("BtnSail"), Hand.See("CaptainUIPage/GrpFrame/BtnOK"));
        Assert.Empty(Failures);
    }
}

using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class QuantityTests : TestGame
{
    /// <summary>What is read while a button is held for so many frames.</summary>
    [Theory]
    [InlineData("BtnMinusTen", 37, 50, 25, "27 17 7 1 refused")]
    [InlineData("BtnAddTen", 5, 23, 15, "15 23 refused")]
    [InlineData("BtnAdd", 22, 23, 15, "23 refused")]
    [InlineData("BtnMinus", 1, 23, 15, "refused")]
    [InlineData("BtnAdd", 1, 900, 0, "2")]
    [InlineData("BtnAdd", 1, 900, 8, "2")]
    [InlineData("BtnAdd", 1, 900, 20, "2 3 4 5")]
    public void AHeldButtonGoesOnToTheLimit(string button, int from, int most, int frames, string read)
    {
        var node = new Node("number");
        foreach (var name in (string[])["BtnMinusTen", "BtnMinus", "BtnAdd", "BtnAddTen"]) new Node(name, node).Add(new Picture());
        var written = new Node("ImgSellNumBG", node).Add(new Field());
        var number = node.Add(new Quantity());
        (number.Most, number.Value) = (most, from);
        Frames();
        var seen = new List<string>();
        number.Changed.Add(now => seen.Add($"{now}"));
        number.Refused.Add(_ => seen.Add("refused"));
        node.Find(button)!.Get<PointerListener>()!.Pressed.Raise(default!);
        Frames(frames);
        Assert.Equal(read, string.Join(' ', seen));

        // Nobody can write more than there is.
        written.Text = "4000";
        Assert.Equal(($"{most}", most), (written.Text, number.Value));
    }
}

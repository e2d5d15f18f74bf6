using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public class JsonValueTests
{
    [Theory]
    [InlineData("""{"a":[1,{"b":"x"}]}""", "a[1].b should be a whole number and is \"x\"")]
    [InlineData("""{"a":[1]}""", "a[1].b should be a whole number and is nothing")]
    [InlineData("""{"a":[1,{"b":null}]}""", "a[1].b should be a whole number and is null")]
    [InlineData("""{"a":[1,{"b":99999999999}]}""", "a[1].b should be a 32-bit number and is 99999999999")]
    public void WrongKindNamesThePath(string text, string message) =>
        Assert.Equal(message, Assert.Throws<JsonException>(() => JsonText.Read(text)["a"][1]["b"].Int()).Message);

    [Theory]
    [InlineData("{\n \"a\": 1,,\n}", "hero.json line 2")]
    [InlineData("[1] 2", "hero.json line 1")]
    [InlineData("", "hero.json")]
    [InlineData("[\"\\ud800\"]", "hero.json")]
    public void DamagedTextNamesThePlace(string text, string start) =>
        Assert.StartsWith(start, Assert.Throws<JsonException>(() => JsonText.Read(text, "hero.json")).Message);

    [Fact]
    public void TextComesBackTheSame()
    {
        var value = new JsonValue
        {
            ["id"] = long.MaxValue, ["half"] = 0.1,
            ["list"] = JsonValue.List(JsonValue.List(1, true), null, "a\"\\\n\u0001海"), ["none"] = null,
        };
        Assert.Equal(value.ToString(), JsonText.Read(value.ToString()).ToString());
        Assert.Equal(value.ToString(), JsonText.Read(JsonText.Write(value, lines: true)).ToString());
        Assert.Equal((4, 3, -1, true, 7),
            (value.Count, value["list"].Count, value["id"].Count, value["missing"]["deeper"][3].IsNone, value.Int("missing", or: 7)));
    }

    /// <summary>Whoever cuts a text may cut a letter in two. The document around it stays whole.</summary>
    [Fact]
    public void HalfALetterIsReadAgain() => Assert.Equal("\ufffd😘\n", JsonText.Read(JsonText.Write("\ude18😘\n")).Text());
}

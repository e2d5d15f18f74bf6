using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class TextTests : IDisposable
{
    public void Dispose() => Statics.PutBack();

    [Theory]
    [InlineData("abx", "**x", true)]
    // The text goes on along a longer word and ends on none: found, but not masked.
    [InlineData("abcx", "abcx", true)]
    [InlineData("AbcdｅF", "****ｅF", true)]
    [InlineData("ＥＦＧ!", "***!", true)]
    [InlineData("abefg", "*****", true)]
    [InlineData("xyz", "xyz", false)]
    [InlineData("", "", false)]
    public void BadWordsAreMasked(string text, string masked, bool contains)
    {
        FilterKeyWords.Init(["ab", "ABCD", "efg", ""]);
        Assert.Equal((masked, contains), (FilterKeyWords.ReplaceKeywords(text), FilterKeyWords.Contain(text)));
    }

    [Fact]
    public void AFormatThatDoesNotFitIsShownAsItIs()
    {
        Assert.Equal("3 of 5, 1.5", "{0} of {1}, {2}".Fill(3, 5L, 1.5f));
        Assert.Equal("{\"id\":{0}}", "{\"id\":{0}}".Fill(3));
        Assert.Equal("{0} of {1}", "{0} of {1}".Fill(3));
    }

    [Fact]
    public void NumbersOfTablesAreReadWithoutComplaint()
    {
        Assert.Equal([7, 0, -3], StringUtil.split2Int("7,x,-3", ',')!);
        Assert.Null(StringUtil.split2Int("", ','));
        Assert.Equal(new(1, 2.5f, -3), StringUtil.convertVector3(" 1, 2.5 ,-3"));
        Assert.Equal(default, StringUtil.convertVector3("1,2,3,4"));
        Assert.Equal((true, false, false),
            (StringUtil.isIpString("300.1.1.1"), StringUtil.isIpString("1.1.1"), StringUtil.isIpString("a.host.of.ours")));
    }

    [Fact]
    public void DigestsTakeForeignLettersAsQuestionMarks()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", MD5Util.Encode(""));
        Assert.Equal(MD5Util.Encode("a?b"), MD5Util.Encode("a海b"));
        Assert.Equal("A-FF-0", MD5Util.HEX([10, 255, 0]));
    }
}

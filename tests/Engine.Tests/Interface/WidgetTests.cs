using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class WidgetTests
{
    [Template("ui/test:Letter")]
    internal sealed class Letter
    {
        [Widget("Mid/BtnGet")] internal Button Get;
        [Widget("Mid/Star{i}", Count = 2)] internal Picture[] Stars;
        [Widget("Mid/LblName")] internal Label Name;
        [Widget("Mid/Hint")] internal Label? Hint;
    }

    const string whole = """
        <page><box name="Mid"><button name="BtnGet"/><picture name="Star{i}" repeat="2"/><label name="LblName" text="Pip"/></box></page>
        """;

    [Fact]
    public void FieldsAreBoundByPath()
    {
        using var stage = new Stage(whole);
        var letter = new Letter();
        Widgets.Bind(letter, stage.Page);
        Assert.Same(stage.Page.Find("Mid/BtnGet")!.Get<Button>(), letter.Get);
        Assert.Equal("Star1", letter.Stars[1].Node.Name);
        Assert.Equal("Pip", letter.Name.Text);
        Assert.Null(letter.Hint);
    }

    [Theory]
    [InlineData(whole)]
    [InlineData("""<page><box name="Mid"><box name="BtnGet"/><picture name="Star0"/><label name="LblName"/></box></page>""",
        "there is only a box", "\"Mid/Star1\"; Mid has no Star1, only BtnGet, Star0, LblName")]
    [InlineData("", "Letter wants the template ui/test:Letter, for which there is no file")]
    public void TheCheckNamesWhatATemplateLacks(string page, params string[] wanted)
    {
        var told = Widgets.Check(typeof(WidgetTests).Assembly,
            name => page.Length == 0 ? null : (PageReader.Read(name, page).Root, "letter.xml")).ToList();
        Assert.Equal(wanted.Length, told.Count);
        for (var i = 0; i < wanted.Length; i++) Assert.Contains(wanted[i], told[i]);
    }
}

using System.Text.RegularExpressions;

namespace Velmora.Game;

/// <summary>A text with links and small pictures, as the chat shows it, on the label beside it.</summary>
[Scripted]
public sealed partial class UITextHref : Component
{
    // Faces come from this package unless a text names another one.
    const string faces = "ui/comm/skin:";

    Label Label => Node.Get<Label>() ?? Node.Add<Label>();

    public void SetText(string? content) => Label.Text = content?.Replace("<quad name=", "<quad name=" + faces);
    public void Clear() => Label.Text = "";
    /// <summary>The width of the text on one line, by which the chat chooses its bubbles. A picture counts as much as its name.</summary>
    public float CalcWidth(string content) => Label.Measure(Picture().Replace(content, "/表情"));
    [GeneratedRegex(@"<quad name=.+? size=\d*\.?\d+%? width=\d*\.?\d+%? />", RegexOptions.Singleline)]
    private static partial Regex Picture();
}

/// <summary>What players have written, made fit for labels that understand markup.</summary>
public static class PlayerText
{
    /// <summary>Takes from angle brackets their meaning, so that nobody can put pictures, colours or links into a text.</summary>
    public static string Defuse(string text) => text.Contains('<') ? text.Replace('<', '＜').Replace('>', '＞') : text;
}
